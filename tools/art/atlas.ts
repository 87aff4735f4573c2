// Where the pictures and clips of a package stand in its atlas. Pure arithmetic, so the package file can be
// written without drawing anything.
import type {
  ArtClip,
  ArtPicture,
  Box,
  Clip,
  Figure,
  PackSource,
  Picture,
} from '../../src/kit/packages/format';
import { type Motion, motions } from './motions';

/** Pixels for one design unit: a phone shows a unit on two to three pixels. */
const pictureScale = 3;
const clipScale = 2;
/** Clips from this size on are soft light, for which one pixel is enough. */
const largeClip = 128;
/** Free pixels between neighbours, so that none shows at the other's edge. */
const gap = 2;

interface Place {
  cut: Box;
  scale: number;
}

export interface PicturePlace extends Place {
  picture: ArtPicture;
}

export interface ClipPlace extends Place {
  columns: number;
  clip: ArtClip | Figure;
  motion: Motion;
}

export interface Atlas {
  width: number;
  height: number;
  pictures: Map<string, PicturePlace>;
  clips: Map<string, ClipPlace>;
}

const isDrawn = <T extends object>(entry: T): entry is Extract<T, { art: string }> => 'art' in entry;

function clipsOf(pack: PackSource): [string, ArtClip | Figure, Motion][] {
  const clips = Object.entries<Clip | ArtClip>(pack.clips ?? {}).flatMap(
    ([name, clip]): [string, ArtClip, Motion][] => (isDrawn(clip) ? [[name, clip, motions[clip.move]]] : []),
  );
  const figures = Object.entries(pack.figures ?? {}).flatMap(([name, figure]): [string, Figure, Motion][] => [
    [`${name}_idle`, figure, motions.idle],
    [`${name}_walk`, figure, motions.walk],
    [`${name}_atk`, figure, motions.atk],
  ]);
  return [...clips, ...figures];
}

/** Lays the boxes out in rows, the highest ones first. */
function arrange(places: Place[]): [width: number, height: number] {
  const sorted = [...places].sort((a, b) => b.cut[3] - a.cut[3] || b.cut[2] - a.cut[2]);
  const area = sorted.reduce((sum, { cut }) => sum + (cut[2] + gap) * (cut[3] + gap), 0);
  const widest = sorted.reduce((most, { cut }) => Math.max(most, cut[2]), 0);
  const width = Math.max(widest, Math.ceil(Math.sqrt(area) * 1.05));
  let x = 0;
  let y = 0;
  let row = 0;
  for (const { cut } of sorted) {
    if (x + cut[2] > width) {
      x = 0;
      y += row;
      row = 0;
    }
    cut[0] = x;
    cut[1] = y;
    x += cut[2] + gap;
    row = Math.max(row, cut[3] + gap);
  }
  return [width, y + row];
}

/** Null when the package has nothing to draw. */
export function layOut(pack: PackSource): Atlas | null {
  const pictures = new Map<string, PicturePlace>();
  for (const [name, picture] of Object.entries<Picture | ArtPicture>(pack.pictures ?? {})) {
    if (!isDrawn(picture)) continue;
    const [width, height] = picture.size;
    const cut: Box = [0, 0, width * pictureScale, height * pictureScale];
    pictures.set(name, { picture, scale: pictureScale, cut });
  }
  const clips = new Map<string, ClipPlace>();
  for (const [name, clip, motion] of clipsOf(pack)) {
    const [width, height] = clip.size;
    const scale = width < largeClip ? clipScale : 1;
    const columns = Math.ceil(motion.frames / 2);
    const cut: Box = [0, 0, width * scale * columns, height * scale * Math.ceil(motion.frames / columns)];
    clips.set(name, { clip, motion, columns, scale, cut });
  }
  const places = [...pictures.values(), ...clips.values()];
  if (places.length === 0) return null;
  const [width, height] = arrange(places);
  return { width, height, pictures, clips };
}
