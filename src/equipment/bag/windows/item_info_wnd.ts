/*
 * Shows one subject in a common layout and offers the use of an owned item. `open` tells the kinds
 * of subject apart by their type, and each kind is turned into a `Look` that `show` writes out.
 * Where the amount shown is the player's own, a watch can keep it current through `showAmount`,
 * which also renews the state of the use button. Pressing that button goes to `use`, which either
 * uses one item or opens the choice of rewards.
 */
import type { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { ColorMarkup } from '../../../framework/markup';
import { ScreenManager } from '../../../framework/screens';
import { thousands } from '../../../framework/text';
import { TipToaster } from '../../../framework/tips';
import { UI_item_info } from '../../../screen_bindings/common';
import { onPress } from '../../../screens/press';
import { BagMgr } from '../bag_mgr';
import type { Item } from '../item';
import { RewardSelectWnd } from './reward_select_wnd';

interface Look {
  readonly icon: string;
  readonly name: string;
  readonly desc: string;
  readonly rare: number;
  /** null: not told. */
  readonly amount: number | null;
}

/** Shows a bag item, a resource or a reward, and lets the player use what he owns. */
export class ItemInfoWnd extends UI_item_info {
  /**
   * Stays null for resources and pictures, which hides the use button.
   */
  private item: Item | null = null;
  private isOwn = false;

  override initUI(): void {
    super.initUI();
    this.m_name.parser = ColorMarkup.parse;
    this.m_detail.m_text.parser = ColorMarkup.parse;
    onPress(this.m_btn_seton, () => this.use());
  }

  /** The subject is a bag item, a kind of resource, or the picture of a reward with its name and rarity. */
  override async open(
    subject: Item | ResType | string | null,
    amount = 0,
    desc = '',
    isOwn = false,
    name = '',
    rare = 0,
  ): Promise<void> {
    await super.open(subject, amount, desc, isOwn, name, rare);
    // Must be set before anything is shown, because `canUse` and the item's watch depend on it.
    this.isOwn = isOwn;
    if (typeof subject === 'string') {
      // A picture without a description repeats its name there.
      this.show({ icon: subject, name, desc: desc || name, rare, amount: null });
    } else if (typeof subject === 'number') {
      this.showResource(subject, amount, desc);
    } else if (subject) {
      this.showItem(subject, amount, desc);
    }
  }

  /**
   * A positive amount is shown as given, say 50 for a reward; 0 stands for the player's own total.
   */
  private showResource(kind: ResType, amount: number, desc: string): void {
    this.show({
      icon: ResourceMgr.resType2Icon(kind),
      name: ResourceMgr.resType2Name(kind),
      desc: desc || ResourceMgr.resType2Desc(kind),
      rare: ResourceMgr.resType2Rare(kind),
      amount: amount > 0 ? amount : ResourceMgr.inst.getResource(kind),
    });
    const prop = ResourceMgr.resType2PropName(kind);
    // A given amount is fixed, so only the player's own total is watched.
    if (prop && amount <= 0) ResourceMgr.inst.watchProp(prop, this.showAmount, this);
  }

  private showItem(item: Item, amount: number, desc: string): void {
    // Set before `show`, which reads it for the button's visibility and, by way of `canUse`, for
    // its state.
    this.item = item;
    this.show({
      icon: item.url,
      name: item.name,
      desc: desc || item.desc,
      rare: item.rare,
      amount: amount > 0 ? amount : item.amount,
    });
    // It stays open while the player uses one after another.
    if (this.isOwn) item.watchProp('amount', this.showAmount, this);
  }

  private show({ icon, name, desc, rare, amount }: Look): void {
    this.m_icon.url = icon;
    this.m_name.text = name;
    const { m_text } = this.m_detail;
    // The text must be in place before its height is read for the detail box.
    m_text.text = desc;
    // Up to the most that the package allows; then it scrolls.
    this.m_detail.height = m_text.height;
    this.showAmount(amount);
    this.ctr_rare.selectedIndex = rare;
    // Visibility depends on the kind of item alone. A usable item that is not the player's own
    // shows the button too, but with `ctr_useable` at 0.
    this.m_btn_seton.visible = this.item?.usable ?? false;
  }

  /**
   * Also runs as the watch's callback, so using the last item switches the button's state along
   * with the number.
   */
  private showAmount(amount: number | null): void {
    this.m_amount.text = amount === null ? '' : `拥有：${thousands(amount)}`;
    this.ctr_useable.selectedIndex = this.canUse ? 1 : 0;
  }

  private get canUse(): boolean {
    return this.isOwn && this.item?.usable === true && this.item.amount > 0;
  }

  private async use(): Promise<void> {
    const { item } = this;
    if (!item) return;
    // Checked again at the press, since the window stays open when the amount has fallen to 0.
    if (!this.canUse) TipToaster.inst.tip('未拥有');
    else if (item.selectable)
      await ScreenManager.inst.open(RewardSelectWnd, item.id, item.rewardTbl, item.selectCnt);
    else {
      // Uses a single item per call. Success needs no tip here, because the watched amount
      // changes; a refusal shows its reason.
      const { succ, reason } = await BagMgr.inst.useItem(item.id, 1);
      if (!succ) TipToaster.inst.tip(reason);
    }
  }
}
