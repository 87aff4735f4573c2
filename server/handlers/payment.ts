/*
 * Refuses real orders and carries out test recharges, which give coupons without payment.
 */
import { MessageID } from '../../src/messages/message_id_pb';
import {
  BuyCouponReplySchema,
  SdkRechargeResult_GoodsType as GoodsType,
  SdkRechargeResult_RechargeErr as Result,
} from '../../src/messages/payment_pb';
import { encode, type Handlers } from '../link/protocol';
import { found, refuse } from '../refusal';
import { Res } from '../rules/resources';
import { granted, resource } from '../rules/rewards';

export const payment = {
  // No money changes hands here.
  [MessageID.C2S_SDK_CREATE_ORDER]: () => refuse(),

  [MessageID.C2S_TEST_RECHARGE](player, { GoodsId }) {
    // An unknown GoodsId ends here, before the paid total has changed.
    const { amount, price } = found(player.tables.recharge.get(GoodsId));
    player.account.paid += price;
    const Reward = granted(player, [resource(Res.coupons, amount)]);
    // The coupon reply travels as encoded bytes inside Data, and Type names the kind of goods it
    // belongs to.
    return {
      Errcode: Result.Success,
      TotalRecharge: BigInt(player.account.paid),
      Type: GoodsType.Coupon,
      Data: encode(BuyCouponReplySchema, { Reward }),
    };
  },
} satisfies Partial<Handlers>;
