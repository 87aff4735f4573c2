/*
 * Shows how long the party has been out and what it has gathered, and pays out by claiming, by an
 * advert or for jade. The display follows CampMgr, Leader and the advert through observers, while
 * the buttons start requests whose rewards end in the reward window. Paying out and opening the
 * upgrade are plain functions, since they need nothing from the view; claiming even closes it
 * before the rewards are shown.
 */
import { fromBinary } from '@bufbuild/protobuf';
import { confirm, formatStr } from '../../../core/misc/values';
import { sdkStatisticBehavior } from '../../../core/native/analytics';
import { requestReply } from '../../../core/network/request';
import { Player } from '../../../core/player/player';
import { shownName } from '../../../core/player/player_name';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { setUpTopBar } from '../../../features/home/top_bar';
import { ModelBinding, observes } from '../../../framework/binding';
import { ScreenManager } from '../../../framework/screens';
import { duration } from '../../../framework/text';
import { TipToaster } from '../../../framework/tips';
import { Leader } from '../../../hero/role/leader';
import { AdvertInfo_AdvertPointType } from '../../../messages/advert_pb';
import { MessageID } from '../../../messages/message_id_pb';
import { type RewardList, RewardListSchema } from '../../../messages/reward_pb';
import { need, needAttempt, needResource } from '../../../modes/admission';
import { leftToday, showAdvert } from '../../../modes/buttons';
import { followHolding } from '../../../modes/reward/follow_holding';
import { RewardCenter } from '../../../modes/reward/reward_center';
import { fillRewardList } from '../../../modes/reward/reward_lists';
import { AdvertInfo } from '../../../platforms/advert/advert_info';
import { AdvertMgr } from '../../../platforms/advert/advert_mgr';
import { UI_explore_panel } from '../../../screen_bindings/camp';
import { onPress } from '../../../screens/press';
import { CampMgr } from '../camp_mgr';
import { canRaiseExploreLevel, explorePrice, exploreYield } from './explore_levels';
import { ExploreUpgradeWnd } from './explore_upgrade_wnd';

/**
 * One value for both the counters and the playing, so that the advert shown is the one whose
 * attempts and cooldown are tested.
 */
const ADVERT_POINT = AdvertInfo_AdvertPointType.OfflineBonus;

/** What the exploring party has gathered, and the two ways to get more of it: an advert, and jade. */
export class ExploreView extends UI_explore_panel {
  /**
   * When AdvertMgr has no entry for this point, a fresh one stands in, so binding and reading need
   * no null checks.
   */
  private readonly advert = AdvertMgr.inst.getAdvertInfo(ADVERT_POINT) ?? new AdvertInfo(ADVERT_POINT);
  /** What the list of rewards is for. */
  private shownHours = 0;

  override initUI(): void {
    super.initUI();
    setUpTopBar(this);
    this.m_name.text = formatStr('{0}的探险队伍', shownName(Player.inst.name));
    this.m_btn_acc.m_res_icon.url = ResourceMgr.resType2Icon(ResType.T_JADE);
    onPress(this.m_btn_get, () => this.claimGathered());
    onPress(this.m_btn_advert, () => this.watchAdvert());
    onPress(this.m_btn_acc, buyPayout);
    onPress(this.m_btn_level, openUpgrade);
  }

  override async open(): Promise<void> {
    // The observers below name these three classes; each needs its instance bound here to have
    // something to follow.
    for (const model of [CampMgr.inst, Leader.inst, this.advert]) ModelBinding.bind(this, model);
    sdkStatisticBehavior('Frequency', { trigger: '探险队' });
    await super.open();
  }

  @observes(() => CampMgr, 'exploreSec')
  protected showTime(seconds: number): void {
    const camp = CampMgr.inst;
    this.m_pro.max = camp.maxExploreSec;
    this.m_pro.value = seconds;
    this.m_time.text = `已积累：${duration(seconds, 'hms')}`;
    this.ctr_status.selectedIndex = camp.isExploring ? 0 : 1;
    this.ctr_reward.selectedIndex = camp.hasExploreRwd ? 1 : 0;
    // The seconds change far more often than the hours, so the reward list is rebuilt only when
    // the hours differ from those it was filled for.
    if (camp.exploredHours !== this.shownHours) this.showRewards();
  }

  @observes(() => CampMgr, 'exploreLevel')
  protected showRewards(): void {
    const { exploreLevel, exploredHours } = CampMgr.inst;
    // Noted here because a change of level also leads to this method; showTime then sees that the
    // list is up to date. With 0 hours the list is filled with nothing.
    this.shownHours = exploredHours;
    fillRewardList(this.m_list_reward, exploreYield(exploreLevel, exploredHours));
  }

