import { DOMAdapter, type ICanvasRenderingContext2D } from 'pixi.js';
import { settings } from '../settings';

/** What decides the extent of a text. */
export interface Typeface {
  readonly family: string;
  readonly px: number;
  readonly bold: boolean;
}

const maxRemembered = 20_000;
/** They are all equally wide, so one is measured for all. */
const ideograph = /^[\u4e00-\u9fff]$/;

let context: ICanvasRenderingContext2D | null = null;
let remembered = 0;
const widths = new Map<string, Map<string, number>>();

export function fontOf(face: Typeface, scale = 1): string {
  return `${face.bold ? 'bold ' : ''}${face.px * scale}px ${familyList(face.family)}`;
}

/** Has the characters that the game's own font lacks. A page fetches the part that it needs. */
export const WHOLE_FONT = 'all';

function familyList(family: string): string {
  const complete = family.includes(',') || family === 'sans-serif';
  return complete ? family : `"${family}", "${WHOLE_FONT}", sans-serif`;
}

/** A registered font may have another name on the page than in the game. */
export function familyOf(font: string): string {
  const asset = settings.getFontByName(font) as { family?: string } | undefined;
  return asset?.family ?? font;
}

/** The height of a line is the same on every device; glyphs stand in its middle. */
export function lineHeight(px: number): number {
  return Math.round(px * 1.45);
}

/** Where letters stand, counted from the top of a line of the given height. */
export function baseline(px: number, height: number): number {
  return height / 2 + px * 0.38;
}

/** Measures texts of one face; words and characters are measured once. */
export function measurer(face: Typeface): (text: string) => number {
  const font = fontOf(face);
  return asked => {
    const text = ideograph.test(asked) ? '国' : asked;
    let known = widths.get(font);
    if (!known) {
      known = new Map();
      widths.set(font, known);
    }
    let width = known.get(text);
    if (width === undefined) {
      width = measure(font, text);
      known.set(text, width);
      if (++remembered > maxRemembered) {
        widths.clear();
        remembered = 0;
      }
    }
    return width;
  };
}

function measure(font: string, text: string): number {
  context ??= DOMAdapter.get().createCanvas(1, 1).getContext('2d') as ICanvasRenderingContext2D;
  context.font = font;
  return context.measureText(text).width;
}
