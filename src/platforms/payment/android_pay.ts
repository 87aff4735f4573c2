/*
 * Takes a pack of coupons through local checks, an order from the server and the host's payment
 * screen, in that order. `signedFields` links the last two: its entry for the chosen method
 * decodes the bytes of the reply into the fields that the payment app wants. Foreseen failures
 * come back as a refusal with a text, while thrown errors pass on to `PayMgr`, which catches them
 * and also keeps payments from overlapping.
 */
import { fromBinary } from '@bufbuild/protobuf';
import { GlobalConfig } from '../../core/config/global_config';
import { FatigueMgr } from '../../core/login/fatigue_mgr';
import { rpcCall } from '../../core/network/rpc';
import type { CouponItem } from '../../features/shop/offers/coupon_item';
import { ShopMgr } from '../../features/shop/shop_mgr';
import { Logger } from '../../framework/logger';
import { MessageID } from '../../messages/message_id_pb';
import {
  AlipayCreateOrderDataSchema,
  type SdkCreateOrderReply,
  SdkPayType,
  WechatCreateOrderDataSchema,
} from '../../messages/payment_pb';
import { MaskUtils } from '../../screens/common/mask_utils';
import { type BasePay, PAID, type PayResult, refusal } from './base_pay';

/** Older packages cannot hand an order to the payment apps. */
const FIRST_PAYING_VERSION = 4;

/** What each payment app needs of the signed order. Never to be logged. */
const signedFields: Readonly<Record<number, ((data: Uint8Array) => object) | undefined>> = {
  [SdkPayType.Wechat](data) {
    const { MchId, PrepayId, NonceStr, Timestamp, Sign } = fromBinary(WechatCreateOrderDataSchema, data);
    return {
      partnerid: MchId,
      prepayid: PrepayId,
      package: 'Sign=WXPay',
      noncestr: NonceStr,
      timestamp: Timestamp,
      sign: Sign,
    };
  },
  [SdkPayType.Alipay]: data => ({ orderString: fromBinary(AlipayCreateOrderDataSchema, data).OrderString }),
};

/** The server makes an order, and the app has the player pay it. The coupons come later, with a push. */
export class AndroidPay implements BasePay {
  canPay(): boolean {
    return GlobalConfig.inst.apkVersionCode >= FIRST_PAYING_VERSION;
  }

  async pay(goodsId: number, payType: SdkPayType): Promise<PayResult> {
    if (!GlobalConfig.inst.isSDKPay) return refusal('未开启支付功能');
    const pack = ShopMgr.inst.couponItems.find(({ confId }) => confId === goodsId);
    if (!pack) return refusal('商品不存在');
    // A pay type of 0 becomes WeChat. The same `method` picks the decoder and goes to the server,
    // so that the bytes in the reply fit the decoder.
    const method = payType || SdkPayType.Wechat;
    const readSigned = signedFields[method];
    if (!readSigned) return refusal('不支持的支付方式');

    // The checks above come first so that a payment which cannot go on leaves no order on the
    // server.
    const { errcode, reply } = await rpcCall(MessageID.C2S_SDK_CREATE_ORDER, {
      GoodsId: goodsId,
      PayType: method,
    });
    if (!reply) {
      // This tells the player the cause, such as a spending limit; the refusal below is only
      // general.
      await FatigueMgr.inst.alertTipsByErrCode(errcode);
      return refusal('生成支付订单失败');
    }
    // Log the id alone, since `reply.Data` holds the signature.
    Logger.log('[sdkCreateOrder] order =', reply.CpOrderId);
    return payAtHost(pack, reply, { payType: method, ...readSigned(reply.Data) });
  }
}

async function payAtHost(pack: CouponItem, order: SdkCreateOrderReply, signed: object): Promise<PayResult> {
  const productId = String(pack.confId);
  const fields = {
    productId,
    productName: pack.name,
    orderId: order.CpOrderId,
    channelOrderId: order.ChannelOrderId,
    currency: 'CNY',
    ...signed,
  };
  MaskUtils.showNetMask();
  try {
    // The order id goes twice, because `PkgSDKPlatform` ignores the argument and reads the fields.
    const answer = await platform.pay(productId, pack.price, 1, order.CpOrderId, fields);
    // A null answer or a missing reason gets the general text, but an empty reason stays empty.
    return answer?.success ? PAID : refusal(answer?.reason ?? '支付失败');
  } finally {
    // Runs even when the host rejects; otherwise the mask would stay over the game.
    MaskUtils.hideNetMask();
  }
}
