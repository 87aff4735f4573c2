import { TipToaster } from '../../framework/tips';
import { getMainAttrName } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import type { Equip } from './equip';
import { fitsCareer, legendaryKinds } from './equip_tables';

export interface CollectionProgress {
  readonly got: number;
  readonly total: number;
  readonly ratio: number;
}

/** The kinds of pieces that the player has ever owned. Each legendary one makes the hero a little stronger. */
export class Collection {
  private readonly kinds: Set<number>;

  constructor(confIds: readonly number[] = []) {
    this.kinds = new Set(confIds);
  }

  has(confId: number): boolean {
    return this.kinds.has(confId);
  }

  add(eq: Equip, announce: boolean): void {
    if (this.has(eq.confId)) return;
    this.kinds.add(eq.confId);
    if (!eq.isLegendaryEquip()) return;
    const leader = Leader.inst;
    if (announce) TipToaster.inst.tip(`已收集${eq.name}，${getMainAttrName(leader.career)}+1，体能+1`);
    leader.recalculate();
  }

  /** Over the legendary kinds that this career can use. */
  progress(career: number): CollectionProgress {
    const counted = legendaryKinds().filter(kind => fitsCareer(kind, career));
    const got = counted.filter(({ config }) => this.has(config._id_)).length;
    return { got, total: counted.length, ratio: got && got / counted.length };
  }
}
