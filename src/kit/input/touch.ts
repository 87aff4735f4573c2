import type { ScrollPane } from '../lists/scroll_pane';
import type { Component } from '../objects/component';
import type { KitObject } from '../objects/object';
import { scene } from '../objects/scene';
import { chainOf, climb, Finger } from './press';

/** A finger that is down, where it is on the screen, and the objects that hear of it. */
interface Contact {
  readonly press: Finger;
  readonly chain: readonly KitObject[];
  readonly startX: number;
  readonly startY: number;
  x: number;
  y: number;
  pane: ScrollPane | null;
}

const contacts = new Map<number, Contact>();
const tapId = 0;

/** What lies on top at this place of the screen. */
function hitAt(x: number, y: number): KitObject | null {
  for (const layer of [...scene.layers].reverse()) {
    const hit = layer.hitTest({ x, y }, layer.node.parent);
    if (hit) return hit;
  }
  return null;
}

function inRootUnits(x: number, y: number): { x: number; y: number } {
  const root = scene.layers[0];
  if (!root) return { x, y };
  return { x: (x - root.node.x) / root.scaleX, y: (y - root.node.y) / root.scaleY };
}

function topPopup(): Component | null {
  for (const layer of [...scene.layers].reverse()) {
    const popup = layer.children.findLast(
      child => (child as Component).popup && child.shown && !child.hidden,
    );
    if (popup) return popup as Component;
  }
  return null;
}

function isOutside(popup: Component, x: number, y: number, chain: readonly KitObject[]): boolean {
  if (chain.includes(popup)) return false;
  const root = inRootUnits(x, y);
  const point = popup.fromRoot(root.x, root.y);
  return point.x < 0 || point.y < 0 || point.x >= popup.width || point.y >= popup.height;
}

function startScrolling(contact: Contact): void {
  const { press, chain, startX, startY, x, y } = contact;
  const pane = chain
    .map(object => (object as Component).scroll)
    .find(scroll => scroll?.takesDrag(x - startX, y - startY));
  if (!pane) return;
  contact.pane = pane;
  press.dropped = true;
  for (const object of chain) if (!object.disposed) object.dropPress();
  pane.dragBegin(press);
}

function finish(id: number, canceled: boolean): void {
  const contact = contacts.get(id);
  if (!contact) return;
  contacts.delete(id);
  const { press, chain, pane, x, y } = contact;
  press.canceled = canceled;
  pane?.dragEnd(press);
  const sameObject = !canceled && !press.dropped && hitAt(x, y) === press.target;
  climb(chain, 'touchEnd', press);
  if (sameObject && !press.target.disposed) climb(chain, 'click', press);
}

/** Where the host reports fingers, in units of the visible screen. */
export const touch = {
  begin(id: number, x: number, y: number): void {
    finish(id, true);
    const target = hitAt(x, y);
    const chain = target ? chainOf(target) : [];
    const popup = topPopup();
    const outside = popup !== null && isOutside(popup, x, y, chain);
    if (outside) popup.emit('outside');
    if (!target) return;
    const at = inRootUnits(x, y);
    const press = new Finger(id, target, at.x, at.y);
    press.outside = outside;
    contacts.set(id, { press, chain, startX: x, startY: y, x, y, pane: null });
    climb(chain, 'touchBegin', press);
  },

  move(id: number, x: number, y: number): void {
    const contact = contacts.get(id);
    if (!contact) return;
    const { press, chain } = contact;
    contact.x = x;
    contact.y = y;
    Object.assign(press, inRootUnits(x, y));
    if (contact.pane) contact.pane.dragMove(press);
    else if (!press.claimed) startScrolling(contact);
    climb(chain, 'touchMove', press);
  },

  end(id: number): void {
    finish(id, false);
  },

  /** The mouse wheel is turned: the innermost content under the mouse that can move so far does. */
  wheel(x: number, y: number, dx: number, dy: number): void {
    const target = hitAt(x, y);
    if (target) chainOf(target).some(object => (object as Component).scroll?.wheel(dx, dy));
  },

  /** The host has taken the finger away; nothing is clicked. */
  cancel(id: number): void {
    finish(id, true);
  },

  /** Touches the middle of the object and answers what was hit. */
  tap(object: KitObject): KitObject | null {
    const root = scene.layers[0];
    const centre = object.toRoot(object.width / 2, object.height / 2);
    const x = centre.x * (root?.scaleX ?? 1) + (root?.node.x ?? 0);
    const y = centre.y * (root?.scaleY ?? 1) + (root?.node.y ?? 0);
    const hit = hitAt(x, y);
    touch.begin(tapId, x, y);
    touch.end(tapId);
    return hit;
  },
};
