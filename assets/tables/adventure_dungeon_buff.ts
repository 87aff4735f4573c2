import type { Source } from '../../tools/tables/sources';

/** Up to five levels of a skill. */
const level = (sk: number) => ({ sk, prop: ['SK_LEVEL', `${sk}`], value: 1, max: 5, type: 1 });
/** One level; the value is the one that the skill's description shows. */
const single = (sk: number, value: number, type: number) => ({
  sk,
  prop: ['SDA', `${sk}`],
  value,
  max: 1,
  type,
});

export const adventure_dungeon_buff: Source<'adventure_dungeon_buff'> = {
  1: level(74010),
  2: level(74020),
  3: level(74030),
  4: single(74040, 8, 2),
  5: single(74050, 10, 2),
  6: single(74060, 5, 3),
};
