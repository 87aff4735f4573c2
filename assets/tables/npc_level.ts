import type { Source } from '../../tools/tables/sources';
import { numbered, STAGES } from './shared/rules';

/** Up to this level life and damage grow faster and faster, above it by the same amount each time. */
const CURVE_END = 25;

export const npc_level: Source<'npc_level'> = numbered(STAGES, level => {
  const curved = Math.min(level, CURVE_END);
  const above = level - curved;
  return {
    mhp: Math.round(6 + 19 * curved + 0.7 * curved ** 2) + 40 * above,
    dmg: Math.round(0.3 + 1.7 * curved + 0.06 * curved ** 2) + 3 * above,
    amr: 5 * level,
    edr: 5 * level,
  };
});
