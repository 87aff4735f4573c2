/*
 * Shows what waits in the gold adventure and offers the ways into it. The two fighting buttons
 * share `fight` and differ in the condition and the request that they hand to it; the ticket
 * button goes to `mop`, which starts no battle. `open` sets up the buttons and the preview first
 * and then binds the models, whose changes redraw the attempts, the advertisement and the tickets.
 */
import { formatStr } from '../../../core/misc/values';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { ModelBinding, observes } from '../../../framework/binding';
import { clamp } from '../../../framework/geometry';
import { ScreenManager } from '../../../framework/screens';
import { Leader } from '../../../hero/role/leader';
import { AdvertInfo_AdvertPointType as AdvertPoint } from '../../../messages/advert_pb';
import type { CombatData } from '../../../messages/battle_pb';
import { AdvertInfo } from '../../../platforms/advert/advert_info';
import { AdvertMgr } from '../../../platforms/advert/advert_mgr';
import { UI_stage_gold_info_wnd } from '../../../screen_bindings/common';
import { onPress } from '../../../screens/press';
import {
  need,
  needAdvert,
  needAttempt,
  needBagRoom,
  needResource,
  runMop,
  startBattle,
} from '../../admission';
import { showMopTickets } from '../../buttons';
import { RewardCenter } from '../../reward/reward_center';
import { fillRewardList } from '../../reward/reward_lists';
import { fillFoeList } from '../../stage/screens/npc_info_com';
import { AdvGold } from '../adventures';

/** The way into the gold adventure: by an attempt, by an advertisement, or mopped up with a ticket. */
export class AdventureGoldInfoWnd extends UI_stage_gold_info_wnd {
  override async open(gold: AdvGold): Promise<void> {
    await super.open(gold);
    const { adventure } = Leader.inst;
    const advert = AdvertMgr.inst.getAdvertInfo(AdvertPoint.GoldAdv);
    this.closeOnTap(this.m_btn_cancel);
    onPress(this.m_btn_fight, () =>
      this.fight(
        () => needAttempt(gold),
        () => adventure.beginCombat(gold.type),
      ),
    );
    onPress(this.m_btn_advert, () =>
      this.fight(
        () => needAdvert(advert),
        () => adventure.adsGoldCombat(),
      ),
    );
    onPress(this.m_btn_fast_ticket, () => mop(gold));
    this.showPreview(gold);
    // If there is no entry for the advertisement, no model reports a count, so the window begins
    // as if none were left.
    this.updateAdvert(0);
    for (const model of [gold, advert, ResourceMgr.inst]) ModelBinding.bind(this, model);
  }

  private showPreview(gold: AdvGold): void {
    const [lowest, highest] = gold.npcLevelRange;
    // The foes follow the player within their range: from 10 to 50, a player of level 7 meets
    // level 10, one of level 30 meets 30, and one of level 60 meets 50.
    const level = clamp(Leader.inst.level, lowest, highest);
    // An empty or zero cell counts as 1 and changes nothing; 1.5 turns a life factor of 2 into 3.
    const factor = gold.conf.enchance || 1;
    const strength = {
      rwd: 1,
      mhp: gold.hp_enchance * factor,
      bdm: gold.bdm_enchance * factor,
      amr: gold.amr_enchance * factor,
    };
    this.m_name.text = gold.title;
    // The first foe and the first reward table stand for the whole; an empty pool leaves the list
    // empty.
    fillFoeList(
      this.m_list_npc,
      gold.npcPool.slice(0, 1).map(id => ({ id, level, strength })),
    );
    fillRewardList(
      this.m_list_reward,
      RewardCenter.inst.rewardTbls2RewardItems(gold.bossRewardId.slice(0, 1)),
    );
  }

  @observes(() => AdvGold, 'restCnt')
  protected updateAttempts(rest: number): void {
    this.m_cnt.text = formatStr('今日可探寻：{0}次', rest);
    this.ctr_status.selectedIndex = rest > 0 ? 0 : 1;
  }

  @observes(() => AdvertInfo, 'restCnt')
  protected updateAdvert(rest: number): void {
    this.ctr_adv.selectedIndex = rest > 0 ? 0 : 1;
  }

  @observes(() => ResourceMgr, 'mopticket')
  protected updateTickets(): void {
    showMopTickets(this.m_btn_fast_ticket);
  }

  /**
   * Both parts come as functions that have not been called, so `startBattle` decides when each
   * runs. The window closes only after a start.
   */
  private async fight(admitted: () => boolean, begin: () => Promise<CombatData | null>): Promise<void> {
    if (await startBattle(admitted, begin)) await ScreenManager.inst.closeView(this);
  }
}

async function mop(gold: AdvGold): Promise<void> {
  // One win opens the mopping up. Unlike the dungeon's, it asks for no stamina.
  const admitted =
    need(gold.passed, '需要通关解锁扫荡') &&
    needResource(ResType.T_MOP_TICKET) &&
    needAttempt(gold) &&
    needBagRoom();
  // The call itself sends the request, so it must stay behind the conditions.
  if (admitted) await runMop(Leader.inst.adventure.mop(gold.type));
}
