// Runs in the page, beside the game: makes it an error that the second half of a double tap presses something else than
// the first, which has brought it under the finger.
import type { PointData } from 'pixi.js';
import type { KitObject } from '../src/kit/objects/object';

export function watchSecondTaps(): void {
  /** From finger to finger: nobody aims anew so soon. */
  const quickMs = 300;
  const fingerWidth = 25;
  /** A finger that has moved so far has not tapped. */
  const dragged = 10;
  type Press = PointData & { readonly at: number; readonly touched: KitObject | null; clicked: boolean };
  let press: Press = { x: 0, y: 0, at: 0, touched: null, clicked: false };
  /** Of those that follow each other quickly on one place, the one that has done something. */
  let first = press;
  let lastTap = Number.NEGATIVE_INFINITY;
  let other: KitObject | null = null;

  function complain(): void {
    const names: string[] = [];
    for (let at = other; at?.carrier; at = at.carrier) names.unshift(at.name || at.itemUrl || 'ground');
    console.error(`The second half of a double tap has pressed ${names.join(' > ')}`);
  }

  function noteClick(): void {
    press.clicked = true;
  }

  const distance = (a: PointData, b: PointData) => Math.hypot(a.x - b.x, a.y - b.y);
  const isSecond = (event: PointerEvent) =>
    event.timeStamp - lastTap < quickMs && distance(event, first) < fingerWidth;

  // Both hear of the finger before the game does.
  addEventListener(
    'pointerdown',
    event => {
      other?.off('click', complain);
      press.touched?.off('click', noteClick);
      const { x, y, timeStamp: at } = event;
      press = { x, y, at, touched: touchedAt(event), clicked: false };
      press.touched?.on('click', noteClick);
      const hasMoved = first.clicked && touchedAt(first) !== first.touched;
      other = isSecond(event) && hasMoved ? press.touched : null;
      other?.on('click', complain);
    },
    true,
  );
  addEventListener(
    'pointerup',
    event => {
      const isTap = distance(event, press) < dragged && touchedAt(event) === press.touched;
      const counts = isTap || isSecond(event);
      if (!isSecond(event) || !first.clicked) first = press;
      lastTap = counts ? press.at : Number.NEGATIVE_INFINITY;
    },
    true,
  );
}
