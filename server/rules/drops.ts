// The pieces that fall on the road. Chance alone would leave places empty and weapons old for a dozen stages.
import type { Player } from '../player';
import type { Piece } from '../store/records';
import { happens, pickWeighted } from './chance';
import { dropPiece, MAIN_HAND, OFF_HAND, positions, type Wish } from './pieces';

/** How often pieces of rarity 1 to 5 drop, in ordinary waves and in the last one. */
const ordinaryRarities = [55, 30, 12, 3, 0];
const lastRarities = [0, 55, 33, 10, 2];
const firstStageOf: Readonly<Record<number, number>> = { 4: 8, 5: 20 };

/** An ordinary wave drops a piece half of the time. */
export function dropsOfWave(player: Player, stage: number): Piece[] {
  if (!happens(player.random, 0.5)) return [];
  return [dropPiece(player, stage, drawRarity(player, stage, ordinaryRarities))];
}

/** The last one drops two: a weapon like the hero's if that has grown old, else any piece; and one for his poorest place. */
export function dropsOfLastWave(player: Player, stage: number): Piece[] {
  const weapon = wornAt(player, MAIN_HAND);
  const wishes: Wish[] = [
    isOld(weapon, stage) ? { pos: MAIN_HAND, type: typeOf(player, weapon) } : {},
    { pos: poorestPlace(player, stage) },
  ];
  return wishes.map(wish => {
    // Rarity counts for much in a piece's score: a plainer one would not be shown as better for many levels.
    const least = (wish.pos && wornAt(player, wish.pos)?.rare) || 0;
    return dropPiece(player, stage, Math.max(least, drawRarity(player, stage, lastRarities)), wish);
  });
}

function drawRarity(player: Player, stage: number, weights: readonly number[]): number {
  const open = weights.map((weight, i) => (stage >= (firstStageOf[i + 1] ?? 0) ? weight : 0));
  return pickWeighted(player.random, open) + 1;
}

function wornAt({ role }: Player, pos: number): Piece | undefined {
  return role.pieces.find(piece => piece.set === role.wearSet && piece.pos === pos);
}

/** The rarer a piece, the more stages it serves. */
function isOld(piece: Piece | undefined, stage: number): boolean {
  return !piece || piece.level + piece.rare <= stage;
}

/** Beside the main hand: one that is empty, else that of the oldest piece; none when nothing is old. */
function poorestPlace(player: Player, stage: number): number | undefined {
  const levelAt = (pos: number) => wornAt(player, pos)?.level ?? 0;
  return positions
    .filter(pos => pos !== MAIN_HAND && (pos !== OFF_HAND || !holdsTwoHander(player)))
    .filter(pos => isOld(wornAt(player, pos), stage))
    .sort((a, b) => levelAt(a) - levelAt(b))[0];
}

function holdsTwoHander(player: Player): boolean {
  return Boolean(player.tables.equip_type.get(typeOf(player, wornAt(player, MAIN_HAND)) ?? 0)?.twohand);
}

function typeOf({ tables }: Player, piece: Piece | undefined): number | undefined {
  return piece && tables.equip_config.get(piece.config)?.type;
}
