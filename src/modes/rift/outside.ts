import type * as RiftScreens from './rift_screens';

/** What a rift battle shows on the way; the area puts it here in its `init`. */
export const outside: { screens: typeof RiftScreens | null } = { screens: null };
