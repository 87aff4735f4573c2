import type { Source } from '../../tools/tables/sources';

type Affix = Source<'gem_random_affix'>[string];

/** Gems exist in these rarities, each with so many times the base of a common one. */
const strengths = { 1: 1, 3: 1.5, 5: 2 };

/** So much for each level of the gem. Each rarity has a row of its own, so that gems of one stat go side by side. */
const growing = (
  id: number,
  title: string,
  prop: readonly string[],
  base: number,
  gem_type: number[],
  more: Affix,
): Source<'gem_random_affix'> =>
  Object.fromEntries(
    Object.entries(strengths).map(([rare, strength], i) => [
      id + 100 * i,
      {
        title,
        desc: `${title}+{$value}`,
        prop,
        base: base * strength,
        force_int: 1,
        gem_type,
        gem_rare: [Number(rare)],
        ...more,
      },
    ]),
  );

/** A share that grows by so many percent with each level. */
const share = (title: string, icon: number, desc: string, prop: string, percent: number): Affix => ({
  title,
  icon,
  desc: `${desc}{$value*100}%`,
  prop: [prop],
  base: percent / 100,
});

export const gem_random_affix: Source<'gem_random_affix'> = {
  ...growing(2001, '敏捷', ['DEX'], 1, [1, 4], { icon: 2, class: [2] }),
  ...growing(2002, '智力', ['INT'], 1, [1, 4], { icon: 3, class: [3] }),
  ...growing(2003, '体能', ['VIT'], 1, [2, 3], { icon: 4 }),
  ...growing(2004, '生命', ['MHP'], 8, [1, 2, 3, 4], { icon: 5 }),
  ...growing(2005, '护甲', ['AMR'], 4, [2, 3], { icon: 6 }),
  2006: { ...share('暴击', 9, '暴击几率提高', 'CHC', 0.2), gem_type: [1, 4], gem_rare: [3] },
  2007: { ...share('伤害', 12, '造成的伤害提高', 'DMI', 0.3), gem_type: [1, 3], gem_rare: [5] },
  2008: {
    title: '晶辉',
    desc: '造成的伤害提高{$value*100}%',
    icon: 25,
    // Only for its texts: the skill does the work.
    base: 0.005,
    skill: [77010],
    gem_type: [1, 2, 3, 4],
    gem_rare: [5],
  },
  2009: { ...share('暴击伤害', 10, '暴击伤害提高', 'CHD', 0.8), gem_type: [1, 4], gem_rare: [3] },
  ...growing(2010, '全抗性', ['EDR', '0'], 4, [2, 3], { icon: 7 }),
  ...growing(2011, '恢复', ['RPS'], 1, [2, 3], { icon: 14, desc: '每秒回复{$value}生命' }),
};
