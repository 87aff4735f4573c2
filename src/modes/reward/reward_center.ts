import { Data } from '../../core/config/data';
import { longToNumber } from '../../core/misc/values';
import { sdkStatisticBehavior } from '../../core/native/analytics';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { TipToaster } from '../../framework/tips';
import { Leader } from '../../hero/role/leader';
import type { RewardList, RewardListItem } from '../../messages/reward_pb';
import { outside } from './outside';
import { RewardItem } from './reward_item';
import { RKey } from './reward_kinds';

/** An item, a reward string ("resource:1:3000"), its fields as a table holds them, or an entry of the server. */
export type Reward = RewardItem | string | readonly (string | number)[] | RewardListItem;
export type Rewards = RewardList | readonly Reward[] | undefined;

/** Reads rewards in all the forms in which they are written, and shows them. What it does not know it leaves out. */
export class RewardCenter {
  @singleton static accessor inst: RewardCenter;

  /** None for what is hidden. */
  pbItem2RewardItem({ Type, Id, Amount, Data: data, Bonus, TransRewards }: RewardListItem): RewardItem[] {
    const item = RewardItem.read(Type, Id, longToNumber(Amount), data?.length ? { data } : {});
    if (!item || item.hidden) return [];
    item.bonus = longToNumber(Bonus);
    item.transItems = TransRewards.flatMap(entry => this.pbItem2RewardItem(entry));
    return [item];
  }

  /** The rows of a reward table that previews show, or all of them. */
  rewardTbl2RewardItem(tableId: string | number, all = false): RewardItem[] {
    const table = Data[`info_reward_${tableId}`];
    return (table?.keys ?? []).flatMap((key, index) => {
      const row = table?.get(key);
      if (!row || !(all || Number(row.show) === 1)) return [];
      const item = RewardItem.read(row.type, row.item, row.amount[0] ?? 0);
      if (!item || item.hidden) return [];
      item.tableIndex = index + 1;
      return [item];
    });
  }

  /** What several reward tables show, one after the other. */
  rewardTbls2RewardItems(tableIds: readonly (string | number)[]): RewardItem[] {
    return tableIds.flatMap(id => this.rewardTbl2RewardItem(id));
  }

  /** Reads "<kind>:<id>:<amount>", which may be followed by ":<anything>". */
  str2RewardItem(text: string, multiplier = 1): RewardItem | null {
    const [type, id, amountText, ext] = text.split(':');
    const amount = Math.floor(Number.parseInt(amountText, 10) * multiplier);
    if (!Number.isNaN(amount)) return RewardItem.read(type, id, amount, ext ? { ext } : {});
    Logger.error('[str2RewardItem]', text);
    return null;
  }

  /** One reward in any form; null for one that is not shown. */
  toRewardItem(reward: Reward): RewardItem | null {
    if (reward instanceof RewardItem) return reward;
    if (typeof reward === 'string') return this.str2RewardItem(reward);
    return 'Type' in reward
      ? (this.pbItem2RewardItem(reward)[0] ?? null)
      : this.str2RewardItem(reward.join(':'));
  }

  rewardList2RewardItems(rewards: Rewards, sort = false, merge = true): RewardItem[] {
    const written = rewards && 'Rewards' in rewards ? rewards.Rewards : (rewards ?? []);
    const read = written.flatMap(reward => this.toRewardItem(reward) ?? []);
    const items = merge ? this.mergeRewardItems(read) : read;
    if (sort) this.sortRewardItems(items);
    return items;
  }

  /** First those that cannot be summed, then one for each key. */
  mergeRewardItems(items: readonly RewardItem[]): RewardItem[] {
    const sums = new Map<string, RewardItem>();
    for (const item of items) {
      if (item.canMerge) sums.set(item.key, sums.get(item.key)?.merge(item) ?? item);
    }
    return [...items.filter(item => !item.canMerge), ...sums.values()];
  }

  sortRewardItems(items: RewardItem[], ascending = false): void {
    items.sort((a, b) => (ascending ? a.priority - b.priority : b.priority - a.priority));
  }

  // Each of the screens ends when the player is done with it.

  async showGetRewardWnd(rewards: Rewards): Promise<void> {
    await outside.screens?.showRewards(this.forScreen(rewards));
  }

  async showGetOfflineRewardWnd(offlineSec: number, rewards: Rewards): Promise<void> {
    await outside.screens?.showOfflineRewards(offlineSec, this.forScreen(rewards));
  }

  /** `extra` is what the badge adds. */
  async showMopRewardWnd(rewards: Rewards, extra: Rewards): Promise<void> {
    await outside.screens?.showMopRewards(this.forScreen(rewards), this.announceBadgeRewards(extra));
  }

  /** For modes whose window has no place for what the badge adds: that gets a window of its own. */
  async showWithBadgeRewards(rewards: Rewards, extra: Rewards): Promise<void> {
    await this.showGetRewardWnd(rewards);
    const extraItems = this.announceBadgeRewards(extra);
    if (extraItems.length > 0) await this.showGetRewardWnd(extraItems);
  }

  async showBossRewardWnd(rewards: Rewards): Promise<void> {
    await outside.screens?.showBossRewards(this.forScreen(rewards));
  }

  async showDungeonRewardWnd(
    rewards: Rewards,
    extra: Rewards,
    finishSec: number,
    dunId: number,
  ): Promise<void> {
    await outside.screens?.showDungeonRewards(
      this.forScreen(rewards),
      this.forScreen(extra),
      finishSec,
      dunId,
    );
  }

  async showRealmRewardWnd(rewards: Rewards): Promise<void> {
    await outside.screens?.showRealmRewards(this.forScreen(rewards));
  }

  /** Tells the player that his badge has added something, if it has, and answers what. */
  announceBadgeRewards(extra: Rewards): RewardItem[] {
    const items = this.forScreen(extra);
    if (items.length > 0) TipToaster.inst.tip('#cy霜岚徽章#n额外奖励');
    return items;
  }

  private forScreen(rewards: Rewards): RewardItem[] {
    return this.rewardList2RewardItems(rewards, true);
  }

  /** Tells the analytics how many gems have dropped. */
  reportGemCnt(...lists: (RewardList | undefined)[]): void {
    const gems = lists.flatMap(list => list?.Rewards ?? []).filter(({ Type }) => Type === RKey.K_GEM);
    const count = gems.reduce((sum, { Amount }) => sum + longToNumber(Amount), 0);
    if (count > 0)
      sdkStatisticBehavior('Gems', { gems_dropped: count, level_id: Leader.inst.stage.curStageId });
  }
}
