/*
 * Three difficulties: level rises by 5 and res by 15 each time.
 */
import type { Source } from '../../tools/tables/sources';

export const adventure_dungeon_diffculty: Source<'adventure_dungeon_diffculty'> = {
  1: { level: 40, res: 20 },
  2: { level: 45, res: 35 },
  3: { level: 50, res: 50 },
};
