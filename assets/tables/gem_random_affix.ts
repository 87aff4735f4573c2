import type { Source } from '../../tools/tables/sources';

type Affix = Source<'gem_random_affix'>[string];

/** So much for each level of the gem, in gems of every rarity. */
const growing = (title: string, icon: number, prop: string, base: number, gem_type: number[]): Affix => ({
  title,
  desc: `${title}+{$value}`,
  icon,
  prop: [prop],
  base,
  force_int: 1,
  gem_type,
  gem_rare: [1, 3, 5],
});

/** A share that grows by so many percent with each level. */
const share = (desc: string, prop: string, percent: number): Affix => ({
  desc: `${desc}{$value*100}%`,
  prop: [prop],
  base: percent / 100,
});

export const gem_random_affix: Source<'gem_random_affix'> = {
  2001: growing('敏捷', 2, 'DEX', 2, [1, 4]),
  2002: growing('智力', 3, 'INT', 2, [1, 4]),
  2003: growing('体能', 4, 'VIT', 2, [2, 3]),
  2004: growing('生命', 5, 'MHP', 15, [2, 3]),
  2005: growing('护甲', 6, 'AMR', 8, [2]),
  2006: { title: '暴击', icon: 9, ...share('暴击几率提高', 'CHC', 0.2), gem_type: [1, 4], gem_rare: [3] },
  2007: { title: '伤害', icon: 12, ...share('造成的伤害提高', 'DMI', 0.3), gem_type: [1, 3], gem_rare: [5] },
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
};
