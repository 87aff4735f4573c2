// The numbers by which rows of the skill and status tables, and the views, name things.

/** Whom a skill hits besides its target. */
export enum SkRangeType {
  RT_POINT = 0,
  /** Everybody in a circle around each hit. */
  RT_CIRCLE = 1,
  /** Everybody along a line. */
  RT_ARROW = 2,
}

export enum FlyObjType {
  /** Homes on its target and hits on arrival. */
  FO_P2P = 1,
  /** Flies straight over the cast range and hits what it passes. */
  FO_DYNAMIC = 2,
  /** Falls onto a point and hits a circle there. */
  FO_ENTER = 3,
  /** Flies straight and hits a circle around itself at a fixed period. */
  FO_INTERVAL = 4,
  /** Like `FO_DYNAMIC`; then it waits, and hits again on its way back to the caster. */
  FO_DYNAMIC_RETURN = 5,
}

export enum LineObjType {
  /** Joins two fighters. */
  LO_P2P = 1,
  /** Has a fixed reach and hits all along it, again and again. */
  LO_RAY = 2,
}

export enum RangeIndicatorType {
  ARROW = 0,
  CYCLE = 1,
}

/** What giving a status does to a fighter that has it already. `Ignore` refreshes it, as `Overwrite` does. */
export enum RepeatType {
  Ignore = 0,
  Overwrite = 1,
  Stack = 2,
}

/** In place of the name of an effect. */
export const NO_EFFECT = 'none';

/** The status under which a fighter neither casts nor moves. */
export const DIZZY = 'dizzy';
