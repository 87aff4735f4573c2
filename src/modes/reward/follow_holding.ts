import { ResourceMgr } from '../../core/player/resource_mgr';
import { BagMgr } from '../../equipment/bag/bag_mgr';
import type { ObservableModel } from '../../framework/model';
import type { RewardItem } from './reward_item';

/**
 * Calls back at once, and whenever the player's holding of this resource or bag item changes. Answers the way to stop
 * it.
 */
export function followHolding(item: RewardItem, onChange: () => void, owner: object): () => void {
  onChange.call(owner);
  const prop = item.isResource && ResourceMgr.resType2PropName(Number(item.id));
  if (prop) return follow(ResourceMgr.inst, prop, onChange, owner);
  const bagItem = item.isItem && BagMgr.inst.getItem(item.id);
  if (bagItem) return follow(bagItem, 'amount', onChange, owner);
  return () => {};
}

function follow<M extends ObservableModel>(
  model: M,
  prop: keyof M & string,
  onChange: () => void,
  owner: object,
): () => void {
  model.watchProp(prop, onChange, owner);
  return () => model.unwatchProp(prop, onChange, owner);
}
