import type * as RewardScreens from './reward_screens';

/** The screens that show rewards, for those who run without pictures; the area puts them here in its `init`. */
export const outside: { screens: typeof RewardScreens | null } = { screens: null };
