// Lists every picture, clip and sound that the game asks for by name.
import { type Tables, tableOf } from './build';
import type { Resource } from './kinds';

const upTo = (first: number, last: number, name: (n: number) => string): string[] =>
  Array.from({ length: last - first + 1 }, (_, i) => name(first + i));

/** What code names by itself, without a table. */
const fixed: Record<Resource['kind'], readonly string[]> = {
  picture: [
    ...upTo(1001, 1021, n => `icon/item/rs${n}`),
    ...upTo(1001, 1009, n => `icon/item/ge${n}`),
    'icon/item/ge10010',
    ...['eq0001', 'sv0001', 'vip', 'svip'].map(name => `icon/item/${name}`),
    ...upTo(10700, 10709, n => `icon/equip/${n}`),
    'icon/equip/etype_107',
    'icon/rune/r1',
    'icon/motionstreak',
    'skill/1',
    'skill/2',
    ...upTo(10, 16, n => `skill/${n}`),
    'map/99',
  ],
  effect: [
    ...['enter', 'gone', 'review', 'revive', 'levelup', 'trs', 'blc', 'aoe'],
    ...upTo(0, 6, n => `${n}_hit`),
    ...upTo(0, 6, n => `${n}_fly`),
    ...upTo(0, 6, n => `arrow_${n}`),
    ...upTo(0, 6, n => `orb_${n}`),
  ],
  npc: [],
  sound: [
    ...['bg', 'fightbg', 'levelup', 'clevelup', 'refresh', 'blc', 'click', 'click_mp3'],
    ...['2_atk', '2_hit', '3_atk', '3_hit'],
  ],
};

function* named(tables: Tables): Iterable<Resource> {
  for (const [kind, names] of Object.entries(fixed)) {
    for (const name of names) yield { kind: kind as Resource['kind'], name };
  }
  for (const [name, rows] of Object.entries(tables)) {
    for (const [column, { kind }] of Object.entries(tableOf(name)?.columns ?? {})) {
      for (const row of Object.values(rows)) yield* kind.resources?.(row[column] as never) ?? [];
    }
  }
}

/** Each resource once, sorted by kind and name; `tables` as they are built. */
export function listResources(tables: Tables): Resource[] {
  const all = new Map([...named(tables)].map(resource => [`${resource.kind}:${resource.name}`, resource]));
  return [...all.keys()].sort().map(key => all.get(key) as Resource);
}
