import { callSafely, logError } from '../framework/callbacks';
import { clock } from '../framework/clock';
import type { Press } from '../kit/input/press';
import type { KitObject } from '../kit/objects/object';

/** Two taps so close to each other, in time and in the root's units, are one double tap. */
const DOUBLE_TAP_MS = 350;
const DOUBLE_TAP_REACH = 30;

/** The last tap that began some work, on whichever button. */
let lastTap = { x: 0, y: 0, at: Number.NEGATIVE_INFINITY };

/**
 * A near server answers before the finger has come down again: the second half of a double tap would pay once more,
 * or press the button that the answer has put in that place. What code clicks is always meant.
 */
function isMeant({ id, x, y }: Press): boolean {
  if (id < 0) return true;
  const at = clock.now();
  const isNear = Math.hypot(x - lastTap.x, y - lastTap.y) < DOUBLE_TAP_REACH;
  if (isNear && at - lastTap.at < DOUBLE_TAP_MS) return false;
  lastTap = { x, y, at };
  return true;
}

/**
 * For buttons that ask the server: presses that come before the work of the last one has ended do nothing, and a
 * double tap counts once.
 */
export function onPress(button: KitObject, work: () => Promise<unknown>): void {
  let working = false;
  const run = async () => {
    working = true;
    try {
      await work();
    } finally {
      working = false;
    }
  };
  button.on('click', (press: Press) => {
    if (!working && isMeant(press)) callSafely(logError, run, undefined);
  });
}
