// The form of a screen package, "ui/<name>". One line for each child, transition step, style and picture.
// Sources lie in assets/ui; the generator checks them against these types and puts their pictures into atlases.
import type { Ease } from '../../framework/tweens';

export type HexColor = `#${string}`;
export type XY = [number, number];
export type Box = [number, number, number, number];
/** "page=0,2 more=1": every term must hold; a page is a number or a name. */
export type Cond = string;

export type ItemBase =
  | 'component'
  | 'window'
  | 'view'
  | 'button'
  | 'label'
  | 'progress bar'
  | 'scroll bar'
  | 'slider'
  | 'combo box';

export interface PackFile {
  package: string;
  id: string;
  styles?: Record<string, Style>;
  pictures?: Record<string, Picture>;
  clips?: Record<string, Clip>;
  items: Record<string, Item>;
}

/** The look of a text; `lead` is extra line height. */
export interface Style {
  px: number;
  color: HexColor;
  bold?: true;
  /** For numbers and a few known words that are many or change all the time: see text_stamps.ts. */
  stamped?: true;
  outline?: `${HexColor} ${number}`;
  lead?: number;
  align?: 'left' | 'center' | 'right';
  valign?: 'top' | 'middle' | 'bottom';
}

export interface Fill {
  shape?: 'rect' | 'circle' | `round ${number}`;
  color?: HexColor;
  line?: `${HexColor} ${number}`;
}

/**
 * Part of the picture `src`, or drawn from its shape when there is none; a line without a colour is a frame.
 * `cut` counts the pixels of `src`, which may be finer than `size`; `grid` names the left, top, right and bottom
 * edges that never stretch.
 */
export type Picture = Fill & { size: XY; src?: string; cut?: Box; grid?: Box; tile?: true };

/** Frames of equal size, row by row in the sheet `src`, or in the part `cut` of it. */
export interface Clip {
  size: XY;
  src: string;
  cut?: Box;
  frames: number;
  columns?: number;
  /** Length of a frame; 50 unless given. */
  ms?: number;
}

export interface Control {
  mode?: 'push' | 'check' | 'radio';
  sound?: string;
  shows?: 'percent' | 'value' | 'max' | 'valueMax';
  /** Minimum, maximum, value. */
  range?: [number, number, number];
  reverse?: true;
  /** The drop-down item of a combo box. */
  drop?: string;
}

export type Item = {
  id: string;
  base: ItemBase;
  size: XY;
  controllers?: Record<string, number | string[]>;
  start?: Record<string, number>;
  pivot?: XY;
  full?: true;
  solid?: true;
  clip?: true;
  scroll?: 'v' | 'h' | 'vh';
  /** The child with which the item grows and shrinks. */
  grow?: string;
  max?: XY;
} & Control & { children: Child[]; transitions?: Record<string, TransitionFile> };

export interface TransitionFile {
  auto?: true;
  times?: number;
  steps: Step[];
}

export interface Look {
  pivot: XY;
  anchor: true;
  scale: XY;
  rotate: number;
  alpha: number;
  color: HexColor;
  hide: true;
  gray: true;
  touch: false;
  solid: true;
  max: XY;
  rel: string;
  show: Cond;
  on: Record<Cond, Partial<Child>>;
  data: string;
}

export interface TextLook {
  text: string;
  style: string;
  px: number;
  align: Style['align'];
  valign: Style['valign'];
  auto: 'height' | 'both' | 'shrink';
  input: 'text' | 'password';
  length: number;
  prompt: string;
}

export interface PicLook {
  icon: string;
  frame: number;
  fit: 'none' | 'inside' | 'outside' | 'free';
  fill: 'right' | 'left' | 'up' | 'down' | 'round';
  tile: true;
}

export interface ListLook {
  layout: 'column' | 'row' | 'grid' | 'pages';
  gap: XY;
  cells: string;
  fixed: Partial<Child>[];
  pick: 'one' | 'many';
  fold: true;
  scroll: 'v' | 'h';
  members: string[];
}

export interface Placed {
  title: string;
  pages: Record<string, number>;
  link: string;
}

/** `is`: a kind ("text", "rich text", "loader", "list", "graph", "movie clip", "image", "group") or a placed item. */
export type Child = { name?: string; is: string; at: XY | Box } & Partial<
  Look & Omit<TextLook, 'auto'> & Omit<PicLook, 'fill'> & Fill & ListLook & Placed & Control
> & { auto?: TextLook['auto'] | true; fill?: PicLook['fill'] };

export interface Step {
  of?: string;
  at?: number;
  for?: number;
  ease?: Ease;
  label?: string;
  xy?: [XY | null, XY];
  size?: [XY | null, XY];
  scale?: [XY | null, XY];
  alpha?: [number | null, number];
  rotate?: [number | null, number];
  color?: [HexColor | null, HexColor];
  frame?: [number, number];
  show?: boolean;
  text?: string;
  icon?: string;
  play?: string;
  sound?: string;
}

/**
 * What a source may write and the generator replaces:
 * - a picture with `art` shows an icon of the collection "game-icons", in `color` (white unless given) and with
 *   an outline `line`, turned clockwise by `turn` degrees, `zoom` times as large as fits; it gets its place in
 *   the package's atlas. With a capital letter, `art` names an ornament or a thing of tools/art instead;
 * - a clip with `art` shows that effect of tools/art/effects in its `color`;
 * - a figure gives the clips "<name>_idle", "<name>_walk" and "<name>_atk";
 * - a child with `rarity` takes its colour from the page of its item's controller `rare`: tools/screens/rarity.ts.
 */
export type PackSource = Omit<PackFile, 'pictures' | 'clips' | 'items'> & {
  items: Record<string, ItemSource>;
  pictures?: Record<string, Picture | ArtPicture>;
  clips?: Record<string, Clip | ArtClip>;
  figures?: Record<string, Figure>;
};

export type ItemSource = Omit<Item, 'children'> & { children: ChildSource[] };
export type ChildSource = Child & { rarity?: 'frame' | 'name' | 'light' };

export interface Art {
  size: XY;
  art: string;
  color?: HexColor;
  line?: Fill['line'];
  turn?: number;
  zoom?: number;
}

export type ArtPicture = Art & { grid?: Box; tile?: true };

export interface ArtClip {
  size: XY;
  art: string;
  color: HexColor;
}

/** One of tools/art/figures. It looks left in the clips, unless `right`. */
export interface Figure {
  size: XY;
  art: string;
  right?: true;
  /** Room that its attack needs on each side. */
  reach?: number;
  /** Pixels for one unit, where it is shown larger than others; `portrait` for its idle clip alone. */
  fine?: number;
  portrait?: number;
}
