// The types of src/kit/packages/format.ts as rules that a package source is checked against. The mapped type keeps both
// in step: a key that is missing here, or that no type has, does not compile.
import type { Ease } from '../../src/framework/tweens';
import type {
  Art,
  ArtClip,
  ArtPicture,
  Child,
  ChildSource,
  Clip,
  Figure,
  Item,
  PackSource,
  Picture,
  Step,
  Style,
  TransitionFile,
} from '../../src/kit/packages/format';

type Report = (where: string, complaint: string) => void;
/**
 * A rule returns nothing; a value is right if the rule reported nothing about it.
 */
type Rule = (value: unknown, where: string, report: Report) => void;
/**
 * The condition spreads over a union, so the keys of every member count; a plain `keyof` would
 * leave only those that all members share.
 */
type Keys<T> = T extends unknown ? keyof T : never;
/**
 * `-?` makes optional keys required here, so that leaving out the rule of an optional key is an
 * error too.
 */
type Shape<T> = { [K in Keys<T>]-?: Rule };

/**
 * At the top `where` is empty and no colon is put before the key: "items", then "items: tips",
 * then "items: tips: size".
 */
const at = (where: string, key: string) => (where ? `${where}: ${key}` : key);
/**
 * `typeof` says "object" for null and for lists as well, so both are ruled out by hand.
 */
const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const wants =
  (what: string, test: (value: unknown) => boolean): Rule =>
  (value, where, report) => {
    if (!test(value)) report(where, `wants ${what}`);
  };

const text = wants('a text', value => typeof value === 'string');
const number = wants('a number', value => typeof value === 'number');
/**
 * Such a key is either true or absent. `shape` runs rules only for keys that are there, so an
 * absent one brings no complaint, while a written false does.
 */
