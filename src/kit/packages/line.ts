// Package lines as the classes read them: colours as numbers, styles looked up, conditions taken apart.
import type { Box, Child, XY } from './format';

/** The look of a text. One object for each style, so what is derived from it can be kept with it. */
export interface TextStyle {
  readonly px: number;
  readonly color: number;
  readonly bold: boolean;
  readonly stamped: boolean;
  /** Width of the outline, 0 without. */
  readonly outline: number;
  readonly outlineColor: number;
  /** Extra line height. */
  readonly lead: number;
  readonly align: 'left' | 'center' | 'right';
  readonly valign: 'top' | 'middle' | 'bottom';
}

/** A controller of the item and the pages on which the term holds. */
export interface Term {
  readonly controller: string;
  readonly pages: readonly number[];
}

/** What an object looks like on some pages. Of the cases that hold, later ones win. */
export interface PageRules {
  /** The controllers that the cases ask. */
  readonly controllers: readonly string[];
  /** What the object has where no case holds, as far as the package tells. */
  readonly rest: Line;
  /** Other keys that the cases set: there the object keeps what it has at first. */
  readonly kept: readonly (keyof Line)[];
  readonly cases: readonly { readonly when: readonly Term[]; readonly values: Line }[];
}

/** The keys that are taken over as the package has them. */
type Plain = Pick<
  Child,
  | 'pivot'
  | 'anchor'
  | 'scale'
  | 'rotate'
  | 'alpha'
  | 'hide'
  | 'solid'
  | 'max'
  | 'data'
  | 'text'
  | 'px'
  | 'align'
  | 'valign'
  | 'auto'
  | 'input'
  | 'length'
  | 'prompt'
  | 'icon'
  | 'frame'
  | 'fit'
  | 'fill'
  | 'tile'
  | 'layout'
  | 'gap'
  | 'cells'
  | 'pick'
  | 'fold'
  | 'members'
  | 'title'
  | 'pages'
  | 'mode'
  | 'sound'
  | 'shows'
  | 'range'
  | 'reverse'
  | 'drop'
>;

/**
 * Some values for an object: those of its item, of the line that places it, or of a page. Only the keys that
 * are there count.
 */
export interface Line extends Plain {
  is?: string;
  at?: XY | Box;
  color?: number;
  gray?: boolean;
  touch?: boolean;
  style?: TextStyle;
  scroll?: 'v' | 'h' | 'vh';
  shape?: 'rect' | 'circle' | 'round';
  /** Radius of a "round" shape's corners. */
  corner?: number;
  /** Width of the outline. */
  line?: number;
  lineColor?: number;
  /** The cells that the package itself puts into a list. */
  fixed?: readonly Line[];
  link?: readonly Term[];
  show?: readonly Term[];
  on?: PageRules;
}
