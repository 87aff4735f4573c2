import type { Source } from '../../tools/tables/sources';

type Affix = Source<'equip_random_affix'>[string];

const WEAPONS = [6, 7, 104, 105, 107];
/** A level of the piece scores 5. With more for an affix, the arrows would prefer a rare piece of any age. */
const SCORE = 10;

/** Pieces of other types neither have the affix from the start nor get it by refining. */
const only = (...types: number[]): Affix => ({
  equip_type: types,
  affix1: types,
  affix2: types,
  affix3: types,
  affix4: types,
  affix5: types,
});

/**
 * An affix that can be rolled and refined; icon 1 is that of a random rune. Pieces are called by the titles of their
 * first two affixes, "巨熊之疾风的铁甲", so any of these can own the others.
 */
const affix = (
  id: number,
  title: string,
  prop: readonly string[],
  more: Affix,
): Source<'equip_random_affix'> => ({
  [id]: { title, prop, icon: id - 999, delta: 0.5, refine: 1, group: id, score: SCORE, ...more },
});

/** So much for each level of the piece. */
const growing = (
  id: number,
  title: string,
  prop: readonly string[],
  base_grow: number,
  desc: string,
  more: Affix = {},
) => affix(id, title, prop, { desc, base_grow, rune_base_grow: 100 * base_grow, ...more });

/** A share that does not depend on the level. */
const share = (
  id: number,
  title: string,
  prop: readonly string[],
  percent: number,
  desc: string,
  more: Affix = {},
) =>
  affix(id, title, prop, {
    desc: `${desc}{$value*100}%`,
    base_percent: percent / 100,
    rune_base_percent: percent / 100,
    ...more,
  });

const withSkill = (id: number, icon: number, title: string, skill: number, desc: string) => ({
  [id]: { title, desc, icon, skill: [skill], group: id, score: 3 * SCORE },
});

/** The battle divides the value by the attacks a second, and gives at most a hundredth of the hero's life a hit. */
const LIFE_ON_HIT = '击中敌人时回复{$value}生命，至多1%（攻速越快越少）';

const drain = '攻击命中时回复2%生命，每秒最多一次';

export const equip_random_affix: Source<'equip_random_affix'> = {
  ...growing(1001, '苍鹰', ['DEX'], 0.6, '敏捷+{$value}', { class: [2] }),
  ...growing(1002, '星辰', ['INT'], 0.6, '智力+{$value}', { class: [3] }),
  ...growing(1003, '巨熊', ['VIT'], 0.5, '体能+{$value}'),
  ...growing(1004, '生机', ['MHP'], 4, '生命+{$value}'),
  ...growing(1005, '壁垒', ['AMR'], 2.5, '护甲+{$value}'),
  ...growing(1006, '庇护', ['EDR', '0'], 2.5, '全抗性+{$value}'),
  ...growing(1007, '锋芒', ['ADM'], 1, '武器伤害+{$value}', only(...WEAPONS)),
  ...share(1008, '洞察', ['CHC'], 2, '暴击几率提高'),
  ...share(1009, '雷霆', ['CHD'], 8, '暴击伤害提高'),
  ...share(1010, '疾风', ['ASI'], 3, '攻击速度提高', only(...WEAPONS, 58, 59)),
  ...share(1011, '怒火', ['DMI'], 3, '造成的伤害提高'),
  ...share(1012, '灵思', ['CDR', '0'], 3, '技能冷却速度提高'),
  ...growing(1013, '复苏', ['RPS'], 0.3, '每秒回复{$value}生命', { equip_level: 2 }),
  ...growing(1014, '饥渴', ['RPH'], 0.2, LIFE_ON_HIT, { equip_level: 6 }),
  ...growing(1015, '盛宴', ['RPK'], 1.5, '击杀敌人时回复{$value}生命'),
  ...share(1016, '奔行', ['MOI'], 4, '移动速度提高', only(56)),
  ...share(1017, '幻影', ['DGC'], 1, '闪避几率提高'),
  ...share(1018, '体魄', ['HPI'], 3, '生命上限提高'),
  ...share(1019, '坚守', ['BLC'], 3, '格挡几率提高', only(12)),
  ...share(1020, '宁静', ['RCR'], 3, '资源消耗降低'),

  ...withSkill(1101, 22, '连射', 76010, '施放技能后有15%几率再次施放'),
  ...withSkill(1102, 23, '汲取', 76020, drain),
  ...withSkill(1103, 24, '专注', 76030, '暴击几率提高5%，造成的伤害提高20%'),
  ...withSkill(1104, 24, '处决', 76040, '对生命低于35%的敌人伤害提高40%'),
  ...withSkill(1105, 22, '回响', 76050, '击杀敌人后，技能冷却缩短1秒，并回复5%资源'),

  // Special rune
  ...withSkill(1000001, 23, '汲取', 76020, drain),
};
