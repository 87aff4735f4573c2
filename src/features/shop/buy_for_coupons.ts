/*
 * Buys goods for coupons in a fixed order: the player's consent, the check of the coupons, then
 * the purchase through ShopMgr. A step that fails ends it with false.
 */
import { confirmRes } from '../../core/misc/dialogs';
import { ResType } from '../../core/player/res_type';
import { TipToaster } from '../../framework/tips';
import type { TargetGoods_GoodsType as GoodsType } from '../../messages/shop_pb';
import { needResource } from '../../modes/admission';
import { ShopMgr } from './shop_mgr';

interface CouponOffer {
  readonly id: number;
  readonly coupon: number;
}

/** Asks the player, and buys diamonds or a privilege. True when he has got it. */
export async function buyForCoupons(
  question: string,
  { id, coupon }: CouponOffer,
  type: GoodsType,
): Promise<boolean> {
  if (!(await confirmRes(question, ResType.T_COUPON, coupon))) return false;
  if (!needResource(ResType.T_COUPON, coupon)) return false;
  const bought = await ShopMgr.inst.buyGoods(id, type);
  // Shown only when the purchase itself fails; a player who declines does not see it.
  if (!bought) TipToaster.inst.tip('兑换失败');
  return bought;
}
