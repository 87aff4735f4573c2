// Turns package lines into the form that classes read, once for each item.
import type { Child, Fill, Item, Style } from './format';
import type { Line, PageRules, Term, TextStyle } from './line';

/**
 * Drops the first character and reads the rest as hexadecimal, so "#222222" gives 0x222222.
 * Three-digit colours are not widened.
 */
export function parseColor(text: string): number {
  return Number.parseInt(text.slice(1), 16);
}

/** "#rrggbb 2" */
function parseStroke(text: string): [color: number, width: number] {
  // A stroke without a width is one pixel wide: "#000000" gives width 1, "#000000 2" gives 2.
  const [color = '', width = '1'] = text.split(' ');
  return [parseColor(color), Number(width)];
}

/**
 * Keys the fill does not have are left out, not set to undefined, because parseRules takes each
 * key that is there as a value the case sets. "round 8" gives shape "round" and corner 8.
 */
export function parseFill(fill: Fill): Pick<Line, 'shape' | 'corner' | 'color' | 'line' | 'lineColor'> {
  const [shape, corner] = fill.shape?.split(' ') ?? [];
  const [lineColor, line] = fill.line ? parseStroke(fill.line) : [];
  return {
    ...(shape && { shape: shape as Line['shape'] }),
    ...(corner && { corner: Number(corner) }),
    ...(fill.color && { color: parseColor(fill.color) }),
    ...(line !== undefined && { line, lineColor }),
  };
}

export const plainStyle: TextStyle = {
  px: 16,
  color: 0xe0e0dc,
  bold: false,
  stamped: false,
  outline: 0,
  outlineColor: 0,
  lead: 0,
  align: 'left',
  valign: 'middle',
};

export function parseStyle(style: Style): TextStyle {
  // These three differ in form between Style and TextStyle; the rest is copied over the defaults
  // of plainStyle.
  const { color, bold = false, outline, ...rest } = style;
  const [outlineColor, width] = outline ? parseStroke(outline) : [0, 0];
  return { ...plainStyle, ...rest, color: parseColor(color), bold, outline: width, outlineColor };
}

/** What a line may refer to. */
export interface Surroundings {
  /** The controllers of the item, for the names of their pages. */
  readonly controllers: Item['controllers'];
  style(name: string): TextStyle;
}

/** "page=0,2 more=1"; a page is a number or a name. */
function parseTerms(text: string, around: Surroundings): Term[] {
  // With the pages one, two and three, "page=one,2 more=0" gives page [0, 2] and more [0]. "page="
  // gives an empty list, a term that never holds.
  return text.split(' ').map(term => {
    const [controller = '', pages = ''] = term.split('=');
    const names = around.controllers?.[controller];
    const index = (page: string) => (Array.isArray(names) ? names.indexOf(page) : -1);
    const numbers = pages === '' ? [] : pages.split(',');
    // Names go first, so a page named "2" is found by its name before 2 counts as an index.
    return { controller, pages: numbers.map(page => (index(page) < 0 ? Number(page) : index(page))) };
  });
}

const usual: Line = { alpha: 1, gray: false, touch: true, scale: [1, 1], rotate: 0, frame: 0 };

/** `own`: the values of the line to which the rules belong. */
function parseRules(on: Record<string, Partial<Child>>, own: Line, around: Surroundings): PageRules {
  // The cases stay in the order written, which decides the winner when several hold.
  const cases = Object.entries(on).map(([when, values]) => ({
    when: parseTerms(when, around),
    values: readLine(values, around),
  }));
  // Each controller once, however many cases ask it, so that followPages adds the follower to it
  // only once.
  const controllers = new Set(cases.flatMap(({ when }) => when.map(({ controller }) => controller)));
  const keys = [...new Set(cases.flatMap(({ values }) => Object.keys(values) as (keyof Line)[]))];
  const told = { ...usual, ...own };
  // A key known from the line or from `usual` can be restored from here; a key in neither, such as
  // a `text` that only a case sets, goes into `kept` and is read from the object itself.
  const rest = Object.fromEntries(keys.filter(key => key in told).map(key => [key, told[key]]));
  return { controllers: [...controllers], rest, kept: keys.filter(key => !(key in told)), cases };
}

export function readLine(line: Partial<Child>, around: Surroundings): Line {
  const {
    shape,
    color,
    line: outline,
    style,
    link,
    show,
    on,
    fixed,
    rel: _rel,
    name: _name,
    ...plain
  } = line;
  const own: Line = {
    ...plain,
    ...parseFill({ shape, color, line: outline }),
    ...(style && { style: around.style(style) }),
    ...(link && { link: parseTerms(link, around) }),
    ...(show && { show: parseTerms(show, around) }),
    ...(fixed && { fixed: fixed.map(cell => readLine(cell, around)) }),
  };
  // The rules come last, since they need the finished values of the line to know what to go back
  // to.
  return on ? { ...own, on: parseRules(on, own, around) } : own;
}
