// How the hero's numbers come about: levels first, then talents, worn pieces and gems on top.
import { Career } from './career';
import type { PropDict } from './prop_dict';

/** Whatever adds to the hero's properties as a whole. */
export interface Loadout {
  calculate(props: PropDict): void;
}

export interface WornPiece {
  /** Base damage per second and attacks per second, 0 for what is no weapon. */
  readonly DMG: number;
  readonly APS: number;
  /** Damage per second with what its affixes add. */
  getEqDps(): number;
  calculate(props: PropDict, career: Career): void;
}

export interface HeroState {
  level: number;
  careerLevel: number;
  career: Career;
  talents?: Loadout | null;
  /** In the order in which they add their properties. */
  pieces?: readonly WornPiece[];
  mainHand?: WornPiece | null;
  offHand?: WornPiece | null;
  gems?: Loadout | null;
  /** Raises vitality and main attribute, in ten-thousandths. */
  gemEcho?: number;
  /** Different pieces in the collection. */
  collected?: number;
}

/** By career: its main attribute, how far it attacks. */
const careerStats: Readonly<Record<number, { main: string; range: number } | undefined>> = {
  [Career.WARRIOR]: { main: 'STR', range: 50 },
  [Career.HUNTER]: { main: 'DEX', range: 200 },
  [Career.MAGE]: { main: 'INT', range: 150 },
};
const otherCareers = { main: 'INT', range: 150 };
const MOVE_SPEED = 100;

/** None for careers without rules of their own. */
export function getMainAttrKey(career: Career): string | undefined {
  return careerStats[career]?.main;
}

export function getMainAttr(career: Career, props: PropDict): number {
  const key = getMainAttrKey(career);
  return key ? props.getNumber(key) : 0;
}

/** Vitality and the main attribute have this value at a career level, before anything else counts. */
export function attrAtLevel(careerLevel: number): number {
  return 5 + careerLevel;
}

/** Fills properties that hold only what every fighter begins with. */
export function calcProps(props: PropDict, hero: HeroState): void {
  calcBase(props, hero);
  hero.talents?.calculate(props);
  // A weapon reads the main attribute that stands when its turn comes.
  for (const piece of hero.pieces ?? []) piece.calculate(props, hero.career);
  hero.gems?.calculate(props);
  calcGemEcho(props, hero.career, hero.gemEcho ?? 0);
  calcDamagePerSecond(props, hero);
}

function calcBase(props: PropDict, { level, careerLevel, career, collected = 0 }: HeroState): void {
  const { main, range } = careerStats[career] ?? otherCareers;
  props.setValue('VIT', null, attrAtLevel(careerLevel));
  props.setValue(main, null, attrAtLevel(careerLevel));
  props.setValue('AKR', null, range);
  props.setValue('MOV', null, MOVE_SPEED);
  props.setValue('BDM', null, (0.5 * getMainAttr(career, props)) / props.getNumber('APS'));
  props.setValue('RPS', null, 0.5 * level);
  const bonus = Math.max(0, Math.floor(collected));
  props.addValue(main, null, bonus);
  props.addValue('VIT', null, bonus);
  props.addValue('AMR', null, 5 * level);
  props.addValue('EDR', '0', 5 * level);
}

function calcGemEcho(props: PropDict, career: Career, echo: number): void {
  const main = careerStats[career]?.main;
  for (const key of main ? ['VIT', main] : ['VIT']) {
    // In whole numbers: 100 with 9 % more is 109, and not 110 for a binary fraction too many.
    props.setValue(key, null, Math.ceil((props.getNumber(key) * (10_000 + echo)) / 10_000));
  }
}

function calcDamagePerSecond(props: PropDict, { mainHand, offHand }: HeroState): void {
  const bare = props.getNumber('BDM') * Math.max(0, props.getNumber('APS'));
  props.setValue('DPS', null, weaponDps(mainHand) ?? bare);
  props.setValue('ODS', null, weaponDps(offHand) ?? 0);
}

function weaponDps(piece: WornPiece | null | undefined): number | null {
  return piece && piece.DMG > 0 && piece.APS > 0 ? piece.getEqDps() : null;
}

/** Total life. */
export function calcTransProps(props: PropDict): void {
  const life = 10 * props.getNumber('VIT') + props.getNumber('MHP');
  props.setValue('THP', null, life * (1 + props.getNumber('HPI')));
}