  @observes(() => CampMgr, 'exploreLevel')
  protected showLevel(level: number): void {
    this.m_btn_level.title = formatStr('探险队等级{0}', level);
    // Whether the level can be raised depends on what the player holds of each cost, so the hint
    // is tied to these holdings as well as to the level.
    for (const cost of explorePrice(level)) followHolding(cost, this.showUpHint, this);
    this.showUpHint();
  }

  private showUpHint(): void {
    // Takes the level from CampMgr rather than from an argument, since it also serves as the
    // callback for changed holdings.
    this.m_btn_level.m_red_hint.visible = canRaiseExploreLevel(CampMgr.inst.exploreLevel);
  }

  @observes(() => Leader, 'restBuyOffBonusCnt')
  protected showPurchases(left: number): void {
    this.m_buy_cnt.text = leftToday(left, Leader.inst.maxBuyOffBonusCnt);
    this.m_btn_acc.m_res.text = `${Leader.inst.buyOffBonusJadePrice}`;
  }

  @observes(() => AdvertInfo, 'restCnt', 'cd')
  protected updateAdvert(): void {
    this.ctr_advert.selectedIndex = this.advert.restCnt > 0 ? 0 : 1;
    showAdvert(this.m_btn_advert, this.advert);
  }

  private async claimGathered(): Promise<void> {
    if (!CampMgr.inst.hasExploreRwd) return TipToaster.inst.tip('探险奖励需至少累积1小时');
    // The yield depends on the level, so a player who can afford the step is asked first. Choosing
    // the upgrade ends the method before any request, and the gathered rewards stay unclaimed.
    const canRaise = canRaiseExploreLevel(CampMgr.inst.exploreLevel);
    if (canRaise && (await confirm('当前探险队可升级，升级后可领取更多奖励', '去升级', '领取奖励')))
      return openUpgrade();
    const rewards = await requestReply('getOfflineRwd', MessageID.C2S_GET_OFFLINE_RWD);
    if (!rewards) return TipToaster.inst.tip('领取失败');
    // The view closes only after the rewards have arrived; a failed claim leaves it open for
    // another try.
    await ScreenManager.inst.closeView(this);
    await showPayout(rewards);
  }

  private async watchAdvert(): Promise<void> {
    // The cooldown is tested first, so during it the player gets that tip and the attempts are not
    // looked at.
    if (!need(this.advert.cd <= 0, '广告还在冷却中') || !needAttempt(this.advert)) return;
    const { rdata } = await AdvertMgr.inst.adsPlay(ADVERT_POINT);
    // The advert's answer carries the rewards as bytes of the same message type that a claim
    // returns. Without an answer nothing is shown or counted.
    if (rdata) await showPayout(fromBinary(RewardListSchema, rdata.Data));
  }
}

/**
 * Shared by claiming and by the advert. The use is reported after the reward window's promise has
 * settled; bought payouts show their rewards without this report.
 */
async function showPayout(rewards: RewardList): Promise<void> {
  await RewardCenter.inst.showGetRewardWnd(rewards);
  sdkStatisticBehavior('Frequency_uses', { uses: '探险队领取奖励' });
}

async function buyPayout(): Promise<void> {
  const leader = Leader.inst;
  // Kept from before the request for comparison afterwards: with 3 left, a count that is still 3
  // becomes 2, while one that the server has already set to 2 stays 2.
  const left = leader.restBuyOffBonusCnt;
  if (!needAttempt({ restCnt: left }) || !needResource(ResType.T_JADE, leader.buyOffBonusJadePrice)) return;
  const rewards = await requestReply('AccOfflineBonus', MessageID.C2S_BUY_OFFLINE_BONUS);
  if (!rewards) return;
  // Unless the server has told the new count already. A new day may begin while the rewards are on the screen.
  if (leader.restBuyOffBonusCnt === left) leader.restBuyOffBonusCnt--;
  await RewardCenter.inst.showGetRewardWnd(rewards);
}

/**
 * Serves the level button and the question asked before claiming. At the highest level a tip takes
 * the place of the window, which would close itself at once.
 */
async function openUpgrade(): Promise<void> {
  if (CampMgr.inst.isMaxExploreLevel) TipToaster.inst.tip('已达到最高探险等级');
  else await ScreenManager.inst.open(ExploreUpgradeWnd);
}
