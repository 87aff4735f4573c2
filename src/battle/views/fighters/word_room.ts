// In a crowd the monsters' names would bury the hero and each other, so those that find no room are not drawn.
import type { PointData } from 'pixi.js';
import { Rare } from '../../../hero/role/kinds';

/** A rectangle by its middle, and how far it reaches either way. */
export interface Room extends PointData {
  readonly reachX: number;
  readonly reachY: number;
}

/** A view with words over its head. */
export interface Named {
  /** Of two that want the same room, the higher one gets it. */
  readonly rank: number;
  readonly wordRoom: Room;
  showsWords: boolean;
}

const HERO_REACH = { reachX: 30, reachY: 45 };
/** Words come back only with this much to spare, or they would flicker. */
const SPARE = 8;

function overlap(a: Room, b: Room, spare: number): boolean {
  return (
    Math.abs(a.x - b.x) < a.reachX + b.reachX + spare && Math.abs(a.y - b.y) < a.reachY + b.reachY + spare
  );
}

/** A boss's words are always drawn. Among equals, whoever has room keeps it. */
export function shareWordRoom(views: Iterable<Named>, hero: PointData | null): void {
  const taken: Room[] = hero ? [{ x: hero.x, y: hero.y, ...HERO_REACH }] : [];
  const inTurn = [...views].sort((a, b) => b.rank - a.rank || Number(b.showsWords) - Number(a.showsWords));
  for (const view of inTurn) {
    const room = view.wordRoom;
    const spare = view.showsWords ? 0 : SPARE;
    view.showsWords = view.rank >= Rare.SL || !taken.some(other => overlap(room, other, spare));
    if (view.showsWords) taken.push(room);
  }
}
