// The places of the game. Each is painted from above as the ground of its battles, and from the road as its picture.
import type { Stops } from '../brush';
import * as flats from './flats';
import * as props from './props';

/**
 * A place is data whose props are already bound to their colours; the shape of a single tree or
 * rock is settled when it is painted, from its seed. Painters pick from `large`, `middling` and
 * `small` with equal chance for each entry, so naming a prop twice doubles its share, and these
 * three lists need at least one entry.
 */
export interface Place {
  ground: string;
  /** A road from side to side, or a paved floor. */
  way: 'across' | 'hall';
  /** Its battles roam all over the ground, so nothing stands on that. */
  open?: true;
  /**
   * The joints between paving stones and the specks on a bare road are shades of this colour.
   */
  road: string;
  /** The road is laid with stones. */
  paved?: true;
  /** Ponds, or with `glows` lava and cracks of light. */
  waters?: { color: string; glows?: true };
  /** What stands in clusters away from the fight, along its edges, and under its feet. */
  large: readonly props.Prop[];
  middling: readonly props.Prop[];
  /**
   * The trail paints these before its road, which covers those in its course; the vista keeps them
   * beyond the road's border.
   */
  small: readonly props.Prop[];
  /** What lies in the ground of a battle. */
  flat: readonly props.Prop[];
  /** Along the road. */
  lamp: props.Prop;
  /**
   * In the vista it stands in the middle of the road, close to the horizon, at twice the usual
   * size.
   */
  landmark: props.Prop;
  /** From the top to the horizon, whose colour is that of the haze. */
  sky: Stops;
  /**
   * Its glow lies on the horizon of every vista, but the disc is left out where `way` is 'hall'.
   */
  sun: string;
  mountains: string;
}

const red = '#b5402f';
/**
 * The last stop doubles as the haze over the land, so changing it also recolours the mountains and
 * the far ground.
 */
const night = ['#0e0f1f', '#1d2445', '#3a4674', '#7d7aa0'];

/**
 * `dusk` spreads this place, so its waters, flat, lamp, landmark and sun change along with these.
 * Of the five large props two are the same green tree, which therefore comes up two times in five.
 */
export const meadow: Place = {
  ground: '#5d9448',
  way: 'across',
  road: '#bfa070',
  waters: { color: '#58a8c8' },
  large: [
    props.tree('#3f8a44'),
    props.tree('#58a044'),
    props.pine('#2f7550'),
    props.tree('#3f8a44'),
    props.tree('#e49ab0'),
  ],
  middling: [props.bush('#4a9445', '#ffe08a'), props.rock('#9a9aa4'), props.bush('#3f8a44')],
  small: [
    props.tuft('#7cb456'),
    props.tuft('#47793c'),
    props.tuft('#7cb456'),
    props.tuft('#47793c', '#fffbe6'),
  ],
  flat: [
    flats.patch('#7cb456'),
    flats.patch('#47793c'),
    flats.litter('#f2b8c8', '#fbe0e6'),
    flats.pebbles('#a3a89a'),
  ],
  lamp: props.post(red),
  landmark: props.gate(red),
  sky: ['#27407a', '#4f7fc0', '#9cc0dc', '#f6dcae'],
  sun: '#ffe9b0',
  mountains: '#4a6c9c',
};

/**
 * Only the first of the two mushrooms sheds light on the ground. One tuft in four carries
 * blossoms, since a second colour is what adds them.
 */
export const forest: Place = {
  ground: '#2f5a48',
  way: 'across',
  road: '#6f6a54',
  waters: { color: '#2f7f8a' },
  large: [props.pine('#1f5a4c'), props.pine('#276a52'), props.tree('#2a6448')],
  middling: [
    props.bush('#2c6a4c'),
    props.mushrooms('#6fe0e0', true),
    props.rock('#5f7472'),
    props.mushrooms('#d8503c'),
  ],
  small: [
    props.tuft('#43785a'),
    props.tuft('#24483c'),
    props.tuft('#43785a'),
    props.tuft('#24483c', '#9fd8f0'),
  ],
  flat: [
    flats.patch('#43785a'),
    flats.sunspots('#e6ffc8'),
    flats.litter('#8a7a3c', '#4c7a4a', '#96603a'),
    flats.sunspots('#e6ffc8'),
    flats.pebbles('#5f7472'),
  ],
  lamp: props.post('#6a4634'),
  landmark: props.gate('#6a4634', '#9ff0c8'),
  sky: ['#0a1620', '#12303c', '#23585c', '#5f9a88'],
  sun: '#d6f6e0',
  mountains: '#1a4048',
};

/**
 * Graves take two of the five large entries and two of the four middling ones. Being paved, the
 * road gets straight edges and rows of joints in the vista instead of wavering edges and specks.
 */
export const graveyard: Place = {
  ground: '#4e4c60',
  way: 'across',
  road: '#787488',
  paved: true,
  large: [
    props.deadTree('#3f3448'),
    props.grave('#8a88a0'),
    props.pine('#33405a'),
    props.grave('#74728c'),
    props.column('#74728c'),
  ],
  middling: [props.grave('#8a88a0'), props.rock('#6c6a80'), props.brazier('#5fc8ff'), props.grave('#74728c')],
  small: [
    props.tuft('#6a6a68'),
    props.tuft('#3c3a4e'),
    props.tuft('#6a6a68'),
    props.tuft('#3c3a4e', '#d8505c'),
    props.bones,
  ],
  flat: [flats.slab('#6c6a80'), flats.patch('#4c5c60'), flats.crack('#35334a'), flats.pebbles('#74728c')],
  lamp: props.post('#4a4462', '#8fd8ff'),
  landmark: props.gate('#5a5476', '#8fd8ff'),
  sky: night,
  sun: '#e6ecff',
  mountains: '#2b3054',
};

