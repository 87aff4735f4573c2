// How gems, runes and the camp ask the server. `name` tells in the log which one has failed.
import { type ArgOf, type CallId, type ReplyOf, rpcCall } from '../core/network/rpc';
import { Logger } from '../framework/logger';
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

/** Whether the server has done it; what has changed comes as pushes. */
export async function request<K extends CallId>(name: string, id: K, message?: ArgOf<K>): Promise<boolean> {
  const { errcode } = await rpcCall(id, message);
  if (errcode !== 0) Logger.error(`[${name}] errcode =`, errcode);
  return errcode === 0;
}

/** What the server has given for it; null when it has refused. */
export async function requestRewards<K extends RewardingId>(
  name: string,
  id: K,
  message?: ArgOf<K>,
): Promise<RewardList | null> {
  const { errcode, reply } = await rpcCall(id, message);
  if (!reply) Logger.error(`[${name}] errcode =`, errcode);
  return reply;
}

/** Shows the rewards as well, and ends when the player has put them away. */
export async function claim<K extends RewardingId>(
  name: string,
  id: K,
  message?: ArgOf<K>,
): Promise<boolean> {
  const rewards = await requestRewards(name, id, message);
  if (rewards) await RewardCenter.inst.showGetRewardWnd(rewards);
  return rewards !== null;
}
