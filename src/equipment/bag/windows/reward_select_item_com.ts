/*
 * Draws one reward in a list of choices and decides the two marks it can carry: unfit for the
 * career, and gem already owned. The list hands a reward to bindItem, which keeps it with its
 * place and sets the marks and texts anew, so a cell can serve one reward after another. Both
 * rules are plain functions of the reward, so the window can apply the same ones on confirming.
 */
import { ColorMarkup } from '../../../framework/markup';
import { GemMgr } from '../../../gems_crafting/gem/gem_mgr';
import { EquipHandler, SpEquipHandler } from '../../../modes/reward/handlers/equip_handlers';
import { GemHandler } from '../../../modes/reward/handlers/gem_handlers';
import type { RewardItem } from '../../../modes/reward/reward_item';
import { UI_reward_select_item } from '../../../screen_bindings/common';

/** Whether the player has the same gem already; false for everything that is no gem. */
export function ownsGemOf({ handler }: RewardItem): boolean {
  if (!(handler instanceof GemHandler)) return false;
  const { gem } = handler;
  const affix = gem.getAffixId();
  const owned = GemMgr.inst.getAllGem(false);
  // An affix id of 0 on the offered gem matches an owned gem of the same configId whatever its
  // affix; otherwise both ids must agree.
  return owned.some(
    other => other.configId === gem.configId && (affix === 0 || other.getAffixId() === affix),
  );
}

/**
 * Only the two kinds of equipment are asked about the career; a gem or another reward fits.
 */
export function fitsCareer({ handler }: RewardItem): boolean {
  const isPiece = handler instanceof EquipHandler || handler instanceof SpEquipHandler;
  return !isPiece || handler.getEq().isCareerFit();
}

/** One of the rewards among which the player chooses. */
export class RewardSelectItemCom extends UI_reward_select_item {
  private reward: RewardItem | null = null;
  private place = 0;

  get rewardItem(): RewardItem | null {
    return this.reward;
  }

  /** Its place in the list, from 1. */
  get idx(): number {
    return this.place;
  }

  bindItem(reward: RewardItem, selected: boolean, idx: number): void {
    this.reward = reward;
    this.place = idx;
    this.setSelected(selected);
    this.ctr_rare.selectedIndex = reward.rare;
    this.m_title.parser = ColorMarkup.parse;
    this.m_title.text = reward.name;
    this.m_item.fillReward(reward);
    this.ctr_career.selectedIndex = fitsCareer(reward) ? 0 : 1;
    this.ctr_onwer.selectedIndex = ownsGemOf(reward) ? 1 : 0;
  }

  setSelected(selected: boolean): void {
    this.ctr_button.selectedIndex = selected ? 1 : 0;
  }
}
