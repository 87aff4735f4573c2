/*
 * Shows the dungeon at a chosen difficulty and starts it or mops it up. The slider and its two
 * buttons lead to `setDifficulty`, which redraws the lock, the foes and the rewards for one
 * number; the fight and ticket buttons read that number back from the slider. Attempts and prices
 * follow the bound models. Both ways in check their conditions before they ask the adventure
 * model.
 */
import { Data } from '../../../core/config/data';
import { formatStr } from '../../../core/misc/values';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { ModelBinding, observes } from '../../../framework/binding';
import { clamp } from '../../../framework/geometry';
import { ScreenManager } from '../../../framework/screens';
import { Leader } from '../../../hero/role/leader';
import { UI_stage_dungeon_info_wnd } from '../../../screen_bindings/common';
import { onPress } from '../../../screens/press';
import { need, needAttempt, needBagRoom, needResource, runMop, startBattle } from '../../admission';
import { showMopTickets, showPrice } from '../../buttons';
import { RewardCenter } from '../../reward/reward_center';
import { RewardItem } from '../../reward/reward_item';
import { fillRewardList } from '../../reward/reward_lists';
import { fillFoeList, heroFoeLevel, strengthAt } from '../../stage/screens/npc_info_com';
import { AdvDun, difficultyName } from '../adventures';

const MOST_FOES = 6;

/** The way into the dungeon adventure, at the difficulty that the player sets. */
export class AdventureDungeonInfoWnd extends UI_stage_dungeon_info_wnd {
  /**
   * Kept here because `updatePrices` is not given the dungeon.
   */
  private stamina = 0;

  private get difficulty(): number {
    return this.m_slid1.value;
  }

  override async open(dun: AdvDun): Promise<void> {
    await super.open(dun);
    const slider = this.m_slid1;
    slider.wrapValueCb = difficultyName;
    slider.min = 1;
    // A difficulty needs a row in both tables: with 10 rows in one and 8 in the other the slider
    // ends at 8.
    slider.max = Math.min(Data.difficulty_config.keys.length, Data.adventure_dungeon_diffculty.keys.length);
    slider.on('change', () => this.setDifficulty(dun, this.difficulty));
    this.m_subBtn1.on('click', () => this.setDifficulty(dun, this.difficulty - 1));
    this.m_addBtn1.on('click', () => this.setDifficulty(dun, this.difficulty + 1));
    this.closeOnTap(this.m_btn_cancel);
    onPress(this.m_btn_fight, () => this.fight(dun, this.difficulty));
    onPress(this.m_btn_fast_ticket, () => mop(dun, this.difficulty));
    this.m_name.text = dun.title;
    this.stamina = dun.tlCost;
    this.setDifficulty(dun, dun.difficulty);
    // Bound last, as `updatePrices` reads `stamina`.
    for (const model of [dun, ResourceMgr.inst]) ModelBinding.bind(this, model);
  }

  private setDifficulty(dun: AdvDun, wanted: number): void {
    // The buttons may ask for one step too many: at 1 the minus button wants 0 and gets 1.
    const difficulty = clamp(wanted, 1, this.m_slid1.max);
    this.m_slid1.value = difficulty;
    // A locked difficulty can still be looked at; it is refused when the player wants to fight.
    this.ctr_lock.selectedIndex = isOpen(difficulty) ? 0 : 1;
    this.showFoes(dun, difficulty);
    // Cut to a whole number before it is multiplied: 12.7 a wave over 5 waves shows 60, not 63.5.
    // Without a row it is 0.
    const perWave = Math.trunc(Data.adventure_dungeon_diffculty.get(difficulty)?.res ?? 0);
    const energy = RewardItem.resource(ResType.T_GEM_ENG, perWave * dun.wave);
    fillRewardList(this.m_list_reward, [
      energy,
      ...RewardCenter.inst.rewardTbls2RewardItems(dun.bossRewardId),
    ]);
  }

  private showFoes({ npcPool }: AdvDun, difficulty: number): void {
    const strength = strengthAt(difficulty);
    const level = heroFoeLevel();
    fillFoeList(
      this.m_list_npc,
      npcPool.slice(0, MOST_FOES).map(id => ({ id, level, strength })),
    );
  }

  @observes(() => AdvDun, 'restCnt')
  protected updateAttempts(rest: number): void {
    this.m_cnt.text = formatStr('今日可挑战：{0}次', rest);
    this.ctr_status.selectedIndex = rest > 0 ? 0 : 1;
  }

  @observes(() => ResourceMgr, 'jl', 'mopticket')
  protected updatePrices(): void {
    showPrice(this.m_btn_fight, ResType.T_JL, this.stamina);
    showMopTickets(this.m_btn_fast_ticket);
  }

  private async fight(dun: AdvDun, difficulty: number): Promise<void> {
    // `&&` stops at the first condition that fails, so the later ones are not asked. The whole is
    // passed as a function, which leaves the moment of the check to `startBattle`.
    const admitted = () =>
      need(isOpen(difficulty), formatStr('通过{0}关可解锁', gateOf(difficulty))) &&
      needResource(ResType.T_JL, dun.tlCost) &&
      needBagRoom() &&
      needAttempt(dun);
    const started = await startBattle(admitted, () =>
      Leader.inst.adventure.beginCombat(dun.type, difficulty),
    );
    // If no battle starts, the window stays for another try.
    if (started) await ScreenManager.inst.closeView(this);
  }
}

/** The stage that has to be passed for it. */
function gateOf(difficulty: number): number {
  return Data.adventure_dungeon_diffculty.get(difficulty)?.level ?? 0;
}

function isOpen(difficulty: number): boolean {
  // With a gate of 45, a player who has passed 44 finds it shut, and one who has passed 45 finds
  // it open.
  return gateOf(difficulty) <= Leader.inst.stage.maxPassedStageId;
}

async function mop(dun: AdvDun, difficulty: number): Promise<void> {
  // To be open is not enough here: this very difficulty must have been passed.
  const admitted =
    need(dun.isPassed(difficulty), '需要通关该难度才能扫荡') &&
    needResource(ResType.T_MOP_TICKET) &&
    needResource(ResType.T_JL, dun.tlCost) &&
    needAttempt(dun) &&
    needBagRoom();
  // The request is sent while the argument is worked out, so the conditions have to be settled
  // before this call.
  if (admitted) await runMop(Leader.inst.adventure.mop(dun.type, difficulty));
}
