/*
 * Sends a gift code to the server and tells the player the outcome: the rewards on success,
 * otherwise a tip.
 */
import { rpcCall } from '../../core/network/rpc';
import { TipToaster } from '../../framework/tips';
import { MessageID } from '../../messages/message_id_pb';
import { RewardCenter } from '../../modes/reward/reward_center';

const refusals: Readonly<Record<number, string | undefined>> = {
  1: '兑换码不正确！',
  2: '你已达兑换上限！',
  3: '兑换码已失效！',
  4: '兑换码已过期！',
  5: '奖励配置错误！',
};

/** Shows the rewards of a code, or why there are none. */
export async function exchangeGiftCode(code: string): Promise<boolean> {
  const { reply } = await rpcCall(MessageID.C2S_EXCHANGE_GIFT_CODE, { Code: code });
  // Without a reply this is false, and the tip falls back to the general text, as for an Errcode
  // not in `refusals`.
  const exchanged = reply?.Errcode === 0;
  if (exchanged) void RewardCenter.inst.showGetRewardWnd(reply.Rewards);
  else TipToaster.inst.tip((reply && refusals[reply.Errcode]) ?? '兑换失败');
  return exchanged;
}
