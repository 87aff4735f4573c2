// Which version a package is. A build may name its own, as those for the update server do.
import { build } from '../../framework/build';

type VersionTable = Readonly<Record<string, Readonly<Record<string, string>> | undefined>>;

/** By build prefix and system. */
export const nativeVersionInfo: VersionTable = {
  inner: { android: '0.0.32', ios: '0.0.0' },
  rel: { android: '0.1.14', ios: '0.0.0' },
  test: { android: '0.1.2', ios: '0.0.0' },
};

/** By mini-game type and sub type. */
export const miniGameVersionInfo: VersionTable = {
  kgame: { kg1: '0.0.0', kg2: '0.0.0' },
  qqgame: { qq1: '0.0.0', qq2: '0.0.0', qq3: '0.0.0' },
  ttgame: { tt1: '0.0.0', tt2: '0.0.0', tt3: '0.0.0' },
  wxgame: { wx1: '0.0.60', wx2: '0.0.34', wx3: '0.0.0' },
};

const subTypes: Readonly<Record<string, string | undefined>> = {
  wxgame: 'wx1',
  qqgame: 'qq1',
  ttgame: 'tt1',
};

export function subTypeOf(miniGameType: string): string {
  const subType = subTypes[miniGameType];
  if (!subType) throw new Error('不支持该类型小游戏！');
  return subType;
}

export function packagedVersion(table: VersionTable, kind: string, system: string): string {
  return build.version || (table[kind]?.[system] ?? '0.0.0');
}

/** Versions become parts of file names, so nothing else passes for one. */
export function isVersion(value: unknown): value is string {
  return typeof value === 'string' && /^[\w-]+(\.[\w-]+)*$/.test(value);
}

/** 1 when `a` is newer, -1 when `b` is. With different numbers of parts `a` counts as newer, whichever is longer. */
export function compareVersion(a: string, b: string): number {
  const [first, second] = [a, b].map(version => version.split('.').map(part => Number.parseInt(part, 10)));
  if (first.length !== second.length) return 1;
  for (const [index, part] of first.entries()) {
    if (part > second[index]) return 1;
    if (part < second[index]) return -1;
  }
  return 0;
}
