// What the player's record and the currencies ask of other areas. Each area puts its part here in its `init`; what is
// missing is not asked.
import type { ShopMgr } from '../../features/shop/shop_mgr';
import type { EquipOpCnt } from '../../messages/equip_pb';
import type { AdvertMgr } from '../../platforms/advert/advert_mgr';

/** The hero and what belongs to him. */
export interface LeaderPart {
  /** Seconds played. */
  gameTime: number;
  readonly level: number;
  readonly stage?: { readonly maxUnlockStageId: number };
  /** Seconds until the rift is renewed. */
  readonly rift?: { refreshTime: number };
  checkCareerLevelHint(): void;
}

export interface Outside {
  equipMgr?: { initEquipOpCnt(counts: EquipOpCnt): void };
  /** Shows minors their notice and ends when they have read it. */
  alertNotAdult?(isAdult: boolean): Promise<void>;
  /** A new hero comes with each login. */
  leader?(): LeaderPart;
  /** Lets won experience rise over the hero in battle. */
  showExpGain?(gain: number): void;
  shopMgr?: Pick<ShopMgr, 'isFirstCouponPay'>;
  advertMgr?: AdvertMgr;
}

export const outside: Outside = {};
