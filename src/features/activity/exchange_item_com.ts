/*
 * Fills a reusable list cell with an exchange and carries the exchange out when its button is
 * pressed. Each new item first clears what the last one left, then sets the title, rewards and
 * price; only the first entry of the price is displayed. While that price is shown, the cell
 * follows how much of it the player holds, and this has to end before the cell takes another item
 * or returns to its pool.
 */
import { confirm, formatStr } from '../../core/misc/values';
import type { ResType } from '../../core/player/res_type';
import { BagMgr } from '../../equipment/bag/bag_mgr';
import { ObjectPool } from '../../framework/pool';
import { thousands } from '../../framework/text';
import { build } from '../../kit/packages/binding';
import { ActItemStatus } from '../../messages/activity_pb';
import { followHolding } from '../../modes/reward/follow_holding';
import { RewardCenter } from '../../modes/reward/reward_center';
import type { RewardItem } from '../../modes/reward/reward_item';
import { checkCosts, fillRewardList } from '../../modes/reward/reward_lists';
import { UI_act_item_exchange } from '../../screen_bindings/activity';
import { onPress } from '../../screens/press';
import type { ActItem } from './act_item';
import { claim } from './claim';

const needsOf = (item: ActItem): RewardItem[] =>
  RewardCenter.inst.rewardList2RewardItems(item.exchangeNeed, false, false);

/** An exchange of an activity: what it gives, what it costs, and how much of that the player holds. */
export class ExchangeItemCom extends UI_act_item_exchange {
  static override create(): ExchangeItemCom {
    return build(ExchangeItemCom.URL, ExchangeItemCom);
  }

  private item: ActItem | null = null;
  private unfollowHolding: (() => void) | null = null;

  override onConstruct(): void {
    super.onConstruct();
    // The item is read at the press, not when the handler is set, because the cell changes items
    // during its life.
    onPress(this.m_btn_exchange, async () => this.item && exchange(this.item));
  }

  setItem(item: ActItem): void {
    const [cost] = needsOf(item);
    this.clearCost();
    this.item = item;
    this.m_title.text = formatStr('可兑换{0}/{1}', item.finishCnt, item.totalCnt);
    // Only FINISH gives 0; an exchange still ahead and one already used up both give 1.
    this.ctr_status.selectedIndex = item.status === ActItemStatus.FINISH ? 0 : 1;
    fillRewardList(this.m_list_reward, item.rewards);
    if (cost) this.showCost(cost);
  }

  private showCost(cost: RewardItem): void {
    const button = this.m_btn_exchange;
    button.m_res_icon.url = cost.getIconUrl();
    button.title = thousands(cost.amount);
    this.m_owner.visible = cost.isResource || cost.isItem;
    // A price that is neither a resource nor an item keeps its icon and amount but is not
    // followed, so ctr_enough stays at the 0 that clearCost has set.
    if (!this.m_owner.visible) return;
    if (cost.isResource) this.m_owner.bindRes(Number(cost.id) as ResType);
    else this.m_owner.bindItem(BagMgr.inst.getItem(cost.id));
    const markShortage = () => {
      // Holding exactly the price is enough: with a price of 10, 10 held gives 0 and 9 gives 1.
      button.ctr_enough.selectedIndex = cost.ownAmount >= cost.amount ? 0 : 1;
    };
    this.unfollowHolding = followHolding(cost, markShortage, this);
  }

  private clearCost(): void {
    // Without this the previous price would go on marking the button after the cell has moved to
    // another item.
    this.unfollowHolding?.();
    this.unfollowHolding = null;
    this.m_owner.reset();
    this.m_btn_exchange.m_res_icon.url = '';
    this.m_btn_exchange.title = '';
    this.m_btn_exchange.ctr_enough.selectedIndex = 0;
  }

  resetOnReturnToPool(): boolean {
    this.clearCost();
    this.m_list_reward.itemCount = 0;
    return true;
  }
}

export const exchangeItemComPool = new ObjectPool(10, ExchangeItemCom.create);

async function exchange(item: ActItem): Promise<void> {
  const needs = needsOf(item);
  // An empty price ends here without a question. The check covers each resource and item among the
  // needs, though the question below names only the first need.
  if (needs.length === 0 || !checkCosts(needs.filter(need => need.isResource || need.isItem))) return;
  if (await confirm(formatStr('确定使用{0}兑换奖励吗？', needs[0].name))) await claim(item);
}
