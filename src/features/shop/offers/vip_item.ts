/*
 * Turns a record of the server into a privilege with price, buff type and readable name.
 */
import { Data } from '../../../core/config/data';
import { formatStr } from '../../../core/misc/values';
import { BuffType } from '../../../messages/buff_pb';
import type { VipGoodsItem } from '../../../messages/shop_pb';

const names: Readonly<Record<number, string | undefined>> = {
  [BuffType.Vip]: '月卡({0}天)',
  [BuffType.SVip]: '荣耀之证({0}天)',
  [BuffType.Exp]: '霜岚徽章(永久)',
};

/** A privilege for coupons. */
export class VipItem {
  readonly id: number;
  /** The price. */
  readonly coupon: number;
  readonly buffType: BuffType;
  readonly name: string;

  constructor({ GoodsId, Coupon, Bt }: VipGoodsItem) {
    this.id = GoodsId;
    this.coupon = Coupon;
    this.buffType = Bt;
    // A configured value of 30 gives 月卡(30天). A missing row counts as 0, and a type without a text
    // gives an empty name.
    this.name = formatStr(names[Bt] ?? '', Data.vip_config.get(GoodsId)?.value ?? 0);
  }
}
