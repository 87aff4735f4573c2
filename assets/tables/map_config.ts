import { GROUND_FIELD, GROUND_TILE } from '../../src/core/define';
import type { Source } from '../../tools/tables/sources';

/** At least 300 units beyond the ground on both sides, and an odd number of tiles: one of them lies in the middle. */
const beyond = (length: number) => GROUND_TILE * (Math.ceil((length + 600) / GROUND_TILE) | 1);

const map = (width: number, height: number, res: string): Source<'map_config'>[string] => ({
  size: [width, height],
  out_size: [beyond(width), beyond(height)],
  res,
});

/** All of it is in view from top to bottom, between what stands above and below. */
const field = (width: number, res: string) => map(width, GROUND_FIELD, res);

export const map_config: Source<'map_config'> = {
  1: field(2400, 'map/1'),
  2: field(2400, 'map/2'),
  3: field(2400, 'map/3'),
  4: field(2400, 'map/4'),
  // Gold adventure, dungeon adventure
  5: field(1200, 'map/5'),
  6: { ...field(1200, 'map/6'), portals: ['map/3', 'map/6', 'map/99'] },
  // The rift, on whose ground nothing stands. The camera follows up and down only on a map higher than 800.
  7: map(1800, 1800, 'map/7'),
  // The test battle, with room on all sides
  9999: map(900, 900, 'map/7'),
};
