/*
 * Offers the gift, the bounty and the list of tasks on one page, and claims the first two; each
 * task cell claims its own reward. What stays the same is set up in initUI(), while open() fills
 * the list and binds the view to CampMgr, whose changes then reach showGift() and showBounty().
 * The claim functions check the state held by CampMgr before they ask it for anything.
 */
import { Data } from '../../../core/config/data';
import { resizeListToContent } from '../../../core/misc/animations';
import { formatStr } from '../../../core/misc/values';
import { sdkStatisticBehavior } from '../../../core/native/analytics';
import { coveringHome } from '../../../features/home/covering_home';
import { setUpTopBar } from '../../../features/home/top_bar';
import { ModelBinding, observes } from '../../../framework/binding';
import { duration } from '../../../framework/text';
import { TipToaster } from '../../../framework/tips';
import { fillRewardList } from '../../../modes/reward/reward_lists';
import { UI_tavern_panel } from '../../../screen_bindings/camp';
import { HintType } from '../../../screens/hint/hint_type';
import { setOwnText } from '../../../screens/own_members';
import { onPress } from '../../../screens/press';
import { CampMgr } from '../camp_mgr';
import { TaskSt } from './task';
import type { TavenTaskCom } from './taven_task_com';

const GIFT = 'resource:101:10';
/** The bounty pays what this task pays. */
const BOUNTY_TASK = 1;

/** The gift of stamina, the bounty and the day's tasks. */
export class TavernView extends coveringHome(UI_tavern_panel) {
  override initUI(): void {
    super.initUI();
    setUpTopBar(this);
    const page = this.m_com;
    page.m_tl.fillReward(GIFT);
    page.m_btn_tl.m_red_hint.addHintType(HintType.HtCampTlRwd);
    onPress(page.m_btn_tl, claimGift);
    fillRewardList(page.m_list_reward, Data.tavern_quest.get(BOUNTY_TASK)?.reward ?? []);
    page.m_btn_daily.m_red_hint.addHintType(HintType.HtCampXsRwd);
    onPress(page.m_btn_daily, claimBounty);
  }

  override async open(): Promise<void> {
    // The array is taken once per opening, sorted by id. The cells follow their own tasks from
    // then on, but a task that first arrives later is not in this list.
    const tasks = CampMgr.inst.taskMgr.getAllTasks();
    const list = this.m_com.m_task_list;
    list.renderItem = (index, cell: TavenTaskCom) => cell.bindTask(tasks[index]);
    list.itemCount = tasks.length;
    // The list grows to the height of its cells first, then the page around it measures itself
    // again; the other way round the page would measure the old height.
    resizeListToContent(list);
    this.m_com.updateBounds();
    ModelBinding.bind(this, CampMgr.inst);
    sdkStatisticBehavior('Frequency', { trigger: '酒吧老板' });
    await super.open();
  }

  @observes(() => CampMgr, 'tlSt', 'tlCd')
  protected showGift(): void {
    const { tlSt, tlCd } = CampMgr.inst;
    this.m_com.ctr_tl.selectedIndex = tlSt;
    this.m_com.m_time.text = formatStr('下次领取：{0}', duration(tlCd, 'dhms'));
  }

  @observes(() => CampMgr, 'xsSt', 'xsTaskCnt')
  protected showBounty(): void {
    const { xsSt, xsTaskCnt, xsTaskMax, xsTaskRwdCnt, xsTaskRwdMax } = CampMgr.inst;
    const page = this.m_com;
    page.ctr_daily.selectedIndex = xsSt;
    page.m_daily_pro.max = xsTaskMax;
    page.m_daily_pro.value = xsTaskCnt;
    setOwnText(page, '_count', `${xsTaskCnt}/${xsTaskMax}`);
    // With xsTaskMax 10, xsTaskRwdMax 3 and xsTaskRwdCnt 1 it tells that each 10 spent count once,
    // 3 times a day, 1 of them claimed.
    page.m_xs_desc.text = formatStr(
      '每消耗{0}个钥石（每日{1}次，已领取{2}次）',
      xsTaskMax,
      xsTaskRwdMax,
      xsTaskRwdCnt,
    );
  }
}

async function claimGift(): Promise<void> {
  if (CampMgr.inst.tlSt !== TaskSt.FINISHED) TipToaster.inst.tip('今日已领取');
  else if (!(await CampMgr.inst.getTlRwd())) TipToaster.inst.tip('操作失败');
}

/**
 * Each refusal has its own text, and the request goes out only when none applies. The count is
 * checked apart from the state: FINISHED with 3 of 3 rewards claimed is still refused.
 */
async function claimBounty(): Promise<void> {
  const camp = CampMgr.inst;
  if (camp.xsSt === TaskSt.UNFINISHED) TipToaster.inst.tip('还没完成悬赏任务');
  else if (camp.xsSt === TaskSt.REWARDED) TipToaster.inst.tip('今日已领取');
  else if (camp.xsTaskRwdCnt >= camp.xsTaskRwdMax) TipToaster.inst.tip('今日已领取完所有悬赏奖励');
  else if (!(await camp.getXsRwd())) TipToaster.inst.tip('操作失败');
}
