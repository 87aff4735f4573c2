// Runs in the page, before the game: tells what a player sees on the canvas. The renderer hands itself over to whoever
// waits for it under this name, so the game has nothing in it for its tests.
import type { Application, Container, PointData } from 'pixi.js';
import type { Flat } from '../src/engine/flat';
import type { Button } from '../src/kit/controls/button';
import type { KitObject } from '../src/kit/objects/object';

/** What the stage holds: the nodes of screen objects, and those of the loading display. */
type Node = Container & { screenObject?: KitObject & Partial<Button> & { text?: string }; text?: string };

declare global {
  /** Where on the page the object with this name or text is, when it stands still and a finger reaches it. */
  var findOnScreen: (wanted: string) => PointData | null;
  /** All texts of the screen, from back to front; "✓" stands before what is ticked. */
  var readScreen: () => string;
  /** What a finger would touch there. */
  var touchedAt: (point: PointData) => KitObject | null;
  /** The layers on which screens lie, from back to front; none while the page loads. */
  var layersOnStage: () => KitObject[];
}

export function openEyes(): void {
  let app: Application | undefined;
  const lastLooks = new Map<string, string>();
  globalThis.__PIXI_APP_INIT__ = started => {
    app = started as Application;
  };

  const isDrawn = (node: Node): boolean => node.visible && node.alpha > 0.1;

  function textOf({ screenObject, text = '' }: Node): string {
    const ticked = screenObject?.mode === 'check' && screenObject.selected;
    return ticked ? '✓' : (screenObject?.text ?? text);
  }

  /** All nodes that are drawn, from front to back. */
  function* drawnNodes(node: Node | undefined): Generator<Node> {
    if (!node || !isDrawn(node)) return;
    for (const child of node.children.toReversed()) yield* drawnNodes(child);
    yield node;
  }

  /** From back to front. What a flat node draws can be read, but is not on the stage and has no place to be found at. */
  function textsOf(node: (Node & Partial<Pick<Flat, 'content'>>) | undefined): string[] {
    if (!node || !isDrawn(node)) return [];
    return [textOf(node), ...(node.content ?? node).children.flatMap(textsOf)];
  }

  function middleOf(node: Node): PointData {
    const { screenObject } = node;
    if (screenObject) return node.toGlobal({ x: screenObject.width / 2, y: screenObject.height / 2 });
    const { x, y, width, height } = node.getBounds();
    return { x: x + width / 2, y: y + height / 2 };
  }

  function contains(outer: KitObject, inner: KitObject): boolean {
    let at: KitObject | null = inner;
    while (at && at !== outer) at = at.carrier;
    return at === outer;
  }

  /** Whether something that takes touches lies over the node. */
  function isCovered(node: Node, point: PointData, nodes: readonly Node[]): boolean {
    const touched = touchedAt(point);
    if (!touched || (node.screenObject && contains(node.screenObject, touched))) return false;
    return nodes.indexOf(touched.node) < nodes.indexOf(node);
  }

  function look(wanted: string): (PointData & { alpha: number }) | null {
    const nodes = [...drawnNodes(app?.stage)];
    for (const node of nodes) {
      if (node.screenObject?.name !== wanted && !textOf(node).includes(wanted)) continue;
      // A screen may be drawn before its buttons take touches.
      if (node.screenObject?.mode && node.screenObject.parent?.touchable === false) continue;
      const point = middleOf(node);
      if (!app?.screen.contains(point.x, point.y) || isCovered(node, point, nodes)) continue;
      const zoom = innerWidth / app.screen.width;
      return { x: point.x * zoom, y: point.y * zoom, alpha: node.getGlobalAlpha(false) };
    }
    return null;
  }

  globalThis.layersOnStage = () =>
    (app?.stage.children ?? []).flatMap(({ children }) =>
      children.flatMap((node: Node) => node.screenObject ?? []),
    );

  globalThis.touchedAt = point => {
    for (const layer of layersOnStage().reverse()) {
      const touched = layer.hitTest(point, layer.node.parent);
      if (touched) return touched;
    }
    return null;
  };

  globalThis.findOnScreen = wanted => {
    const found = look(wanted);
    const present = JSON.stringify(found);
    const rests = lastLooks.get(wanted) === present;
    lastLooks.set(wanted, present);
    return rests ? found : null;
  };

  globalThis.readScreen = () => textsOf(app?.stage).filter(Boolean).join(' ');
}
