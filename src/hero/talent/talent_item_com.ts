/*
 * Draws one talent node and turns presses on its buttons into changes of points. A bound
 * TalentItem drives the texts through its observed pts, while presses end in a request by the
 * current loadout. The cell never writes points itself: the loadout does once the server agrees,
 * and the texts follow.
 */
import { tipsAmountNotEnough } from '../../core/misc/shortage';
import { formatStr } from '../../core/misc/values';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { ModelBinding, observes } from '../../framework/binding';
import { ObjectPool } from '../../framework/pool';
import { TipToaster } from '../../framework/tips';
import { factory } from '../../kit/packages/factory';
import { UI_talent_item } from '../../screen_bindings/talent';
import { onEveryPress, onPress } from '../../screens/press';
import { TalentItem } from './talent_item';
import { TalentMgr } from './talent_mgr';

/** A node of the current loadout, with the buttons that move its points. */
export class TalentItemCom extends UI_talent_item {
  private item: TalentItem | null = null;

  override onConstruct(): void {
    super.onConstruct();
    onEveryPress(this.m_btn_add, () => this.add(1));
    onPress(this.m_btn_max, () => this.add(Number.POSITIVE_INFINITY));
    // Without a node, or at 0 points, this gives false and sends nothing.
    onEveryPress(this.m_btn_dec, async () => !!this.item?.pts && change(this.item, -1));
  }

  bind(item: TalentItem | null): void {
    // Cells are reused, so the former node is let go first. The new one is stored before it is
    // bound because showPoints reads it.
    ModelBinding.unbindAll(this);
    this.item = item;
    this.title = item?.title ?? '';
    this.icon = item?.icon ?? '';
    ModelBinding.bind(this, item);
  }

  resetOnReturnToPool(): boolean {
    this.bind(null);
    return true;
  }

  @observes(() => TalentItem, 'pts')
  protected showPoints(pts: number): void {
    if (!this.item) return;
    const { max, room, totalDesc } = this.item;
    this.m_total.text = totalDesc;
    this.m_pro.text = max > 0 ? formatStr('{0}/{1}', pts, max) : String(pts);
    // Page 0 means nothing spent, 1 partly filled, 2 full. A node without a cap has infinite room
    // and never gets to 2.
    if (pts === 0) this.ctr_max.selectedIndex = 0;
    else this.ctr_max.selectedIndex = room > 0 ? 1 : 2;
  }

  /** Adds as many of the wanted points as the player has and the node takes. */
  private async add(wanted: number): Promise<boolean> {
    const { item } = this;
    if (!item) return false;
    const owned = ResourceMgr.inst.getResource(ResType.T_TALENT);
    // With 10 points owned and a node at 0 of 3, the max button asks for min(∞, 10, 3) = 3.
    if (item.room > 0 && owned >= 1) return change(item, Math.min(wanted, owned, item.room));
    if (item.room <= 0) TipToaster.inst.tip('已达最大点数');
    else tipsAmountNotEnough(ResType.T_TALENT);
    return false;
  }
}

async function change({ idx }: TalentItem, points: number): Promise<boolean> {
  // Having no current loadout counts as a failure too.
  const done = (await TalentMgr.inst.curWear?.modPts(idx, points)) ?? false;
  if (!done) TipToaster.inst.tip('操作失败');
  return done;
}

export const talentItemComPool = new ObjectPool(7, () => factory.create(TalentItemCom.URL, TalentItemCom));
