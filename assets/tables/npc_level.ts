import type { Source } from '../../tools/tables/sources';
import { numbered, STAGES } from './shared/rules';

/**
 * Up to this level life and damage grow faster and faster. Above it life grows by the same amount each time, and damage
 * still a little faster: the hero's gems and upgrades count for more and more.
 * After a change, "npm run bench -- playthrough" shows how the road plays.
 */
const CURVE_END = 20;

export const npc_level: Source<'npc_level'> = numbered(STAGES, level => {
  const curved = Math.min(level, CURVE_END);
  const above = level - curved;
  return {
    mhp: Math.round(4 + 12 * curved + curved ** 2) + 55 * above,
    dmg: Math.round(0.9 + 0.1 * curved + 0.21 * curved ** 2 + 8 * above + 0.07 * above ** 2),
    amr: 5 * level,
    edr: 5 * level,
  };
});
