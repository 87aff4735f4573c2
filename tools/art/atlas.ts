// Where the pictures and clips of a package stand in its sheets. Pure arithmetic, so the package file can be
// written without drawing anything.
import type { ArtClip, ArtPicture, Box, Clip, PackSource, Picture, XY } from '../../src/kit/packages/format';
import type { Brush } from './brush';
import { MAX_SIDE } from './canvas';
import { paintPicture } from './draw';
import { lightOf, paintEffect } from './effects';
import { paintFigure } from './figures';
import { motions } from './figures/poses';

/** Pixels for one design unit: a phone shows a unit on two to three pixels. */
const pictureScale = 3;
const figureScale = 2;
/** Light is soft: an effect has so many pixels along its shorter side at most. */
const effectPixels = 120;
/** Units across. */
const large = 96;
/** Free pixels between neighbours, so that none shows at the other's edge. */
const gap = 4;

/** A picture is a drawing of one frame. */
export interface Drawing {
  size: XY;
  frames: number;
  /** Paints about the middle of the frame. */
  paint(brush: Brush, frame: number): void;
  /** Pixels of one frame. */
  pixels: XY;
  columns: number;
  /** Its sheet, and all its frames there. */
  src: string;
  cut: Box;
}

export interface Sheet {
  src: string;
  width: number;
  height: number;
  drawings: Drawing[];
}

export interface Atlas {
  sheets: Sheet[];
  pictures: Map<string, Drawing & Pick<ArtPicture, 'grid' | 'tile'>>;
  clips: Map<string, Drawing & { ms: number }>;
}

const isDrawn = <T extends object>(entry: T): entry is Extract<T, { art: string }> => 'art' in entry;

function drawing(size: XY, scale: number, frames: number, paint: Drawing['paint']): Drawing {
  const pixels: XY = [Math.ceil(size[0] * scale), Math.ceil(size[1] * scale)];
  const columns = Math.ceil(frames / 2);
  const cut: Box = [0, 0, pixels[0] * columns, pixels[1] * Math.ceil(frames / columns)];
  return { size, frames, paint, pixels, columns, src: '', cut };
}

function clipsOf(pack: PackSource): Atlas['clips'] {
  const clips: Atlas['clips'] = new Map();
  for (const [name, clip] of Object.entries<Clip | ArtClip>(pack.clips ?? {})) {
    if (!isDrawn(clip)) continue;
    const { frames, ms } = lightOf(clip);
    const scale = Math.min(1.3, effectPixels / Math.min(...clip.size));
    clips.set(name, {
      ...drawing(clip.size, scale, frames, (brush, frame) => paintEffect(brush, clip, frame)),
      ms,
    });
  }
  for (const [name, figure] of Object.entries(pack.figures ?? {})) {
    const { size, reach = 0, fine = figureScale, portrait = fine } = figure;
    for (const [move, { ms, poses }] of Object.entries(motions)) {
      const frame: XY = [size[0] + (move === 'atk' ? 2 * reach : 0), size[1]];
      const paint: Drawing['paint'] = (brush, index) => paintFigure(brush, figure, poses[index]);
      clips.set(`${name}_${move}`, {
        ...drawing(frame, move === 'idle' ? portrait : fine, poses.length, paint),
        ms,
      });
    }
  }
  return clips;
}

/** Takes as many of the drawings as fit, in rows; they have to be sorted, the highest ones first. */
function fillSheet(src: string, waiting: Set<Drawing>): Sheet {
  const cuts = [...waiting].map(({ cut }) => cut);
  const area = cuts.reduce((sum, cut) => sum + (cut[2] + gap) * (cut[3] + gap), 0);
  // The few clips of a figure leave the least room empty when they stand one above the other.
  const square = cuts.length > 3 ? Math.sqrt(area) * 1.1 : 0;
  const room = Math.min(MAX_SIDE, Math.max(square, ...cuts.map(cut => cut[2])));
  const sheet: Sheet = { src, width: 0, height: 0, drawings: [] };
  for (let y = 0, x = 1; x > 0; y = sheet.height + gap) {
    x = 0;
    for (const next of waiting) {
      const [, , width, height] = next.cut;
      if (x + width > room || y + height > MAX_SIDE) continue;
      Object.assign(next, { src, cut: [x, y, width, height] });
      waiting.delete(next);
      sheet.drawings.push(next);
      sheet.width = Math.max(sheet.width, x + width);
      sheet.height = Math.max(sheet.height, y + height);
      x += width + gap;
    }
  }
  if (sheet.drawings.length === 0) throw new Error(`a picture or clip is larger than ${MAX_SIDE} pixels`);
  return sheet;
}

export function layOut(pack: PackSource): Atlas {
  const pictures: Atlas['pictures'] = new Map();
  for (const [name, picture] of Object.entries<Picture | ArtPicture>(pack.pictures ?? {})) {
    if (!isDrawn(picture)) continue;
    const { size, grid, tile } = picture;
    pictures.set(name, {
      ...drawing(size, pictureScale, 1, brush => paintPicture(brush, picture)),
      grid,
      tile,
    });
  }
  const clips = clipsOf(pack);
  // Each figure and each large effect has a sheet of its own, and the large pictures share one: the graphics card
  // holds only the sheets that are drawn.
  const groups = new Map<string, Drawing[]>([['', []]]);
  const put = (group: string, each: Drawing) => groups.set(group, [...(groups.get(group) ?? []), each]);
  for (const picture of pictures.values()) put(Math.min(...picture.size) >= large ? 'large' : '', picture);
  for (const [name, clip] of clips) {
    const figure = name.slice(0, name.lastIndexOf('_'));
    if (pack.figures?.[figure]) put(figure, clip);
    else put(clip.size[0] >= large ? name : '', clip);
  }
  const sheets: Sheet[] = [];
  for (const group of groups.values()) {
    const waiting = new Set(group.sort((a, b) => b.cut[3] - a.cut[3] || b.cut[2] - a.cut[2]));
    while (waiting.size > 0) sheets.push(fillSheet(`ui/${pack.package}/${sheets.length}`, waiting));
  }
  return { sheets, pictures, clips };
}
