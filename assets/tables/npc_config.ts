import type { Source } from '../../tools/tables/sources';

type Npc = Source<'npc_config'>[string];

const PHYSICAL = 1;

const warrior: Npc = { mhp: 1, dmg: 1, amr: 1, edr: 1, aps: 0.6, mov: 80, akr: 45 };
const tough: Npc = { mhp: 1.4, dmg: 0.9, amr: 1.5, edr: 1, aps: 0.5, mov: 60, akr: 45 };
// With their weapons they reach some 30 units further, and have to be seen whole beside the hero on a screen of 480.
const archer: Npc = { ranged: 2, mhp: 0.75, dmg: 1.1, amr: 0.6, edr: 1, aps: 0.5, mov: 60, akr: 150 };
const mage: Npc = { ranged: 2, mhp: 0.8, dmg: 1.2, amr: 0.5, edr: 1.6, aps: 0.45, mov: 55, akr: 140 };
const boss: Npc = { mhp: 1.3, dmg: 1.1, amr: 1.3, edr: 1.3, aps: 0.7, mov: 75, akr: 60 };

/** Without "hit" in their names, so that a crowd cannot begin them more than ten times a second. */
function soundOf({ ranged }: Npc, elemental: number): string {
  if (!ranged) return 'blow';
  return elemental === PHYSICAL ? 'prick' : 'sear';
}

/** A figure and its three clips; its kind and element are numbers as players see them named. */
const npc = (name: string, char: string, cate: number, elemental: number, ...traits: Npc[]): Npc => ({
  name,
  char,
  res: `${char}_idle`,
  walkRes: `${char}_walk`,
  atkRes: `${char}_atk`,
  atkFrame: 4,
  cate,
  elemental,
  hit_sound: soundOf(traits[0] ?? {}, elemental),
  ...Object.assign({}, ...traits),
});

export const npc_config: Source<'npc_config'> = {
  // Nobody revives in a test battle, so it hardly hurts.
  1000: npc('训练靶', 'goblin_prictice', 4, 1, warrior, { dmg: 0.05, aps: 0.3 }),

  1001: npc('原野甲虫', 'beetle', 6, 1, warrior, { origin_skill: [50120] }),
  1002: npc('绿果冻', 'jelly_green', 10, 1, tough),
  1003: npc('地精矛手', 'goblin_spear', 4, 1, archer),
  1004: npc('地精战士', 'goblin_warrior', 4, 1, warrior, { origin_skill: [50100] }),
  1005: npc('地精法师', 'goblin_mage', 4, 3, mage),
  1006: npc('骷髅战士', 'skeleton_warrior', 1, 1, tough),
  1007: npc('骷髅弓手', 'skeleton_archer', 1, 1, archer),
  1008: npc('骷髅法师', 'skeleton_mage', 1, 2, mage),
  1009: npc('赤色小鬼', 'imp_red', 3, 3, warrior, {
    mhp: 0.8,
    dmg: 0.9,
    amr: 0.6,
    aps: 0.9,
    mov: 110,
    origin_skill: [50110],
  }),
  1010: npc('火焰元素', 'elemental_fire', 8, 3, mage),

  1101: npc('地精头领', 'boogeyman_captain', 4, 1, boss, { origin_skill: [50010] }),
  1102: npc('古树', 'treamon', 8, 1, boss, { origin_skill: [50010, 50070, 50080] }),
  1103: npc('骷髅王', 'skeleton_king', 1, 2, boss, { origin_skill: [50020, 50050, 50090] }),
  1104: npc('九头蛇', 'hydra', 11, 3, boss, { origin_skill: [50030, 50060] }),
  1105: npc('凝视者', 'boss_gazer', 3, 5, boss, { origin_skill: [50020, 50040] }),

  1201: npc('宝库地精', 'treasure', 4, 1, warrior, { mhp: 1.2, dmg: 0.5, aps: 0.4, mov: 60 }),

  2001: npc('猎鹰', 'bird_brown', 2, 1, { dmg: 2, aps: 1, mov: 150, akr: 45, rare: 1 }),
  2002: npc('元素仆从', 'elemental_astral', 8, 6, {
    ranged: 2,
    dmg: 2,
    aps: 0.8,
    mov: 120,
    akr: 150,
    rare: 1,
  }),
};
