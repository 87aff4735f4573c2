// How a piece stands against what is worn, and where it would go.
import type { Equip } from './equip';
import type { EquipWear } from './equip_wear';
import { EquipPos } from './positions';

export enum EquipHint {
  /** Better than what is worn. */
  Leading = 1,
  Trailing = 2,
  /** About as good. */
  Deuce = 3,
}

export interface Comparison {
  readonly pos: EquipPos;
  readonly hint: EquipHint;
}

type Wear = Pick<EquipWear, 'getEquipByPos'>;

const { MainHand, OffHand, LeftRing, RightRing } = EquipPos;
const NOTHING_WORN: Wear = { getEquipByPos: () => undefined };
/** A weapon takes the main hand from another one only when it is this much better. */
const MAIN_HAND_MARGIN = 1.25;

/** Pieces of one rarity are even within 5 %, or 10 points. `extra` counts for the other one. */
export function compareEquipScore(eq: Equip, other: Equip | undefined, extra = 0): EquipHint {
  if (!other) return EquipHint.Leading;
  const [own, theirs] = [eq.score, other.score + extra];
  const tolerance = eq.rare === other.rare ? Math.max(10, 0.05 * Math.min(own, theirs)) : 0;
  if (Math.abs(own - theirs) <= tolerance) return EquipHint.Deuce;
  return own > theirs ? EquipHint.Leading : EquipHint.Trailing;
}

/** Where another copy of this legendary piece is worn. */
function findSameIdLegendaryPosition(eq: Equip, wear = NOTHING_WORN): EquipPos {
  if (!eq.isLegendaryEquip()) return EquipPos.None;
  const isCopy = (worn?: Equip) => worn?.isLegendaryEquip() && worn.confId === eq.confId && worn.id !== eq.id;
  return eq.allPos.find(pos => isCopy(wear.getEquipByPos(pos))) ?? EquipPos.None;
}

/** One entry for each position at which there is something to say; none for a piece of other careers. */
export function compareWithWorn(eq: Equip, wear = NOTHING_WORN): Comparison[] {
  if (!eq.isCareerFit()) return [];
  const copyAt = findSameIdLegendaryPosition(eq, wear);
  if (copyAt) return [{ pos: copyAt, hint: compareEquipScore(eq, wear.getEquipByPos(copyAt)) }];
  const comparisons: Comparison[] = [];
  for (const pos of eq.allPos) {
    const hint = hintAt(eq, pos, wear);
    if (hint) comparisons.push({ pos, hint });
    if (eq.isDoubleHand && hint === EquipHint.Leading) break;
  }
  return comparisons;
}

function hintAt(eq: Equip, pos: EquipPos, wear: Wear): EquipHint | null {
  const worn = wear.getEquipByPos(pos);
  if (eq.isDoubleHand && (pos === MainHand || pos === OffHand)) {
    // It takes the place of what both hands hold.
    const otherHand = wear.getEquipByPos(pos === MainHand ? OffHand : MainHand);
    return compareEquipScore(eq, worn, otherHand?.score);
  }
  if (worn) return worn === eq || eq.isDoubleHand ? null : compareEquipScore(eq, worn);
  return holdsTwoHander(wear) && eq.allPos.includes(OffHand) ? EquipHint.Deuce : EquipHint.Leading;
}

function holdsTwoHander(wear: Wear): boolean {
  return wear.getEquipByPos(MainHand)?.isDoubleHand ?? false;
}

/** By how much the piece is better than what it takes the place of. */
export function leadAt(eq: Equip, pos: EquipPos, wear = NOTHING_WORN): number {
  const worn = wear.getEquipByPos(pos);
  // What the off hand holds is no match for the weapon that it would cost, whatever the scores are.
  if (!worn && pos === OffHand && holdsTwoHander(wear)) return 0;
  const otherHand = worn && eq.isDoubleHand ? wear.getEquipByPos(OffHand) : undefined;
  return eq.score - (worn?.score ?? 0) - (otherHand?.score ?? 0);
}

export function autoPosOf(eq: Equip, wear = NOTHING_WORN): EquipPos {
  const isFree = (pos: EquipPos) => !wear.getEquipByPos(pos) && !(pos === OffHand && holdsTwoHander(wear));
  return (
    findSameIdLegendaryPosition(eq, wear) ||
    handFor(eq, wear) ||
    fingerFor(eq, wear) ||
    eq.allPos.find(isFree) ||
    eq.comparisons.find(({ hint }) => hint === EquipHint.Leading)?.pos ||
    (eq.allPos[0] ?? EquipPos.None)
  );
}

/** For a weapon that either hand can hold. */
function handFor(eq: Equip, wear: Wear): EquipPos {
  if (eq.isDoubleHand || !fitsBoth(eq, MainHand, OffHand)) return EquipPos.None;
  const [main, off] = [wear.getEquipByPos(MainHand), wear.getEquipByPos(OffHand)];
  if (!main) return MainHand;
  if (!off && !main.isDoubleHand) return OffHand;
  if (eq.score > MAIN_HAND_MARGIN * main.score) return MainHand;
  return off && eq.score > off.score ? OffHand : EquipPos.None;
}

/** A ring takes a free finger, else that of the weaker ring. */
function fingerFor(eq: Equip, wear: Wear): EquipPos {
  if (!fitsBoth(eq, LeftRing, RightRing)) return EquipPos.None;
  const [left, right] = [wear.getEquipByPos(LeftRing), wear.getEquipByPos(RightRing)];
  if (!left) return LeftRing;
  if (!right) return RightRing;
  if (left.score <= right.score && eq.score > left.score) return LeftRing;
  return eq.score > right.score ? RightRing : EquipPos.None;
}

function fitsBoth({ allPos }: Equip, one: EquipPos, other: EquipPos): boolean {
  return allPos.includes(one) && allPos.includes(other);
}
