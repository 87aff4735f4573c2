// What the player's record and the currencies ask of other areas. Each area puts its part here in its `init`; what is
// missing is not asked.

import type { EquipMgr } from '../../equipment/equip/equip_mgr';
import type { ShopMgr } from '../../features/shop/shop_mgr';
import type { Leader } from '../../hero/role/leader';
import type { AdvertMgr } from '../../platforms/advert/advert_mgr';

export interface Outside {
  equipMgr?: Pick<EquipMgr, 'initEquipOpCnt'>;
  /** Shows minors their notice and ends when they have read it. */
  alertNotAdult?(isAdult: boolean): Promise<void>;
  /** A new hero comes with each login. */
  leader?(): Leader;
  /** Lets won experience rise over the hero in battle. */
  showExpGain?(gain: number): void;
  shopMgr?: Pick<ShopMgr, 'isFirstCouponPay'>;
  advertMgr?: AdvertMgr;
}

export const outside: Outside = {};
