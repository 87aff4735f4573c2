import { ResourceMgr } from '../../core/player/resource_mgr';
import { BagMgr } from '../../equipment/bag/bag_mgr';
import type { RewardItem } from './reward_item';

/**
 * Calls back at once, and whenever the player's holding of this resource or bag item changes. Answers the way to stop
 * it.
 */
export function followHolding(item: RewardItem, onChange: () => void, owner: object): () => void {
  const bagItem = item.isItem ? BagMgr.inst.getItem(item.id) : null;
  const model = item.isResource ? ResourceMgr.inst : bagItem;
  const prop = item.isResource ? ResourceMgr.resType2PropName(Number(item.id)) : 'amount';
  model?.watchProp(prop, onChange, owner);
  onChange.call(owner);
  return () => model?.unwatchProp(prop, onChange, owner);
}
