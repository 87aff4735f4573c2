/*
 * Stands in for a real payment on the debug channel of builds that are not releases. No host takes
 * part: one call to the server brings the result, or an error code that the refusal shows.
 */
import { rpcCall } from '../../core/network/rpc';
import { ShopMgr } from '../../features/shop/shop_mgr';
import { MessageID } from '../../messages/message_id_pb';
import { SdkPayType } from '../../messages/payment_pb';
import { type BasePay, PAID, type PayResult, refusal } from './base_pay';

/** For developers: the server gives the coupons without money. */
export class TestPay implements BasePay {
  canPay(): boolean {
    return true;
  }

  async pay(goodsId: number): Promise<PayResult> {
    const order = { GoodsId: goodsId, PayType: SdkPayType.Raw };
    const { errcode, reply } = await rpcCall(MessageID.C2S_TEST_RECHARGE, order);
    if (!reply) return refusal(`测试充值失败${errcode}`);
    // The reply itself carries the result, so it is handled here, before success is reported.
    await ShopMgr.inst.handleRechargeResult(reply);
    return PAID;
  }
}
