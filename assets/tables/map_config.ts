import { GROUND_TILE } from '../../src/core/define';
import type { Source } from '../../tools/tables/sources';

/** At least 300 units beyond the ground on both sides, and an odd number of tiles: one of them lies in the middle. */
const beyond = (length: number) => GROUND_TILE * (Math.ceil((length + 600) / GROUND_TILE) | 1);

/**
 * A ground is higher than 800, or the camera would not
 * follow the hero up and down.
 */
const map = (width: number, height: number, res: string): Source<'map_config'>[string] => ({
  size: [width, height],
  out_size: [beyond(width), beyond(height)],
  res,
});

export const map_config: Source<'map_config'> = {
  1: map(2400, 840, 'map/1'),
  2: map(800, 2400, 'map/2'),
  3: map(2400, 840, 'map/3'),
  4: map(2400, 840, 'map/4'),
  // Gold adventure, dungeon adventure, rift
  5: map(1200, 900, 'map/5'),
  6: map(1200, 900, 'random'),
  7: map(1800, 1800, 'map/7'),
  // Test battle
  9999: map(900, 900, 'map/1'),
};
