// What the requests of gems, runes and the camp have in common.
import { requestReply } from '../core/network/request';
import type { ArgOf, CallId, ReplyOf } from '../core/network/rpc';
import type { RewardList } from '../messages/reward_pb';
import { RewardCenter } from '../modes/reward/reward_center';

type RewardingId = { [K in CallId]: ReplyOf<K> extends RewardList ? K : never }[CallId];

/** How something has ended that can be refused for many reasons; the reason is for the player to read. */
export interface Outcome {
  readonly succ: boolean;
  readonly reason: string;
}

export const SUCCESS: Outcome = { succ: true, reason: '' };

export function refusal(reason: string): Outcome {
  return { succ: false, reason };
}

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
