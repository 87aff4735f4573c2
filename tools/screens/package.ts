// The package as the client loads it: sources with every drawn picture replaced by its place in the atlas.
import type { Clip, PackFile, PackSource, Picture } from '../../src/kit/packages/format';
import type { Atlas } from '../art/atlas';

const plainEntries = <T extends object>(entries: Record<string, T> = {}) =>
  Object.entries(entries).filter(([, entry]) => !('art' in entry));

export function runtimePackage(source: PackSource, atlas: Atlas | null): PackFile {
  const { figures: _, ...pack } = source;
  const src = `ui/${source.package}`;
  const pictures = new Map(plainEntries(source.pictures) as [string, Picture][]);
  for (const [name, { picture, cut }] of atlas?.pictures ?? []) {
    const { size, grid, tile } = picture;
    pictures.set(name, { size, src, cut, ...(grid && { grid }), ...(tile && { tile }) });
  }
  const clips = new Map(plainEntries(source.clips) as [string, Clip][]);
  for (const [name, { clip, motion, columns, cut }] of atlas?.clips ?? []) {
    const ms = ('ms' in clip && clip.ms) || motion.ms;
    clips.set(name, { size: clip.size, src, cut, frames: motion.frames, columns, ms });
  }
  return { ...pack, pictures: Object.fromEntries(pictures), clips: Object.fromEntries(clips) };
}
