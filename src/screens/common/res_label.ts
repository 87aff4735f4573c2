/*
 * Follows one amount, of a resource or of a bag item, and writes it into the title, with the
 * maximum behind a slash. Binding first drops whatever was bound, then subscribes; from there
 * amounts arrive in one handler, which writes the text and floats the difference. Starting and
 * clearing a float share a counter that tells a finished animation whether it may still empty the
 * text.
 */
import { playTrans, stopTrans } from '../../core/misc/animations';
import { showDescTipsWnd } from '../../core/misc/dialogs';
import type { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import type { Item } from '../../equipment/bag/item';
import { textColors } from '../../framework/geometry';
import { thousands } from '../../framework/text';
import { UI_res_label } from '../../screen_bindings/common';

/** Shows how much the player owns of one thing, follows it, and lets each change float away. */
export class ResLabel extends UI_res_label {
  private kind: ResType | 0 = 0;
  private item: Item | null = null;
  private amount = 0;
  /** 0: none. */
  private maximum = 0;
  /** Counts the changes that have floated: only the newest one may clean up. */
  private floated = 0;

  override onConstruct(): void {
    super.onConstruct();
    this.on('click', this.explain, this);
  }

  bindRes(kind: ResType, maximum = 0): void {
    this.reset();
    const prop = ResourceMgr.resType2PropName(kind);
    if (!prop) return;
    this.kind = kind;
    this.maximum = maximum;
    this.m_icon.url = ResourceMgr.resType2Icon(kind);
    // Calls the handler at once, so the maximum has to be set before; the reset above has put it
    // to 0.
    ResourceMgr.inst.watchPropImmediate(prop, this.onAmount, this);
  }

  unbindRes(): void {
    ResourceMgr.inst.removeOwner(this);
    this.kind = 0;
    this.clear();
  }

  bindItem(item: Item | null | undefined): void {
    this.reset();
    if (!item) return;
    this.item = item;
    this.m_icon.url = item.url;
    item.watchPropImmediate('amount', this.onAmount, this);
  }

  unbindItem(): void {
    this.item?.unwatchProp('amount', this.onAmount, this);
    this.item = null;
    this.clear();
  }

  /** Shows what the player owns of a kind now, and does not follow it. */
  updateRes(kind: ResType): void {
    this.m_icon.url = ResourceMgr.resType2Icon(kind);
    this.onAmount(ResourceMgr.inst.getResource(kind));
  }

  setMaxCnt(maximum: number): void {
    this.maximum = maximum;
    // Passed without an old amount, so it counts as no change: nothing floats, and a running float
    // is cut off.
    this.onAmount(this.amount);
  }

  reset(): void {
    this.unbindRes();
    this.unbindItem();
  }

  private clear(): void {
    this.amount = 0;
    this.maximum = 0;
    this.m_title.text = '';
    this.stopFloating();
  }

  /** The first amount that is shown comes without an old one. */
  private onAmount(amount: number, old = amount): void {
    this.amount = amount;
    this.m_title.text = thousands(amount) + (this.maximum ? `/${this.maximum}` : '');
    if (amount === old) this.stopFloating();
    else void this.float(amount - old);
  }

  private async float(change: number): Promise<void> {
    this.stopFloating();
    // Read after the counter was raised. If this float has 5 and the next one makes it 6, the end
    // of this one finds 5 against 6 and leaves the newer text alone.
    const mine = this.floated;
    this.m_change.color = change > 0 ? textColors.green : textColors.red;
    this.m_change.text = (change > 0 ? '+' : '') + thousands(change);
    await playTrans(this.tra_change, 'change');
    if (mine === this.floated) this.m_change.text = '';
  }

  private stopFloating(): void {
    this.floated++;
    stopTrans(this.tra_change);
    this.m_change.text = '';
  }

  private explain(): void {
    const shown = this.kind || this.item;
    if (shown) void showDescTipsWnd(shown, this);
  }

  override dispose(): void {
    // The reset writes to the text fields and stops the animation, so it comes before the base
    // class disposes of the label, and not on a second call.
    if (!this.disposed) this.reset();
    super.dispose();
  }
}
