/** What the hero's data ask of what is seen and heard; the area puts it here in its `init`. */
export const outside: { playSound: ((name: string) => void) | null } = { playSound: null };
