/*
 * Monster affixes with one skill each, whose id is 60000 plus ten times the key; shared/passives
 * defines those of the first five.
 */
import type { Source } from '../../tools/tables/sources';

export const npc_affix: Source<'npc_affix'> = {
  1: { name: '迅捷', rare: 2, skill: [60010] },
  2: { name: '狂暴', rare: 2, skill: [60020] },
  3: { name: '坚甲', rare: 2, skill: [60030] },
  4: { name: '抗魔', rare: 2, skill: [60040] },
  5: { name: '荆棘', rare: 3, skill: [60050] },
  6: { name: '稳固', rare: 4, skill: [60060] },
  7: { name: '不屈', rare: 3, skill: [60070] },
  8: { name: '闪现', rare: 2, skill: [60080] },
};
