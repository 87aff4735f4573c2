/*
 * Keeps the lists of the bag and the shared depot in step with EquipMgr, and lets the player buy
 * more room. Opening fetches both stores and then binds the view; from there a change of either
 * signature schedules a refill of its own list, while the counters are updated without that delay.
 * The expand function works through EquipMgr alone and leaves the redrawing to these observers.
 */
import { Data } from '../../../core/config/data';
import { formatStr } from '../../../core/misc/values';
import { sdkStatisticBehavior } from '../../../core/native/analytics';
import { fillEquipList, REFILL_DELAY_MS, showVacancy } from '../../../equipment/equip/cells/equip_list';
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { showAgainstWorn } from '../../../equipment/equip/windows/equip_cmp_wnd';
import { coveringHome } from '../../../features/home/covering_home';
import { setUpTopBar } from '../../../features/home/top_bar';
import { ModelBinding, observes } from '../../../framework/binding';
import { TimerService } from '../../../framework/timers';
import { TipToaster } from '../../../framework/tips';
import { RewardCenter } from '../../../modes/reward/reward_center';
import { checkCosts } from '../../../modes/reward/reward_lists';
import { UI_depot_panel } from '../../../screen_bindings/camp';
import { FuncResConfirmWnd } from '../../../screens/common/func_res_confirm_wnd';
import { setOwnVisible } from '../../../screens/own_members';
import { onPress } from '../../../screens/press';

/** The depot that all heroes of the player share, above this hero's bag. The card of a piece moves it. */
export class DepositView extends coveringHome(UI_depot_panel) {
  override initUI(): void {
    super.initUI();
    setUpTopBar(this);
    onPress(this.m_btn_add, expand);
  }

  override async open(): Promise<void> {
    sdkStatisticBehavior('Frequency', { trigger: '储藏室' });
    await super.open();
    await EquipMgr.inst.fetchPublicEquips();
    await EquipMgr.inst.fetchRoleEquips();
    // Bound last, so the observers do not run for each change that the two fetches make.
    ModelBinding.bind(this, EquipMgr.inst);
  }

  @observes(() => EquipMgr, 'dirtySig')
  protected showBagSoon(): void {
    TimerService.inst.add(REFILL_DELAY_MS, 1, this.showBag, this);
  }

  @observes(() => EquipMgr, 'pubDirtySig')
  protected showDepotSoon(): void {
    TimerService.inst.add(REFILL_DELAY_MS, 1, this.showDepot, this);
  }

  private showBag(): void {
    const pieces = EquipMgr.inst.getRoleEquips();
    fillEquipList(this.m_list_equip, pieces, showAgainstWorn);
    const note = this.child('_no_pieces');
    if (note) showVacancy(this.m_list_equip, note);
    this.m_bag_amount.text = `背包：${pieces.length}/${EquipMgr.inst.maxRoleEquipCnt}`;
  }

  private showDepot(): void {
    // An id without a known piece turns into an empty array, which flatMap drops, so the list gets
    // no gaps.
    const pieces = EquipMgr.inst.getPublicEquipIds().flatMap(id => EquipMgr.inst.getEquip(id) ?? []);
    fillEquipList(this.m_list_depot, pieces, showAgainstWorn);
  }

  @observes(() => EquipMgr, 'curPublicEquipCnt', 'maxPublicEquipCnt')
  protected showRoom(): void {
    const { curPublicEquipCnt: count, maxPublicEquipCnt: size } = EquipMgr.inst;
    this.m_amount.text = `${count}/${size}`;
    this.m_hint.visible = count === 0;
    setOwnVisible(this, '_empty', count === 0);
    this.ctr_max.selectedIndex = count >= size ? 1 : 0;
  }
}

async function expand(): Promise<void> {
  const size = EquipMgr.inst.maxPublicEquipCnt;
  if (size >= EquipMgr.inst.pubEqCntLimit) return TipToaster.inst.tip('已达最大容量');
  // Takes the first larger row in the order of the keys: with sizes 50, 60 and 70 and a current
  // size of 60, it is the row of 70. The sizes must therefore rise with the keys.
  const next = Data.depot_level.keys.map(id => Data.depot_level.get(id)).find(row => row && row.size > size);
  const costs = RewardCenter.inst.rewardList2RewardItems(next?.cost, false, false);
  // Without a larger row or a price there is nothing to ask, so it ends without a tip.
  if (!next || costs.length === 0) return;
  const question = formatStr('是否要扩充仓库容量？\n{0}→{1}', size, next.size);
  // The costs are checked only after the player agrees; a no ends it before that check.
  if (!(await FuncResConfirmWnd.confirm('仓库扩充', question, costs)) || !checkCosts(costs)) return;
  const done = await EquipMgr.inst.upMaxPublicSize();
  TipToaster.inst.tip(done ? `扩充成功！当前仓库容量为：${next.size}` : '扩充失败');
}
