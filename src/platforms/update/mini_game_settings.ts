/*
 * Turns the text of a settings file into the LibrarySettings that the asset library is started
 * with. readSettings parses it, has isSettingsFile check its shape, and only then replaces numbers
 * by the names they index. Text of another shape gives null, so a caller can keep the settings it
 * has.
 */
import type { LibrarySettings } from '../../engine/library';
import { isRecord, parseJson } from '../../framework/codec';

/** The asset library of a version, as the update server gives it: numbers may stand for ids and types. */
interface SettingsFile {
  uuids?: string[] | null;
  assetTypes?: string[] | null;
  rawAssets: Record<string, Record<string, [path: string, type: string | number]>>;
  packedAssets?: Record<string, (string | number)[]> | null;
  md5AssetsMap?: Record<string, unknown> | null;
}

const isTable = (value: unknown, isEntry: (entry: unknown) => boolean) =>
  isRecord(value) && Object.values(value).every(isEntry);

const isAsset = (entry: unknown) => Array.isArray(entry) && typeof entry[0] === 'string';

function isSettingsFile(value: unknown): value is SettingsFile {
  if (!isRecord(value)) return false;
  const { uuids, assetTypes, rawAssets, packedAssets, md5AssetsMap } = value;
  // Lists and tables that are null or left out count as empty; rawAssets must be there.
  return (
    isTable(rawAssets, mount => isTable(mount, isAsset)) &&
    [uuids, assetTypes].every(names => Array.isArray(names ?? [])) &&
    isTable(packedAssets ?? {}, Array.isArray) &&
    isRecord(md5AssetsMap ?? {})
  );
}

function mapValues<A, B>(record: Record<string, A>, change: (value: A) => B): Record<string, B> {
  return Object.fromEntries(Object.entries(record).map(([key, value]) => [key, change(value)]));
}

/** Null when the text is no settings file. */
export function readSettings(text: string | null): LibrarySettings | null {
  const file = parseJson(text);
  if (!isSettingsFile(file)) return null;
  const uuids = file.uuids ?? [];
  const assetTypes = file.assetTypes ?? [];
  // A number is an index, a string is already the name: with names ['a', 'b'], 1 gives b.
  const spell = (value: string | number, names: string[]) =>
    typeof value === 'number' ? names[value] : value;
  // JSON keys are strings, so an index has to be read back: with uuids ['x', 'y'], key "1" becomes
  // y. A key that finds no entry stays as it is.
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
    packedAssets: mapValues(file.packedAssets ?? {}, pack => pack.map(member => spell(member, uuids))),
    md5AssetsMap: file.md5AssetsMap ?? undefined,
  };
}
