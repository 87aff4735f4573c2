// The package as the client loads it: sources with every drawn picture replaced by its place in a sheet, and
// the rarities' colours written out.
import type { Clip, PackFile, PackSource, Picture } from '../../src/kit/packages/format';
import type { Atlas } from '../art/atlas';
import { withRarityColors } from './rarity';

const plainEntries = <T extends object>(entries: Record<string, T> = {}) =>
  Object.entries(entries).filter(([, entry]) => !('art' in entry));

export function runtimePackage(source: PackSource, atlas: Atlas): PackFile {
  const { figures: _, ...pack } = source;
  const pictures = new Map(plainEntries(source.pictures) as [string, Picture][]);
  for (const [name, { size, src, cut, grid, tile }] of atlas.pictures) {
    pictures.set(name, { size, src, cut, grid, tile });
  }
  const clips = new Map(plainEntries(source.clips) as [string, Clip][]);
  for (const [name, { size, src, cut, frames, columns, ms }] of atlas.clips) {
    clips.set(name, { size, src, cut, frames, columns, ms });
  }
  const items = Object.entries(source.items).map(([name, item]) => [name, withRarityColors(item)]);
  return {
    ...pack,
    pictures: Object.fromEntries(pictures),
    clips: Object.fromEntries(clips),
    items: Object.fromEntries(items),
  };
}
