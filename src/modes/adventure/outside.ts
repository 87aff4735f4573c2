import type * as AdventureScreens from './adventure_screens';

/** What an adventure's battle shows on the way; the area puts it here in its `init`. */
export const outside: { screens: typeof AdventureScreens | null } = { screens: null };
