import type { LibrarySettings } from '../../engine/library';
import { isRecord, parseJson } from '../../framework/codec';

/** The asset library of a version, as the update server gives it: numbers may stand for ids and types. */
interface SettingsFile {
  uuids?: string[];
  assetTypes?: string[];
  rawAssets: Record<string, Record<string, [path: string, type: string | number]>>;
  packedAssets?: Record<string, (string | number)[]>;
  md5AssetsMap?: Record<string, unknown>;
}

function isSettingsFile(value: unknown): value is SettingsFile {
  if (!isRecord(value) || !isRecord(value.rawAssets)) return false;
  const isEntry = (entry: unknown) => Array.isArray(entry) && typeof entry[0] === 'string';
  return Object.values(value.rawAssets).every(
    mount => isRecord(mount) && Object.values(mount).every(isEntry),
  );
}

function mapValues<A, B>(record: Record<string, A>, change: (value: A) => B): Record<string, B> {
  return Object.fromEntries(Object.entries(record).map(([key, value]) => [key, change(value)]));
}

/** Null when the text is no settings file. */
export function readSettings(text: string | null): LibrarySettings | null {
  const file = parseJson(text);
  if (!isSettingsFile(file)) return null;
  const { uuids = [], assetTypes = [], packedAssets = {} } = file;
  const spell = (value: string | number, names: string[]) =>
    typeof value === 'number' ? names[value] : value;
  const spellMount = (mount: SettingsFile['rawAssets'][string]): LibrarySettings['rawAssets'][string] =>
    Object.fromEntries(
      Object.entries(mount).map(([key, [path, type]]) => [
        uuids[Number(key)] ?? key,
        [path, spell(type, assetTypes)],
      ]),
    );
  return {
    libraryPath: 'res/import',
    rawAssetsBase: 'res/raw-',
    rawAssets: mapValues(file.rawAssets, spellMount),
    packedAssets: mapValues(packedAssets, pack => pack.map(member => spell(member, uuids))),
    md5AssetsMap: file.md5AssetsMap,
  };
}
