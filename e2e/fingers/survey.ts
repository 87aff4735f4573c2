// What fingers can reach and eyes can read, all at once. `survey` is sent into the page as text: it uses nothing from
// outside itself.
import type { Container, PointData } from 'pixi.js';
import type { ScrollPane } from '../../src/kit/lists/scroll_pane';
import type { KitObject } from '../../src/kit/objects/object';

/** Something that takes touches, and a point of the stage where it does. */
export interface Target extends PointData {
  /** The names that lead to it, from its screen on: the same whenever it is met again. */
  readonly path: string;
  readonly use: 'tap' | 'drag' | 'type';
}

export interface Writing {
  readonly path: string;
  /** After the text's own parser. */
  readonly text: string;
  /** Whether the kit's tags in it become colours, links and pictures. */
  readonly readsTags: boolean;
}

export interface Survey {
  readonly targets: Target[];
  readonly writings: Writing[];
}

/** What texts, sliders and scrolling components have beyond any object. */
type Thing = KitObject & {
  text?: string;
  parser?: ((text: string) => string) | null;
  readsTags?: boolean;
  input?: boolean;
  whole?: boolean;
  scroll?: ScrollPane | null;
};

/** `layers` from back to front. */
export function survey(layers: readonly KitObject[], width: number, height: number): Survey {
  const found: Survey = { targets: [], writings: [] };
  /** Later cells of a list count as one, or a full bag would keep the fingers for ever. */
  const cellsApart = 6;
  /** As shares of the object's size. */
  const spots = [0.5, 0.15, 0.85].flatMap(y => [0.5, 0.15, 0.85].map(x => ({ x, y })));
  /** Of what lies behind a window no more may be free. */
  const corner = { x: 4, y: height - 4 };

  function touchedAt(point: PointData): KitObject | null {
    for (const layer of layers.toReversed()) {
      const touched = layer.hitTest(point, layer.node.parent);
      if (touched) return touched;
    }
    return null;
  }

  function reach(thing: Thing): PointData | undefined {
    return spots
      .map(({ x, y }): PointData => thing.node.toGlobal({ x: x * thing.width, y: y * thing.height }))
      .concat([corner])
      .find(({ x, y }) => x > 0 && y > 0 && x < width && y < height && touchedAt({ x, y }) === thing);
  }

  function note(thing: Thing, path: string): void {
    const { text, parser, input, scroll } = thing;
    if (text && parser !== undefined && !input) {
      found.writings.push({ path, text: parser?.(text) ?? text, readsTags: !!(parser || thing.readsTags) });
    }
    if (scroll) {
      // A drag may begin on a cell.
      const point = thing.node.toGlobal({ x: thing.width / 2, y: thing.height / 2 });
      let touched = touchedAt(point);
      while (touched && touched !== thing) touched = touched.carrier;
      if (touched) found.targets.push({ path, x: point.x, y: point.y, use: 'drag' });
      return;
    }
    const takesTouches = thing.solid || ['click', 'touchBegin', 'link'].some(event => thing.listens(event));
    const point = takesTouches && reach(thing);
    const use = input ? 'type' : thing.whole === undefined ? 'tap' : 'drag';
    if (point) found.targets.push({ path, x: point.x, y: point.y, use });
  }

  function nameOf({ name, itemUrl, parent }: Thing, index: number): string {
    const isCell = parent !== null && 'itemCount' in parent;
    return name || (isCell ? `cell ${Math.min(index, cellsApart)}` : itemUrl || 'ground');
  }

  function visit(node: Container & { screenObject?: Thing }, above: string, index: number): void {
    if (!node.visible || node.alpha === 0) return;
    const thing = node.screenObject;
    let path = above;
    if (thing) {
      const name = nameOf(thing, index);
      path = above ? `${above} > ${name}` : name;
      note(thing, path);
    }
    for (const [at, child] of node.children.entries()) visit(child, path, at);
  }

  for (const layer of layers) for (const node of layer.node.children) visit(node, '', 0);
  return found;
}
