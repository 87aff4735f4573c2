import { playCardHighLightAni } from '../../core/misc/animations';
import { textColors } from '../../framework/geometry';
import { ColorMarkup } from '../../framework/markup';
import { thousands } from '../../framework/text';
import { TimerService } from '../../framework/timers';
import type { Press } from '../../kit/input/press';
import type { List } from '../../kit/lists/list';
import { build } from '../../kit/packages/binding';
import { UI_item_com_60, UI_item_com_100, UI_item_com_cost } from '../../screen_bindings/reward';
import { followHolding } from './follow_holding';
import { type Reward, RewardCenter } from './reward_center';
import { handleRewardItemClick } from './reward_details';
import type { RewardItem } from './reward_item';

/** Pages of the controller `mode`. */
export enum CellMode {
  Plain,
  Cost,
  Result,
}

/** A cost is wide: what is needed and what is held stand beside its picture. */
const forms = { big: UI_item_com_100, small: UI_item_com_60, cost: UI_item_com_cost };

const FLASH_MS = 500;
const FLASH_PEAK = 6;

/** The one cell that shows a reward or a price, in all its forms. A tap explains what it shows. */
export class RewardItemCom extends UI_item_com_60 {
  static override create(form: keyof typeof forms = 'big'): RewardItemCom {
    return build(forms[form].URL, RewardItemCom);
  }

  item: RewardItem | null = null;
  /** Whether a tap also reaches what the cell lies in. */
  shouldClickBubble = false;
  private clickCallback: ((item: RewardItem) => void) | null = null;
  private stopFollowing: (() => void) | null = null;

  override onConstruct(): void {
    super.onConstruct();
    // The ground has the rarity's colour, on which a name of the same could not be read.
    this.m_title.parser = ColorMarkup.strip;
    this.enableOnClick(true);
  }

  /** A reward that cannot be read leaves the cell empty. */
  fillReward(reward: Reward): void {
    this.reset();
    const item = RewardCenter.inst.toRewardItem(reward);
    this.item = item;
    if (!item) return;
    this.m_icon.url = item.getIconUrl();
    this.m_icon.color = item.handler.iconColor;
    this.ctr_rare.selectedIndex = item.rare;
    this.setName(item.name);
    this.setAmount(item.amount);
    this.setBonus(item.bonus);
  }

  /** With a callback, a tap goes there and explains nothing. */
  enableOnClick(on: boolean, callback: ((item: RewardItem) => void) | null = null): void {
    this.clickCallback = on ? callback : null;
    if (on) this.on('click', this.onClick, this);
    else this.off('click', this.onClick, this);
  }

  private onClick(press: Press): void {
    if (!this.shouldClickBubble) press.stop();
    if (!this.item) return;
    if (this.clickCallback) this.clickCallback(this.item);
    else void handleRewardItemClick(this.item, this);
  }

  setName(name: string): void {
    this.m_title.text = name;
  }

  setAmount(amount: number): void {
    this.m_amount.visible = !this.item?.isEquip && !this.item?.isGem;
    this.setAmountStr(thousands(Math.max(amount, 0)));
  }

  setAmountStr(text: string): void {
    this.m_amount.text = text;
  }

  setBonus(bonus: number): void {
    if (bonus <= 0) return;
    this.m_bonus.text = `+${bonus}`;
    this.ctr_bonus.selectedIndex = 1;
  }

  /** Shows what the player holds beside what is needed, which turns red when it is more. */
  setCostMode(): void {
    if (!this.item) return;
    const { ownAmount, amount } = this.item;
    this.ctr_mode.selectedIndex = CellMode.Cost;
    this.m_cost.text = thousands(ownAmount);
    this.m_amount.color = ownAmount >= amount ? textColors.white : textColors.red;
  }

  /** Cost mode that follows the player's holding of a resource or a bag item. */
  bindRewardItem(): void {
    this.unfollow();
    if (this.item) this.stopFollowing = followHolding(this.item, this.setCostMode, this);
  }

  private unfollow(): void {
    this.stopFollowing?.();
    this.stopFollowing = null;
  }

  /** Keeps the cell out of sight until then, and lets it flash up. */
  appearAfter(ms: number): void {
    this.alpha = 0;
    TimerService.inst.add(ms, 1, this.appear, this);
  }

  private appear(): void {
    this.alpha = 1;
    this.transition('_appear')?.play();
  }

  /** A reward that was dismantled at once flashes and turns into what it became, in as many cells as that needs. */
  async tryPlayTransEffect(list: List): Promise<void> {
    const { item } = this;
    if (!item?.transItems.length) return;
    const turn = () => {
      if (this.item === item) this.turnInto(item.transItems, list);
      return true;
    };
    await playCardHighLightAni(this.m_icon, turn, FLASH_MS, FLASH_PEAK);
  }

  private turnInto([first, ...others]: readonly RewardItem[], list: List): void {
    this.resetForReFill();
    this.fillReward(first);
    others.forEach((item, index) => {
      const cell = list.addItemFromPool();
      if (cell instanceof RewardItemCom) cell.fillReward(item);
      list.setChildIndex(cell, list.childIndex(this) + 1 + index);
    });
  }

  reset(): void {
    this.unfollow();
    this.item = null;
    for (const controller of this.controllers) controller.selectedIndex = 0;
    this.m_icon.url = '';
    this.m_icon.color = textColors.white;
    this.m_amount.color = textColors.white;
    for (const text of [this.m_title, this.m_amount, this.m_bonus]) text.text = '';
  }

  /** Also takes back what an owner may have done to the cell. */
  resetForReFill(): void {
    this.reset();
    TimerService.inst.remove(this.appear, this);
    this.enableOnClick(true);
    this.shouldClickBubble = false;
    this.enabled = true;
    this.visible = true;
    this.alpha = 1;
    this.m_title.visible = true;
  }

  resetOnReturnToPool(): boolean {
    this.resetForReFill();
    this.relations.clear();
    this.setPosition(0, 0);
    this.setScale(1);
    return true;
  }

  override dispose(): void {
    this.unfollow();
    super.dispose();
  }
}
