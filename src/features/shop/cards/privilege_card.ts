// What the three cards of the carousel have in common.
import { formatStr } from '../../../core/misc/values';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { duration, thousands } from '../../../framework/text';
import type { Component } from '../../../kit/objects/component';
import { TargetGoods_GoodsType as GoodsType } from '../../../messages/shop_pb';
import type { UI_vip_item } from '../../../screen_bindings/shop';
import { buyForCoupons } from '../buy_for_coupons';
import type { VipItem } from '../offers/vip_item';

/** Starts as not bought; the carousel binds it to its buff as soon as the player has one. */
export interface PrivilegeCard extends Component {
  init(offer: VipItem): void;
}

export function showPrice(card: Pick<UI_vip_item, 'm_res_icon' | 'm_price'>, offer: VipItem): void {
  card.m_res_icon.url = ResourceMgr.resType2Icon(ResType.T_COUPON);
  card.m_price.text = thousands(offer.coupon);
}

export function buyPrivilege(offer: VipItem): Promise<boolean> {
  return buyForCoupons(formatStr('确定兑换 #cy{0}#n 吗？', offer.name), offer, GoodsType.Vip);
}

export function timeLeft(seconds: number): string {
  return seconds > 0 ? duration(seconds, 'dhm') : '';
}
