// The pictures of places: "map/N" is the ground of a battle, "vista/N" the same place seen from its road, and
// "banner/…" heads a page. "trail/…" are the rows of the world map, "camp/…" the camp's ground and its buildings.
import { join } from 'node:path';
import { type Generator, resources, writeOut } from '../../generators/generator';
import { beasts } from '../figures/beasts';
import { motions } from '../figures/poses';
import { buildings, drawBuilding, drawCamp, drawYard } from './camp';
import { drawGround } from './ground';
import {
  abyss,
  dungeon,
  dusk,
  forest,
  glacier,
  graveyard,
  meadow,
  type Place,
  vault,
  volcano,
} from './places';
import { campfire, chest, hoard, type Prop, stall, target, tent } from './props';
import type { Standing } from './scenery';
import { drawTrail } from './trail';
import { corridor, drawBanner, drawVista, seen } from './vista';

/** By the numbers that the tables use. */
const maps: Record<number, Place> = {
  1: meadow,
  2: forest,
  3: graveyard,
  4: volcano,
  5: vault,
  6: dungeon,
  7: glacier,
  99: abyss,
};

/**
 * Each must be a key of `maps`, because `run` looks up the place without a test.
 */
const stageMaps = [1, 2, 3, 4];

/**
 * Adapts a figure to a prop: the figure wants a pose as its second argument where a prop gets the
 * random source, so the first idle pose is filled in.
 */
const dummy: Prop = brush => beasts.dummy(brush, motions.idle.poses[0]);

const banners: Record<string, [Place, Standing[]]> = {
  world: [meadow, corridor(meadow)],
  camp: [
    dusk,
    [
      seen(dusk.landmark, 0, 0.04, 1.6),
      seen(tent('#d8c49a'), -130, 0.22, 1.5),
      seen(tent('#b5624a'), 150, 0.19, 1.5),
      seen(tent('#6f88b0'), 310, 0.13, 1.4),
      seen(campfire, 0, 0.26, 1.4),
      seen(dusk.lamp, -250, 0.26, 1.3),
      seen(chest, 225, 0.28),
    ],
  ],
  trainer: [
    meadow,
    [
      seen(meadow.landmark, 0, 0.08, 1.9),
      seen(dummy, -120, 0.27, 1.5),
      seen(dummy, -230, 0.2, 1.5),
      seen(target, 130, 0.26, 1.5),
      seen(target, 240, 0.19, 1.5),
      seen(meadow.lamp, -300, 0.27, 1.3),
      seen(meadow.lamp, 300, 0.27, 1.3),
    ],
  ],
  shop: [
    dusk,
    [
      seen(dusk.landmark, 0, 0.06, 1.8),
      seen(stall('#c8453a', '#6fe0a0'), -140, 0.25, 1.4),
      seen(stall('#3f74c0', '#e87ad0'), 140, 0.25, 1.4),
      seen(stall('#3f9a6a', '#7fcfff'), 350, 0.16, 1.3),
      seen(stall('#c8923a', '#ff8a6a'), -350, 0.16, 1.3),
      seen(hoard, 235, 0.32, 0.9),
      seen(chest, -235, 0.32),
    ],
  ],
};

/**
 * The keys of the pictures in `run` begin with the folders listed in `outputs`; a new kind of
 * picture needs its folder there too.
 */
export const places: Generator = {
  name: 'places',
  inputs: ['tools/art', 'package-lock.json'],
  outputs: ['map', 'vista', 'banner', 'trail', 'camp'].map(folder => `generated/res/${folder}`),
  async run() {
    // Calling a draw function starts its picture, so the map collects promises. They are awaited
    // and written one by one in the order of insertion; if one fails, `run` fails, with the
    // earlier files already on disk.
    const pictures = new Map<string, Promise<Uint8Array>>();
    for (const [number, place] of Object.entries(maps)) {
      pictures.set(`map/${number}`, drawGround(place, Number(number)));
      pictures.set(`vista/${number}`, drawVista(place, Number(number)));
    }
    for (const [name, [place, props]] of Object.entries(banners)) {
      // The name's length serves as the picture's number: 5 for `world`, 4 for `camp` and `shop`,
      // so renaming a banner can change that number.
      pictures.set(`banner/${name}`, drawBanner(place, props, name.length));
    }
    for (const number of stageMaps) {
      pictures.set(`trail/${number}_left`, drawTrail(maps[number], -1, number));
      // Adding 10 gives the right side the numbers 11 to 14, apart from 1 to 4 on the left.
      pictures.set(`trail/${number}_right`, drawTrail(maps[number], 1, 10 + number));
    }
    pictures.set('camp/ground', drawCamp());
    pictures.set('camp/yard', drawYard());
    // These share their folder with `ground` and `yard`; a building of either name would replace
    // that picture in the map.
    for (const [name, prop] of Object.entries(buildings)) pictures.set(`camp/${name}`, drawBuilding(prop));
    for (const [path, bytes] of pictures) writeOut(join(resources, `${path}.webp`), await bytes);
  },
};
