import type { Cost } from '../../core/misc/dialogs';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { BagMgr } from '../../equipment/bag/bag_mgr';

export interface Holding {
  readonly icon: string;
  readonly amount: number;
}

/** What the player owns of the thing that something costs; null for an item that does not exist. */
export function holdingOf(cost: Cost): Holding | null {
  if (typeof cost === 'number') {
    return { icon: ResourceMgr.resType2Icon(cost), amount: ResourceMgr.inst.getResource(cost) };
  }
  const item = BagMgr.inst.getItem(cost);
  return item ? { icon: item.url, amount: item.amount } : null;
}
