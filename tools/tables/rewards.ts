// Rewards and prices: the kinds of what a player can get or pay, and the cells that name them.
import { ResType2Info } from '../../src/core/player/res_type';
import type { RewardKind } from '../../src/modes/reward/reward_kinds';
import { type HasRow, type Kind, list, text } from './kinds';

const isRarity = (id: string): boolean => /^([1-9]|10)$/.test(id);
const hasRows =
  (...tables: string[]) =>
  (id: string, hasRow: HasRow): boolean =>
    id.split('_').every((part, i) => tables[i] === undefined || hasRow(tables[i], part));

type IdTest = (id: string, hasRow: HasRow) => boolean;

/** Kinds of rewards, with the test of their ids. */
const kinds: Record<string, IdTest | null> = {
  resource: id => ResType2Info[Number(id)] !== undefined,
  item: hasRows('item_config'),
  gem: hasRows('gem_config'),
  sp_gem: hasRows('gem_config', 'gem_random_affix'),
  spequip: hasRows('equip_config'),
  affbook: hasRows('equip_random_affix'),
  buff: id => id === 'vip' || id === 'svip',
  randomEquip: isRarity,
  randomGem: isRarity,
  randomAffbook: isRarity,
  randomServitor: isRarity,
  // A piece that the server has made; no table can name it.
  equip: null,
} satisfies Record<RewardKind, IdTest | null>;

export function wrongReward(kind: string, id: string, hasRow: HasRow): string | null {
  const test = kinds[kind];
  if (!test) return `there is no reward of kind "${kind}"`;
  return test(id, hasRow) ? null : `"${id}" is no id of a reward of kind "${kind}"`;
}

function wrongPart(part: readonly string[], hasRow: HasRow): string | null {
  const [kind = '', id = '', amount = ''] = part;
  if (part.length < 3 || part.length > 4 || !part.every(cell => typeof cell === 'string')) {
    return `${JSON.stringify(part)} is not [kind, id, amount], all texts`;
  }
  return wrongReward(kind, id, hasRow) ?? (/^\d+$/.test(amount) ? null : `"${amount}" is no amount`);
}

/** "kind:id:amount", or empty. */
export const reward: Kind = {
  type: 'string',
  empty: '',
  check(value, hasRow) {
    if (typeof value !== 'string') return `${JSON.stringify(value)} is not a text`;
    return value === '' ? null : wrongPart(value.split(':'), hasRow);
  },
};

/** Rewards or a price, as [kind, id, amount]. */
export const parts: Kind = list({
  type: 'readonly string[]',
  empty: [],
  check: (value, hasRow) =>
    Array.isArray(value) ? wrongPart(value, hasRow) : `${JSON.stringify(value)} is not a list`,
});

/** The id of a reward table. */
export const rewardTable: Kind = {
  ...text,
  check: (id, hasRow) => (hasRow(`info_reward_${id}`, 1) ? null : `there is no reward table "${id}"`),
};

/** [uses until it is certain, reward table], or empty. */
export const certainReward: Kind = {
  type: 'readonly [] | readonly [uses: number, table: string]',
  empty: [],
  check(value, hasRow) {
    if (!Array.isArray(value)) return `${JSON.stringify(value)} is not a list`;
    if (value.length === 0) return null;
    const [uses, id] = value;
    return Number.isInteger(uses) && uses > 0
      ? rewardTable.check(id, hasRow)
      : `${uses} is no number of uses`;
  },
};

/** What an affix of a piece can be: affix ids, or [affix id, career]. */
export const ownAffixes: Kind = list({
  type: 'number | readonly [affix: number, career: number]',
  empty: 0,
  check(value, hasRow) {
    const [id, career] = Array.isArray(value) ? value : [value, 0];
    if (!hasRow('equip_random_affix', id)) return `equip_random_affix has no row ${id}`;
    return Number.isInteger(career) && career >= 0 && career <= 7 ? null : `${career} is no career`;
  },
});
