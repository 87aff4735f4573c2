// Refuses what names a picture, a clip or a sound that is not there.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { resources as amounts, ResType2Info } from '../../src/core/player/res_type';
import { type Generator, root } from '../generators/generator';
import { type Tables, tableOf } from './build';
import type { Resource } from './kinds';

/**
 * Both ends are included: upTo(10, 16, …) makes seven names, from 10 to 16.
 */
const upTo = (first: number, last: number, name: (n: number) => string): string[] =>
  Array.from({ length: last - first + 1 }, (_, i) => name(first + i));

/** What code names by itself, without a table. */
const fixed: Record<Resource['kind'], readonly string[]> = {
  picture: [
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

/** Who asks for what. */
function* named(tables: Tables): Iterable<[asker: string, Resource]> {
  for (const [kind, names] of Object.entries(fixed)) {
    for (const name of names) yield ['the code', { kind: kind as Resource['kind'], name }];
  }
  // An amount without an icon is not passed over: it asks for a picture with the name '', so that
  // the look-up can report it under the name of the amount.
  for (const [name, { type }] of Object.entries(amounts)) {
    yield [
      `${name} of src/core/player/res_type.ts`,
      { kind: 'picture', name: ResType2Info[type]?.icon ?? '' },
    ];
  }
  // The schema leads the walk: a table without an entry there yields nothing, and neither does a
  // column whose kind names no resources.
  for (const [table, rows] of Object.entries(tables)) {
    for (const [column, { kind }] of Object.entries(tableOf(table)?.columns ?? {})) {
      for (const [id, row] of Object.entries(rows)) {
        // One cell can ask for several: a `res` of "10700" in equip_config yields equip/10700 and
        // icon/equip/10700, and an effect "{1}_fly" yields 0_fly to 6_fly.
        for (const resource of kind.resources?.(row[column] as never) ?? [])
          yield [`${table} ${id}, ${column}`, resource];
      }
    }
  }
}

const packageFile = (name: string) => `generated/res/ui/${name}.json`;
/**
 * The inputs and the look-up in run() both use this list, so a package added here is read and
 * declared at once.
 */
const effectPackages = ['effect0', 'effect2', 'effect3'];

const readJson = (path: string) => JSON.parse(readFileSync(join(root, path), 'utf8'));

function inPackages(...names: string[]): Set<string> {
  const packages = names.map(name => readJson(packageFile(name)));
  return new Set(packages.flatMap(({ items, clips }) => [...Object.keys(items), ...Object.keys(clips)]));
}

/** Where a missing one has to be added. */
function homeOf({ kind, name }: Resource): string {
  // "map/99" is sent to tools/art/places, "icon/rune/r1" to assets/pictures.json.
  if (kind === 'picture') return /^(map|vista)\//.test(name) ? 'tools/art/places' : 'assets/pictures.json';
  return { effect: 'assets/ui/effect2.json', npc: 'assets/ui/npc.json', sound: 'assets/sounds.json' }[kind];
}

/** A figure of the monsters makes clips, which are no items. */
const wordFor: Record<Resource['kind'], string> = {
  picture: 'picture',
  sound: 'sound',
  effect: 'clip or item',
  npc: 'clip or item',
};

/**
 * It writes nothing, and its result is whether it throws. The library and all.json are themselves
 * generated, so they must be up to date before it runs.
 */
export const resourceCheck: Generator = {
  name: 'resources',
  inputs: [
    'generated/library.json',
    'generated/res/config/all.json',
    ...[...effectPackages, 'npc'].map(packageFile),
    'src/core/player/res_type.ts',
    'tools/tables',
  ],
  outputs: [],
  run() {
    const paths = Object.keys(readJson('generated/library.json').rawAssets.res);
    // Cells name files without an ending, so icon/item/vip.png has to be known as icon/item/vip.
    // Only the last ending goes, and which one it was no longer counts.
    const files = new Set(paths.map(path => path.replace(/\.\w+$/, '')));
    const effects = inPackages(...effectPackages);
    const npcs = inPackages('npc');
    const exists: Record<Resource['kind'], (name: string) => boolean> = {
      picture: name => files.has(name),
      sound: name => files.has(`sound/${name}`),
      effect: name => effects.has(name),
      npc: name => npcs.has(name),
    };
    // The generator is read to its end before anything is thrown, so one run tells all that is
    // missing. A name that several rows ask for gives a fault for each of them.
    const missing = [...named(readJson('generated/res/config/all.json'))].filter(
      ([, { kind, name }]) => !exists[kind](name),
    );
    const faults = missing.map(
      ([asker, resource]) =>
        `${homeOf(resource)}: there is no ${wordFor[resource.kind]} "${resource.name}", for ${asker}`,
    );
    if (faults.length > 0) throw new Error(faults.join('\n'));
    return false;
  },
};
