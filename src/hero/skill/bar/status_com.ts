/*
 * Follows one status at a time and redraws its stacks and shade as they change. bindStatus drops
 * the former status before it takes the next, and null empties the icon, which is how it goes back
 * to the pool. The field is set before binding because showTimeLeft reads the full duration from
 * it.
 */
import { Status } from '../../../battle/skills/statuses/status';
import { showDescTipsWnd } from '../../../core/misc/dialogs';
import { ModelBinding, observes } from '../../../framework/binding';
import { ObjectPool } from '../../../framework/pool';
import { factory } from '../../../kit/packages/factory';
import { UI_buff_item } from '../../../screen_bindings/common';

/** The icon of a status, with its stacks; a shade grows over it as its time runs out. */
export class StatusCom extends UI_buff_item {
  private status: Status | null = null;

  override onConstruct(): void {
    super.onConstruct();
    this.on('click', this.explain, this);
  }

  bindStatus(status: Status | null): void {
    ModelBinding.unbindAll(this);
    this.status = status;
    this.m_icon.url = status?.def.url ?? '';
    ModelBinding.bind(this, status);
  }

  resetOnReturnToPool(): boolean {
    this.bindStatus(null);
    this.grayed = false;
    return true;
  }

  @observes(() => Status, 'depth')
  protected showDepth(depth: number): void {
    this.m_depth.text = depth > 1 ? String(depth) : '';
  }

  @observes(() => Status, 'du')
  protected showTimeLeft(left: number): void {
    // A duration of 0 also falls through to that of the definition, which ?? would not allow.
    const whole = this.status?.maxDu || this.status?.def.maxDu || 0;
    // With 3 of 12 left and a height of 40 the shade is 30 high; more time than the whole gives 0.
    this.m_cd.height = whole > 0 ? Math.round(Math.max(0, 1 - left / whole) * this.height) : 0;
  }

  private explain(): void {
    if (this.status) void showDescTipsWnd(this.status.def.getDetail(this.status), this);
  }
}

export const statusComPool = new ObjectPool(50, () => factory.create(StatusCom.URL, StatusCom));
