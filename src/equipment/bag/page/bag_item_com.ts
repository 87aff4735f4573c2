/*
 * Shows an item or a currency in a pooled list cell and keeps its amount current. Binding goes
 * through `show`, which drops the watch on the previous subject before the new one is watched.
 * Returning to the pool or being cleaned up unbinds the cell in the same way.
 */
import type { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { ObjectPool } from '../../../framework/pool';
import { bigNumber } from '../../../framework/text';
import { build } from '../../../kit/packages/binding';
import { UI_bag_item } from '../../../screen_bindings/common';
import { LEGENDARY } from '../../equip/rarities';
import type { Item } from '../item';

export const bagItemComPool = new ObjectPool(5, () => BagItemCom.create());

/** An item or a currency in the bag, with how much of it the player has. */
export class BagItemCom extends UI_bag_item {
  static override create(): BagItemCom {
    return build(BagItemCom.URL, BagItemCom);
  }

  clickCb: ((shown: Item | ResType) => void) | null = null;
  private subject: Item | ResType | null = null;

  override onConstruct(): void {
    super.onConstruct();
    // Registered once per cell; it reads the subject and the callback at the click, so a reused
    // cell needs no new handler.
    this.on('click', () => this.subject && this.clickCb?.(this.subject));
  }

  bindItem(item: Item): void {
    // `show` must come before the watch, because it removes this cell's watches from the old
    // subject, which may be the same item. Rarities above `LEGENDARY` share its frame.
    this.show(item, item.url, Math.min(item.rare, LEGENDARY));
    item.watchPropImmediate('amount', this.showAmount, this);
  }

  bindRes(kind: ResType): void {
    this.show(kind, ResourceMgr.resType2Icon(kind), ResourceMgr.resType2Rare(kind));
    const prop = ResourceMgr.resType2PropName(kind);
    if (prop) ResourceMgr.inst.watchPropImmediate(prop, this.showAmount, this);
  }

  private show(subject: Item | ResType | null, icon: string, rare: number): void {
    // A numeric subject is a currency, watched on `ResourceMgr`; an item is watched on itself.
    // With null there is nothing to remove, so resetting twice does no harm.
    (typeof this.subject === 'number' ? ResourceMgr.inst : this.subject)?.removeOwner(this);
    this.subject = subject;
    this.m_icon.url = icon;
    this.ctr_rare.selectedIndex = rare;
  }

  private showAmount(amount = 0): void {
    this.m_amount.text = bigNumber(amount, true);
  }

  resetOnReturnToPool(): boolean {
    this.show(null, '', 0);
    this.clickCb = null;
    return true;
  }

  protected override cleanUp(): void {
    this.resetOnReturnToPool();
    super.cleanUp();
  }
}
