import type { Equip } from '../../equipment/equip/equip';

/** What the runes ask of the player; the area puts it here in its `init`. */
export const outside: {
  /** Which of two pieces gets a rune; null when he takes neither. */
  choosePiece: ((first: Equip, second: Equip) => Promise<Equip | null>) | null;
} = { choosePiece: null };
