import { ResType } from '../../src/core/player/res_type';

/** Those that the rules of the server name. */
export const Res = {
  gold: ResType.T_GOLD,
  jade: ResType.T_JADE,
  exp: ResType.T_EXP,
  stamina: ResType.T_JL,
  specialization: ResType.T_SP,
  gemEnergy: ResType.T_GEM_ENG,
  passPoints: ResType.T_BP_AP,
  gemEssence: ResType.T_GEM_ELITE,
  mopTicket: ResType.T_MOP_TICKET,
  riftTicket: ResType.T_RIFT_TICKET,
  coupons: ResType.T_COUPON,
} as const;

/** Those that all roles of an account share. */
export const sharedResources: readonly number[] = [Res.jade, Res.coupons];

/** All others: each role has its own. */
export const roleResources: readonly number[] = Object.values(ResType).filter(
  kind => kind !== ResType.T_NONE && !sharedResources.includes(kind),
);