const flag = wants('true, or no such key', value => value === true);
const off = wants('false, or no such key', value => value === false);
const color = wants('a colour like "#e0e0dc"', value => /^#[0-9a-f]{6}$/i.test(String(value)));
const line = wants('colour and width like "#5a5470 2"', value =>
  /^#[0-9a-f]{6} [\d.]+$/i.test(String(value)),
);
const oneOf = (...values: string[]) =>
  wants(values.map(value => `"${value}"`).join(' or '), value => values.includes(String(value)));
/**
 * Takes the lengths that are allowed: `numbers(2, 4)` accepts [0, 0] and [0, 0, 48, 48], and
 * otherwise says "wants 2 or 4 numbers".
 */
const numbers = (...counts: number[]) =>
  wants(
    `${counts.join(' or ')} numbers`,
    value =>
      Array.isArray(value) &&
      counts.includes(value.length) &&
      value.every(entry => typeof entry === 'number'),
  );
const xy = numbers(2);
const box = numbers(4);
const texts = wants(
  'a list of texts',
  value => Array.isArray(value) && value.every(v => typeof v === 'string'),
);

/**
 * The test picks one rule and only that one reports, so a value is not measured against the form
 * it does not have.
 */
const either =
  (test: (value: unknown) => boolean, yes: Rule, no: Rule): Rule =>
  (value, where, report) =>
    (test(value) ? yes : no)(value, where, report);

const record =
  (rule: Rule): Rule =>
  (value, where, report) => {
    // Stops here, since a value of another type has no entries to go through.
    if (!isObject(value)) return report(where, 'wants an object');
    for (const [key, entry] of Object.entries(value)) rule(entry, at(where, key), report);
  };

/** Names an entry of a list by its own name where it has one. */
const list =
  (rule: Rule): Rule =>
  (value, where, report) => {
    if (!Array.isArray(value)) return report(where, 'wants a list');
    value.forEach((entry, index) => {
      // An entry that is no object, or has no name or an empty one, is called by its place from 1:
      // a list with "icon1" and a nameless child gives "icon1" and "#2".
      rule(entry, at(where, (isObject(entry) && String(entry.name ?? '')) || `#${index + 1}`), report);
    });
  };

const shape =
  <T>(keys: Shape<T>, ...needed: Keys<T>[]): Rule =>
  (value, where, report) => {
    if (!isObject(value)) return report(where, 'wants an object');
    // Needed keys are looked for separately, because the loop below meets only the keys that the
    // value has.
    for (const key of needed) if (!(key in value)) report(where, `lacks "${String(key)}"`);
    for (const [key, entry] of Object.entries(value)) {
      // Unknown keys are complaints and are not passed over, so a misspelt key shows up instead of
      // having no effect.
      if (key in keys) keys[key as Keys<T>](entry, at(where, key), report);
      else report(where, `knows no key "${key}"`);
    }
  };

/** From and to; from null means: as it is now. */
const change =
  (rule: Rule): Rule =>
  (value, where, report) => {
    if (!Array.isArray(value) || value.length !== 2) return report(where, 'wants [from, to]');
    // Null is accepted for the first value alone; the second must always satisfy the rule.
    if (value[0] !== null) rule(value[0], where, report);
    rule(value[1], where, report);
  };

const align = oneOf('left', 'center', 'right');
const valign = oneOf('top', 'middle', 'bottom');
const form = wants(
  '"rect", "circle" or "round 8"',
  value => value === 'rect' || value === 'circle' || /^round \d+$/.test(String(value)),
);
const fill = { shape: form, color, line };
const art: Shape<Art> = { size: xy, art: text, color, line, turn: number, zoom: number };
/**
 * Keys that an item has for itself and that a child may have as well; both shapes spread them.
 */
const control = {
  mode: oneOf('push', 'check', 'radio'),
  sound: text,
  shows: oneOf('percent', 'value', 'max', 'valueMax'),
  range: numbers(3),
  reverse: flag,
  drop: text,
};

const style = shape<Style>(
  { px: number, color, bold: flag, stamped: flag, outline: line, lead: number, align, valign },
  'px',
  'color',
);

/**
 * The key `art` alone decides which form holds, as in `plainEntries` of package.ts. A picture with
 * `art` and `src` is measured as a drawn one, where `src` is an unknown key.
 */
const drawn = (value: unknown) => isObject(value) && 'art' in value;

const picture = either(
  drawn,
  shape<ArtPicture>({ ...art, grid: box, tile: flag }, 'size'),
  shape<Picture>({ ...fill, size: xy, src: text, cut: box, grid: box, tile: flag }, 'size'),
);

/**
 * A drawn clip needs a colour but may not give frames; a plain one must name its `src` and the
 * number of its frames.
 */
const clip = either(
  drawn,
  shape<ArtClip>({ size: xy, art: text, color }, 'size', 'color'),
  shape<Clip>(
    { size: xy, src: text, cut: box, frames: number, columns: number, ms: number },
    'size',
    'src',
    'frames',
  ),
);

const figure = shape<Figure>(
  { size: xy, art: text, right: flag, reach: number, fine: number, portrait: number },
  'size',
  'art',
);

/**
 * The rules for `on` and `fixed` lead back to this constant. They do so inside functions because
 * it has no value yet while the object is being built; reading it directly there would throw. Both
 * name no needed keys, so a part of a child is enough, even without `is` or `at`.
 */
const childKeys: Shape<Child> = {
  ...control,
  ...fill,
  name: text,
  is: text,
  at: numbers(2, 4),
  pivot: xy,
  anchor: flag,
  scale: xy,
  rotate: number,
  alpha: number,
  hide: flag,
  gray: flag,
  touch: off,
  solid: flag,
  max: xy,
  rel: text,
  show: text,
  on: record((value, where, report) => shape<Child>(childKeys)(value, where, report)),
  data: text,
  text,
  style: text,
  px: number,
  align,
  valign,
  auto: wants('"height", "both", "shrink" or true', v =>
    ['height', 'both', 'shrink', true].includes(v as string),
  ),
  input: oneOf('text', 'password'),
  length: number,
  prompt: text,
  icon: text,
  frame: number,
  fit: oneOf('none', 'inside', 'outside', 'free'),
  fill: oneOf('right', 'left', 'up', 'down', 'round'),
  tile: flag,
  layout: oneOf('column', 'row', 'grid', 'pages'),
  gap: xy,
  cells: text,
  fixed: list((value, where, report) => shape<Child>(childKeys)(value, where, report)),
  pick: oneOf('one', 'many'),
  fold: flag,
  scroll: oneOf('v', 'h'),
  members: texts,
  title: text,
  pages: record(number),
  link: text,
};

/**
 * The type refuses a name that is no ease, but it does not notice one that is missing from this
 * list; a new ease has to be added by hand, or sources that use it are turned down.
 */
const eases: Ease[] = [
  'linear',
  'quadIn',
  'quadOut',
  'quadInOut',
  'quartIn',
  'quartOut',
  'sineIn',
  'sineOut',
  'backOut',
];
/**
 * No key is needed, so a step may consist of a label or a sound alone.
 */
const step = shape<Step>({
  of: text,
  at: number,
  for: number,
  ease: oneOf(...eases),
  label: text,
  xy: change(xy),
  size: change(xy),
  scale: change(xy),
  alpha: change(number),
  rotate: change(number),
  color: change(color),
  frame: xy,
  show: wants('true or false', value => typeof value === 'boolean'),
  text,
  icon: text,
  play: text,
  sound: text,
});

/**
 * Children are checked with one key more than `childKeys` has: `rarity` is known only for a direct
 * child of an item, not under `on` or in a fixed cell. Here `is` and `at` are needed as well.
 */
const item = shape<Item>(
  {
    ...control,
    id: text,
    base: oneOf(
      'component',
      'window',
      'view',
      'button',
      'label',
      'progress bar',
      'scroll bar',
      'slider',
      'combo box',
    ),
    size: xy,
    controllers: record(either(Array.isArray, texts, number)),
    start: record(number),
    pivot: xy,
    full: flag,
    solid: flag,
    clip: flag,
    scroll: oneOf('v', 'h', 'vh'),
    grow: text,
    max: xy,
    children: list(shape<ChildSource>({ ...childKeys, rarity: oneOf('frame', 'name', 'light') }, 'is', 'at')),
    transitions: record(shape<TransitionFile>({ auto: flag, times: number, steps: list(step) }, 'steps')),
  },
  'id',
  'base',
  'size',
  'children',
);

/**
 * The root of all rules: checking a source goes from here down through the records. Styles,
 * pictures, clips and figures may be absent.
 */
const pack = shape<PackSource>(
  {
    package: text,
    id: text,
    styles: record(style),
    pictures: record(picture),
    clips: record(clip),
    figures: record(figure),
    items: record(item),
  },
  'package',
  'id',
  'items',
);

/** What in the form of a source is wrong, one line each. */
export function formProblems(source: unknown): string[] {
  const problems: string[] = [];
  // A fault of the source as a whole, such as `lacks "id"`, has no place and so gets no prefix.
  // Others read like "items: tips: size: wants 2 numbers", before which `problems` in check.ts
  // puts the package.
  pack(source, '', (where, complaint) => problems.push(`${where ? `${where}: ` : ''}${complaint}`));
  return problems;
}
