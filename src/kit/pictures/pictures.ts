// What packages show: parts of their sheets, and plain shapes that are drawn when they are first asked for.
import { type ICanvasRenderingContext2D, Texture } from 'pixi.js';
import type { Box, Clip, Picture } from '../packages/format';
import { parseFill } from '../packages/line_reader';
import { paintedSource } from '../text/easel';
import { cssColor } from '../text/text_paint';
import { Sheet } from './sheet';

export type Sheets = ReadonlyMap<string, Sheet>;

/**
 * Width and height are the size that the package states, in units, not the pixels of the texture.
 */
export interface ShownPicture {
  readonly kind: 'picture';
  readonly texture: Texture;
  readonly width: number;
  readonly height: number;
  readonly drawing: 'simple' | 'sliced' | 'tiled';
}

export interface ShownClip {
  readonly kind: 'clip';
  readonly frames: readonly Texture[];
  readonly frameSeconds: number;
  /** Comes with the clip's package, or when the clip is wanted. */
  readonly sheet: Sheet;
  readonly width: number;
  readonly height: number;
}

/** Pixels for one unit of a drawn shape. */
const shapeScale = 3;

/**
 * A grid lists its border widths as left, top, right, bottom; without a grid the texture gets no
 * borders.
 */
function borders(grid: Box | undefined) {
  return grid && { left: grid[0], top: grid[1], right: grid[2], bottom: grid[3] };
}

function drawShape(picture: Picture): Texture {
  const [width, height] = picture.size;
  const paint = (context: ICanvasRenderingContext2D) => paintShape(context, picture);
  // A shape of 20 by 10 units is painted on 60 by 30 pixels.
  const source = paintedSource(width * shapeScale, height * shapeScale, shapeScale, paint);
  return new Texture({ source, defaultBorders: borders(picture.grid) });
}

/** A box with round corners, which begins at `start` in both directions. */
function traceBox(
  context: ICanvasRenderingContext2D,
  start: number,
  right: number,
  bottom: number,
  corner: number,
): void {
  // Opposite corners may not overlap: a box 20 high allows at most 10. A thick line can make the
  // wanted corner negative, which `arcTo` would refuse, hence the 0.
  const radius = Math.max(0, Math.min(corner, (right - start) / 2, (bottom - start) / 2));
  // Starts behind the first corner; each `arcTo` then draws the straight side up to its corner as
  // well as the arc.
  context.moveTo(start + radius, start);
  context.arcTo(right, start, right, bottom, radius);
  context.arcTo(right, bottom, start, bottom, radius);
  context.arcTo(start, bottom, start, start, radius);
  context.arcTo(start, start, right, start, radius);
  context.closePath();
}

function paintShape(context: ICanvasRenderingContext2D, picture: Picture): void {
  const [width, height] = picture.size;
  const { shape = 'rect', color, corner = 0, line = 0, lineColor = 0 } = parseFill(picture);
  // From here on everything is measured in units.
  context.scale(shapeScale, shapeScale);
  const radius = shape === 'circle' ? Math.min(width, height) / 2 : corner;
  context.beginPath();
  // A stroke lies half on each side of its path, so the path is moved inwards by half the line.
  // With a line of 4, a width of 100 gives a path from 2 to 98, and the stroke reaches exactly 0
  // and 100. The radius shrinks equally, so the outer edge keeps the wanted corner.
  traceBox(context, line / 2, width - line / 2, height - line / 2, radius - line / 2);
  // A line without a colour leaves the inside empty; with neither, the shape is filled white.
  if (color !== undefined || line === 0) {
    context.fillStyle = cssColor(color ?? 0xffffff);
    context.fill();
  }
  // Stroked after the fill, which would otherwise cover the inner half of the line.
  if (line > 0) {
    context.lineWidth = line;
    context.strokeStyle = cssColor(lineColor);
    context.stroke();
  }
}

/** A package that was never read from a file has no sheets yet. */
function sheetAt(path: string, sheets: Sheets | undefined): Sheet {
  return sheets?.get(path) ?? new Sheet(path);
}

export function showPicture(picture: Picture, sheets: Sheets | undefined): ShownPicture {
  const [width, height] = picture.size;
  const sheet = picture.src === undefined ? null : sheetAt(picture.src, sheets);
  // Without a sheet the left side is undefined and the shape is drawn instead; without a cut the
  // picture is the whole sheet.
  const texture = sheet?.part(picture.cut ?? sheet.whole, width, height, picture.grid) ?? drawShape(picture);
  const drawing = picture.grid ? 'sliced' : picture.tile ? 'tiled' : 'simple';
  return { kind: 'picture', texture, width, height, drawing };
}

export function showClip(clip: Clip, sheets: Sheets | undefined): ShownClip {
  const [width, height] = clip.size;
  const sheet = sheetAt(clip.src, sheets);
  const [left, top, sheetWidth, sheetHeight] = clip.cut ?? sheet.whole;
  // Without a column count all frames lie in one row.
  const columns = clip.columns ?? clip.frames;
  const w = sheetWidth / columns;
  const h = sheetHeight / Math.ceil(clip.frames / columns);
  // Frames run row by row. For 6 frames in 4 columns on a cut of 200 by 100, each is 50 by 50, and
  // index 5 lies in column 1 of row 1, at left + 50, top + 50.
  const frames = Array.from({ length: clip.frames }, (_, index) =>
    sheet.part([left + (index % columns) * w, top + Math.floor(index / columns) * h, w, h], width, height),
  );
  return { kind: 'clip', frames, frameSeconds: (clip.ms ?? 50) / 1000, sheet, width, height };
}
