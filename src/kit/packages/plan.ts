// An item as the factory builds it. Made from the package once, when the item is first needed.

import { planTransition, type TransitionPlan } from '../transitions/transition_plan';
import type { Item, ItemBase, PackFile } from './format';
import type { Line, TextStyle } from './line';
import { readLine, type Surroundings } from './line_reader';

export interface ControllerPlan {
  readonly name: string;
  readonly pages: readonly string[];
  /**
   * Index of the page shown at first, 0 unless the item gives one.
   */
  readonly start: number;
}

export interface TiePlan {
  /** A sibling; the parent when empty. */
  readonly to: string;
  /**
   * The part before the colon, kept as text.
   */
  readonly how: string;
}

export interface ChildPlan {
  readonly name: string;
  /** A kind ("text"), or the address of a placed item. */
  readonly is: string;
  /**
   * Already read, with the terms of its conditions resolved against this item's controllers.
   */
  readonly line: Line;
  readonly ties: readonly TiePlan[];
}

export interface ItemPlan {
  /**
   * Tells an item from a picture or a clip among the entries of a package.
   */
  readonly kind: 'item';
  /** "ui://h0wjse80oyg8z" */
  readonly url: string;
  /** "ui://basic/btn_function1" */
  readonly namedUrl: string;
  /** "basic/btn_function1" */
  readonly path: string;
  readonly base: ItemBase;
  readonly width: number;
  readonly height: number;
  /** The item's own values. */
  readonly line: Line;
  readonly full: boolean;
  readonly clip: boolean;
  /**
   * Name of the child that sets the size; empty when there is none.
   */
  readonly grow: string;
  readonly controllers: readonly ControllerPlan[];
  readonly children: readonly ChildPlan[];
  readonly transitions: readonly TransitionPlan[];
}

function planControllers(item: Item): ControllerPlan[] {
  // A controller given as a count gets its indices as page names: 2 becomes "0" and "1".
  return Object.entries(item.controllers ?? {}).map(([name, pages]) => ({
    name,
    pages: Array.isArray(pages) ? pages : Array.from({ length: pages }, (_, index) => String(index)),
    start: item.start?.[name] ?? 0,
  }));
}

/** "wh b:top" */
function planTies(text: string | undefined): TiePlan[] {
  if (!text) return [];
  // "wh b:top" gives two ties: "wh" to the parent, as nothing follows it, and "b" to the sibling
  // "top".
  return text.split(' ').map(tie => {
    const [how = '', to = ''] = tie.split(':');
    return { how, to };
  });
}

export function planItem(
  pack: PackFile,
  name: string,
  item: Item,
  style: (name: string) => TextStyle,
): ItemPlan {
  // Page names in the children's conditions belong to this item's controllers, not to those of the
  // placed items.
  const around: Surroundings = { controllers: item.controllers, style };
  const { size, pivot, solid, scroll, max, mode, sound, shows, range, reverse, drop } = item;
  return {
    kind: 'item',
    url: `ui://${pack.id}${item.id}`,
    namedUrl: `ui://${pack.package}/${name}`,
    path: `${pack.package}/${name}`,
    base: item.base,
    width: size[0],
    height: size[1],
    line: {
      at: [0, 0, ...size],
      ...defined({ pivot, solid, scroll, max, mode, sound, shows, range, reverse, drop }),
    },
    full: item.full ?? false,
    clip: item.clip ?? false,
    grow: item.grow ?? '',
    controllers: planControllers(item),
    children: item.children.map(child => ({
      name: child.name ?? '',
      is: child.is.includes('/') ? `ui://${child.is}` : child.is,
      line: readLine(child, around),
      ties: planTies(child.rel),
    })),
    transitions: Object.entries(item.transitions ?? {}).map(([key, file]) => planTransition(key, file)),
  };
}

function defined<T extends object>(values: T): Partial<T> {
  // Only undefined is dropped, since a key that is there counts in a Line; false and 0 stay.
  return Object.fromEntries(Object.entries(values).filter(([, value]) => value !== undefined)) as Partial<T>;
}
