import { requestReply } from '../../core/network/request';
import type { ArgOf, CallId, ReplyOf } from '../../core/network/rpc';
import type { RewardList } from '../../messages/reward_pb';
import { RewardCenter } from './reward_center';

type RewardingId = { [K in CallId]: ReplyOf<K> extends RewardList ? K : never }[CallId];

/** Asks for rewards and shows them; ends when the player has put them away. False when the server refuses. */
export async function claim<K extends RewardingId>(
  name: string,
  id: K,
  message?: ArgOf<K>,
): Promise<boolean> {
  const rewards = await requestReply(name, id, message);
  if (rewards) await RewardCenter.inst.showGetRewardWnd(rewards);
  return rewards !== null;
}
