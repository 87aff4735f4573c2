import { clock } from '../../framework/clock';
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
  readonly startedAt: number;
  x: number;
  y: number;
  pane: ScrollPane | null;
}

/** Two taps so close to each other, in time and in the root's units, are one double tap. */
const DOUBLE_TAP_MS = 350;
const DOUBLE_TAP_REACH = 30;
/** Whoever taps on so soon has not looked yet what his first tap has brought under the finger. */
const GLANCE_MS = 300;

/** The last click, where it was on the screen, and when its finger was lifted. */
let lastClick: { target: KitObject; x: number; y: number; at: number } | null = null;
/** When the last click ended that was no second half of a double tap. */
let lastAccepted = Number.NEGATIVE_INFINITY;
/** When the last tap began that was blind. */
let lastBlindTap = Number.NEGATIVE_INFINITY;

const contacts = new Map<number, Contact>();
const tapId = 0;

/** What lies on top at this place of the screen. An object that ignores taps stands for all that it holds. */
function hitAt(x: number, y: number): KitObject | null {
  for (const layer of [...scene.layers].reverse()) {
    const hit = layer.hitTest({ x, y }, layer.node.parent);
    if (hit) return chainOf(hit).find(object => object.ignoresTaps) ?? hit;
  }
  return null;
}

function inRootUnits(x: number, y: number): { x: number; y: number } {
  const root = scene.layers[0];
  if (!root) return { x, y };
  return { x: (x - root.node.x) / root.scaleX, y: (y - root.node.y) / root.scaleY };
}

/**
 * Whether a tap that begins then and there is meant for what the last click has taken from under the finger. Such a tap
 * shall not press what lies there instead.
 */
function isBlind(x: number, y: number, at: number): boolean {
  if (!lastClick) return false;
  if (at - lastClick.at >= DOUBLE_TAP_MS && at - lastBlindTap >= GLANCE_MS) return false;
  const from = inRootUnits(lastClick.x, lastClick.y);
  const to = inRootUnits(x, y);
  const isNear = Math.hypot(to.x - from.x, to.y - from.y) < DOUBLE_TAP_REACH;
  return isNear && hitAt(lastClick.x, lastClick.y) !== lastClick.target;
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

/** No click will come of it. */
function drop({ press, chain }: Contact): void {
  press.dropped = true;
  for (const object of chain) if (!object.disposed) object.dropPress();
}

function startScrolling(contact: Contact): void {
  const { press, chain, startX, startY, x, y } = contact;
  const pane = chain
    .map(object => (object as Component).scroll)
    .find(scroll => scroll?.takesDrag(x - startX, y - startY));
  if (!pane) return;
  contact.pane = pane;
  drop(contact);
  pane.dragBegin(press);
}

function finish(id: number, canceled: boolean, at = clock.now()): void {
  const contact = contacts.get(id);
  if (!contact) return;
  contacts.delete(id);
  const { press, chain, pane, x, y, startedAt } = contact;
  press.canceled = canceled;
  pane?.dragEnd(press);
  const isTap = !canceled && !press.dropped && !isBlind(x, y, startedAt) && hitAt(x, y) === press.target;
  climb(chain, 'touchEnd', press);
  if (isTap && !press.target.disposed) click(contact, at);
}

function click({ press, chain, x, y, startedAt }: Contact, at: number): void {
  const { target } = press;
  press.again = lastClick?.target === target && startedAt - lastAccepted < DOUBLE_TAP_MS;
  if (!press.again) lastAccepted = at;
  lastClick = { target, x, y, at };
  // Of two fingers on two buttons only the first one lifted counts.
  for (const other of contacts.values()) if (other.press.target !== target) drop(other);
  climb(chain, 'click', press);
}

/** Where the host reports fingers, in units of the visible screen. */
export const touch = {
  begin(id: number, x: number, y: number, at = clock.now()): void {
    finish(id, true);
    const blind = isBlind(x, y, at);
    if (blind) lastBlindTap = at;
    const target = hitAt(x, y);
    const hearers = target ? chainOf(target) : [];
    // What has come under a blind finger cannot be pressed, but scrolled.
    const chain = blind ? hearers.filter(object => (object as Component).scroll) : hearers;
    const popup = topPopup();
    const outside = !blind && popup !== null && isOutside(popup, x, y, chain);
    if (outside) popup.emit('outside');
    if (!target) return;
    const place = inRootUnits(x, y);
    const press = new Finger(id, target, place.x, place.y);
    press.outside = outside;
    press.dropped = blind || target.ignoresTaps;
    contacts.set(id, { press, chain, startX: x, startY: y, startedAt: at, x, y, pane: null });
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

  end(id: number, at?: number): void {
    finish(id, false, at);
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
