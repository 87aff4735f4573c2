/*
 * Level n rewards with table 200 + n of info_reward; the last level has no next one to pay for, so
 * its cost is empty.
 */
import type { Source } from '../../tools/tables/sources';
import { gold, item, numbered } from './shared/rules';

/**
 * info_reward has exploration tables 201 to 205, so a sixth level needs one more there.
 */
const LEVELS = 5;

export const offline_explore_config: Source<'offline_explore_config'> = numbered(LEVELS, level => ({
  cost: level < LEVELS ? [gold(5000 * level), item('CL0011', level)] : [],
  reward: [`${200 + level}`],
}));
