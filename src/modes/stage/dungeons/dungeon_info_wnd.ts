/*
 * Shows one dungeon floor, lets the player page to its neighbours, and runs the tests for
 * entering, mopping up or buying a pass. Every floor reaches the controls through `showFloor`,
 * which also sets the `floor` that the buttons act on. The floor itself is not observed, so a
 * change to it needs another `showFloor`; only the count of free mop-ups, which belongs to the
 * manager, repaints by its binding.
 */
import { confirmRes } from '../../../core/misc/dialogs';
import { formatStr } from '../../../core/misc/values';
import { ResType } from '../../../core/player/res_type';
import { ModelBinding, observes } from '../../../framework/binding';
import { duration } from '../../../framework/text';
import { BuffMgr } from '../../../hero/buff/buff_mgr';
import { Leader } from '../../../hero/role/leader';
import { UI_dungeon_info_wnd } from '../../../screen_bindings/common';
import { onPress } from '../../../screens/press';
import { need, needBagRoom, needResource, runMop } from '../../admission';
import { leftToday, showPrice } from '../../buttons';
import { RewardCenter } from '../../reward/reward_center';
import { fillRewardList } from '../../reward/reward_lists';
import { fillFoeList, sharedPower } from '../screens/npc_info_com';
import type { Dungeon } from './dungeon';
import { DungeonMgr } from './dungeon_mgr';
import { bindKeyCounters } from './key_counters';

/** In coupons. */
const PASS_PRICE = 50;
/** From this monster level on, no pass is sold. */
const PASS_LEVEL_LIMIT = 100;
const PASS_OFFER =
  '本层怪物等级低于100级，若您的等级#cr大于#n本层怪物等级，\n可以解锁本层扫荡，并附赠一次扫荡奖励。\n是否解锁？';

/** One floor of the dungeon: its bosses, times and rewards, and its mop-up. */
export class DungeonInfoWnd extends UI_dungeon_info_wnd {
  private readonly dungeon = Leader.inst.dungeon;
  private floor: Dungeon | undefined;

  override initUI(): void {
    super.initUI();
    bindKeyCounters(this);
    this.m_list_reward.virtual = true;
    this.m_btn_left.on('click', () => this.turn(-1));
    this.m_btn_right.on('click', () => this.turn(1));
    this.closeOnTap(this.m_btn_cancel);
    this.m_btn_enter.on('click', () => this.floor && mayEnter(this.floor));
    onPress(this.m_btn_fast, () => this.mop());
  }

  override async open(dunId: number): Promise<void> {
    await super.open(dunId);
    this.showFloor(this.dungeon.getDungeon(dunId));
    ModelBinding.bind(this, this.dungeon);
  }

  /**
   * Beyond either end, or at a floor without a record, the lookup gives undefined and the present
   * floor stays.
   */
  private turn(step: number): void {
    if (this.floor) this.showFloor(this.dungeon.getDungeon(this.floor.dunId + step));
  }

  /** Without a floor the window stays as it is. */
  private showFloor(floor: Dungeon | undefined): void {
    if (!floor || this.disposed) return;
    this.floor = floor;
    const { bestPassTime } = floor;
    this.m_sort.text = floor.title;
    this.m_level.text = formatStr('怪物等级：{0}', floor.level);
    // Only the first amount counts, once for each wave: 5 monsters in 2 waves read as 10.
    this.m_more.text = `怪物数量：${(floor.npcAmount[0] ?? 0) * floor.maxWave}`;
    this.m_time.text = formatStr('限时奖励：{0}', duration(floor.timeLimit, 'hms'));
    this.m_record.text =
      bestPassTime > 0 ? formatStr('最快成绩：{0}', duration(bestPassTime, 'hms')) : '最快成绩：无';
    this.m_map.icon = floor.map;
    this.ctr_unlock.selectedIndex = floor.unlock ? 0 : 1;
    this.m_btn_left.visible = floor.dunId > this.dungeon.minDunId;
    this.m_btn_right.visible = floor.dunId < this.dungeon.maxDunId;
    showPrice(this.m_btn_enter, ResType.T_JL, floor.needTl);
    this.showBosses(floor);
    fillRewardList(this.m_list_reward, RewardCenter.inst.rewardTbls2RewardItems(floor.bossRewardId));
  }

  private showBosses(floor: Dungeon): void {
    const { bosses, level } = floor;
    const strength = floor.strength();
    // The power is shared among the bosses, so it depends on how many the floor has.
    const power = sharedPower(bosses.length);
    fillFoeList(
      this.m_list_boss,
      bosses.map(boss => ({ ...boss, level, strength, power })),
    );
  }

  /**
   * `maxMopCnt` is not observed. The manager sets it before `freeMopCnt`, so the text already
   * reads the new maximum when this runs.
   */
  @observes(() => DungeonMgr, 'freeMopCnt')
  protected updateMop(): void {
    const { canMopFree, freeMopCnt, maxMopCnt } = this.dungeon;
    this.m_btn_fast.visible = canMopFree;
    this.m_btn_fast.m_count.text = BuffMgr.inst.isSVip() ? '' : leftToday(freeMopCnt, maxMopCnt);
  }

  /**
   * The daily count and the bag are tested first, for they stop both ways on. Then the floor's
   * best time decides: 30 seconds against a limit of 60 goes on to the stamina and the mop-up,
   * while 0, never finished, leads to the offer of a pass.
   */
  private async mop(): Promise<void> {
    const { floor, dungeon } = this;
    if (!floor || !need(dungeon.canMopFree, '今日扫荡次数已用完') || !needBagRoom()) return;
    if (!need(floor.hasPassBestTimeChal(), '还未通过本层限时挑战哦')) await this.offerPass(floor);
    else if (needResource(ResType.T_JL, floor.needTl)) await runMop(dungeon.mop(floor.dunId));
  }

  private async offerPass(floor: Dungeon): Promise<void> {
    // Ends without a further tip. Level 99 still gets the offer, level 100 does not.
    if (!floor.unlock || floor.level >= PASS_LEVEL_LIMIT) return;
    // The tests run from left to right and stop at the first that fails, so a player who declines
    // sees no tip about his level or coupons.
    const buys =
      (await confirmRes(PASS_OFFER, ResType.T_COUPON, PASS_PRICE, true)) &&
      need(floor.level <= Leader.inst.level, '您的等级小于本层怪物等级，还不能解锁') &&
      needResource(ResType.T_COUPON, PASS_PRICE);
    // Redraws `this.floor` rather than the parameter, because the player may have turned to
    // another floor while the purchase ran.
    if (buys && need(await this.dungeon.buyPass(floor.dunId), '操作失败')) this.showFloor(this.floor);
  }
}

/** No kind of battle takes a floor, so the way in ends with its tests. */
function mayEnter(floor: Dungeon): boolean {
  // The first failed test ends the chain, so only one obstacle is named at a time.
  return (
    need(floor.unlock, '完成上一层限时挑战后解锁！') &&
    needResource(ResType.T_JL, floor.needTl) &&
    needBagRoom()
  );
}
