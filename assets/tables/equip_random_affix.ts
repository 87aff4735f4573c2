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

/** An affix that can be rolled and refined; icon 1 is that of a random rune. */
const affix = (
  id: number,
  title: string,
  prop: readonly string[],
  more: Affix,
): Source<'equip_random_affix'> => ({
  [id]: { title, prop, icon: id - 999, delta: 0.5, refine: 1, group: id, score: SCORE, ...more },
});

/** So much for each level of the piece. */
const growing = (id: number, title: string, prop: readonly string[], base_grow: number, more: Affix = {}) =>
  affix(id, title, prop, { desc: `${title}+{$value}`, base_grow, rune_base_grow: 100 * base_grow, ...more });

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

const drain = '攻击命中时回复2%生命，每秒最多一次';

export const equip_random_affix: Source<'equip_random_affix'> = {
  ...growing(1001, '敏捷', ['DEX'], 0.6, { class: [2] }),
  ...growing(1002, '智力', ['INT'], 0.6, { class: [3] }),
  ...growing(1003, '体能', ['VIT'], 0.5),
  ...growing(1004, '生命', ['MHP'], 4),
  ...growing(1005, '护甲', ['AMR'], 2.5),
  ...growing(1006, '抗性', ['EDR', '0'], 2.5),
  ...growing(1007, '武器伤害', ['ADM'], 1, only(...WEAPONS)),
  ...share(1008, '暴击', ['CHC'], 2, '暴击几率提高'),
  ...share(1009, '暴击伤害', ['CHD'], 8, '暴击伤害提高'),
  ...share(1010, '攻速', ['ASI'], 3, '攻击速度提高', only(...WEAPONS, 58, 59)),
  ...share(1011, '伤害', ['DMI'], 3, '造成的伤害提高'),
  ...share(1012, '冷却', ['CDR', '0'], 3, '技能冷却速度提高'),
  ...growing(1013, '恢复', ['RPS'], 0.3, { desc: '每秒回复{$value}生命', equip_level: 2 }),
  ...growing(1014, '击中回复', ['RPH'], 0.5, { desc: '击中敌人时回复{$value}生命' }),
  ...growing(1015, '击杀回复', ['RPK'], 1.5, { desc: '击杀敌人时回复{$value}生命' }),
  ...share(1016, '移速', ['MOI'], 4, '移动速度提高', only(56)),
  ...share(1017, '闪避', ['DGC'], 1, '闪避几率提高'),
  ...share(1018, '强健', ['HPI'], 3, '生命上限提高'),
  ...share(1019, '格挡', ['BLC'], 3, '格挡几率提高', only(12)),
  ...share(1020, '节能', ['RCR'], 3, '资源消耗降低'),

  ...withSkill(1101, 22, '连射', 76010, '施放技能后有15%几率再次施放'),
  ...withSkill(1102, 23, '汲取', 76020, drain),
  ...withSkill(1103, 24, '专注', 76030, '暴击几率提高5%，造成的伤害提高20%'),
  ...withSkill(1104, 24, '处决', 76040, '对生命低于35%的敌人伤害提高40%'),
  ...withSkill(1105, 22, '回响', 76050, '击杀后冷却缩短1秒并回复5%资源'),

  // Special rune
  ...withSkill(1000001, 23, '汲取', 76020, drain),
};
