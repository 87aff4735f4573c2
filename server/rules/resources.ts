/** Numbers of the resources, as rewards and prices name them. */
export const Res = {
  gold: 1,
  jade: 2,
  exp: 100,
  stamina: 101,
  specialization: 103,
  gemEnergy: 105,
  passPoints: 106,
  gemEssence: 116,
  mopTicket: 117,
  riftTicket: 118,
  coupons: 200,
} as const;

/** Those that all roles of an account share. */
export const sharedResources: readonly number[] = [Res.jade, Res.coupons];

export const roleResources: readonly number[] = [
  1, 100, 101, 102, 103, 104, 105, 106, 107, 108, 109, 110, 111, 112, 113, 114, 115, 116, 117, 118, 300,
];
