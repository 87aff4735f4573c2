import type { Source } from '../../tools/tables/sources';

/**
 * The picture reaches 300 units beyond the ground on every side. A ground is higher than 800, or the camera would not
 * follow the hero up and down.
 */
const map = (width: number, height: number, res: string): Source<'map_config'>[string] => ({
  size: [width, height],
  out_size: [width + 600, height + 600],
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