/**
 * The second argument of a rock is its height alone: at 76 it keeps the width it has at 24, and so
 * turns into a spire. `glows` is what makes the vista paint pools of lava.
 */
export const volcano: Place = {
  ground: '#4c3234',
  way: 'across',
  road: '#75524a',
  waters: { color: '#ff6a1f', glows: true },
  large: [
    props.rock('#54383e', 76),
    props.rock('#432e38', 56),
    props.deadTree('#2e2028'),
    props.rock('#5f4040', 40),
  ],
  middling: [props.rock('#654646'), props.crystals('#f0603c'), props.rock('#54383e')],
  small: [props.tuft('#38242a'), props.tuft('#6a443a'), props.tuft('#38242a'), props.bones],
  flat: [
    flats.crack('#2a1a20', '#ff6a1f'),
    flats.patch('#33222a'),
    flats.crack('#2a1a20', '#ff6a1f'),
    flats.pebbles('#654646'),
  ],
  lamp: props.brazier('#ff7a2e'),
  landmark: props.gate('#3c2c34', '#ff8a4a'),
  sky: ['#180c18', '#3f1626', '#8a2c28', '#e07a3c'],
  sun: '#ffc070',
  mountains: '#3a1a26',
};

/**
 * Hoard, chest and coins are props themselves and not makers of props, so they stand here without
 * a call. With a single small entry, every pick from that list is coins.
 */
export const vault: Place = {
  ground: '#4a3a30',
  way: 'hall',
  road: '#735c42',
  paved: true,
  large: [props.hoard, props.column('#9a7c54'), props.hoard, props.chest],
  middling: [props.chest, props.crystals('#4fd0a0'), props.hoard],
  small: [props.coins],
  flat: [props.coins, flats.crack('#4a3a30')],
  lamp: props.brazier('#ffb04a'),
  landmark: props.gate('#a8752c'),
  sky: ['#140e10', '#2a1c18', '#5a3c20', '#b98a40'],
  sun: '#ffd87a',
  mountains: '#33221c',
};

/**
 * `abyss` spreads this place and keeps its way, paving, middling and small props, lamp, sun and
 * mountains.
 */
export const dungeon: Place = {
  ground: '#2f2f44',
  way: 'hall',
  road: '#4c4c68',
  paved: true,
  large: [props.column('#6a6a8c'), props.rock('#54546e', 40), props.column('#5c5c7c')],
  middling: [props.rock('#5c5c7c'), props.grave('#6a6a8c')],
  small: [props.tuft('#3c5a54'), props.tuft('#3c5a54'), props.bones],
  flat: [flats.patch('#3c5a54'), flats.crack('#2f2f44'), flats.pebbles('#5c5c7c')],
  lamp: props.brazier('#b07aff'),
  landmark: props.gate('#45405e', '#c49aff'),
  sky: ['#0b0a14', '#181630', '#2e2852', '#5c4a8c'],
  sun: '#c9a8ff',
  mountains: '#1c1a34',
};

export const glacier: Place = {
  ground: '#3f5878',
  way: 'hall',
  open: true,
  road: '#54749a',
  paved: true,
  large: [props.crystals('#7fcfff'), props.pine('#3f6a86', '#d6e8f8'), props.rock('#7f9cc0', 56)],
  middling: [props.crystals('#9fb0ff'), props.rock('#8aa8c8')],
  small: [props.tuft('#8fb4d4')],
  flat: [
    flats.patch('#a9c6e2'),
    flats.crack('#3f5878', '#9fe6ff'),
    flats.ice('#6fa8d0'),
    flats.pebbles('#8aa8c8'),
  ],
  lamp: props.post('#3a4a74', '#9fe6ff'),
  landmark: props.gate('#4a64a0', '#9fe6ff'),
  sky: ['#0c1230', '#183a66', '#2f7c96', '#a6dce6'],
  sun: '#e6faff',
  mountains: '#3f64a0',
};

/**
 * The spread has to come first, for later keys win; placed last it would put the dungeon's colours
 * back.
 */
export const abyss: Place = {
  ...dungeon,
  ground: '#372844',
  road: '#54406a',
  large: [props.crystals('#c070f0'), props.rock('#4c3860', 70)],
  flat: [flats.crack('#241830', '#e070f0'), flats.pebbles('#644c7c')],
  landmark: props.gate('#54306e', '#ff8ad0'),
  sky: ['#100818', '#2a1238', '#54205c', '#a04a8c'],
};

/** The meadow after sunset, where the travellers rest. */
export const dusk: Place = {
  ...meadow,
  ground: '#39564a',
  road: '#7d6c5c',
  large: [props.pine('#24504c'), props.tree('#2c5c4c')],
  middling: [props.bush('#2f5f4c'), props.rock('#66687c')],
  small: [props.tuft('#4a6e54'), props.tuft('#2c463e')],
  sky: ['#141836', '#2c3264', '#6a4c80', '#e09a70'],
  mountains: '#34365e',
};
