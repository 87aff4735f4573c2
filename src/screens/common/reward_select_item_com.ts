import { UI_reward_select_item } from '../../screen_bindings/common';
import { outside, type RewardItem } from './outside';

/** Whether the player has the same gem already; false for everything that is no gem. */
export function ownsGemOf(reward: RewardItem): boolean {
  const { gem } = reward.handler;
  if (!gem) return false;
  const affix = gem.getAffixId();
  const owned = outside.gemMgr?.getAllGem(false) ?? [];
  return owned.some(
    other => other.configId === gem.configId && (affix === 0 || other.getAffixId() === affix),
  );
}

export function fitsCareer(reward: RewardItem): boolean {
  return !reward.isEquip || (reward.handler.getEq?.().isCareerFit() ?? true);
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
    this.m_title.text = reward.name;
    outside.rewards?.fillRewardItemCom(reward, this.m_item);
    this.ctr_career.selectedIndex = fitsCareer(reward) ? 0 : 1;
    this.ctr_onwer.selectedIndex = ownsGemOf(reward) ? 1 : 0;
  }

  setSelected(selected: boolean): void {
    this.ctr_button.selectedIndex = selected ? 1 : 0;
  }
}
