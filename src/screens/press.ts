import { callSafely, logError } from '../framework/callbacks';
import type { Press } from '../kit/input/press';
import type { KitObject } from '../kit/objects/object';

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
  button.on('click', ({ again }: Press) => {
    if (!working && !again) callSafely(logError, run, undefined);
  });
}

/** The button whose steps are under way. */
let stepping: KitObject | null = null;

/**
 * For buttons that are meant to be tapped again and again: every tap is a step of its own, and begins when the last one
 * has ended. After one that answers false those that wait are forgotten, or each would tell again what the player lacks.
 */
export function onEveryPress(button: KitObject, step: () => Promise<boolean>): void {
  let due = 0;
  const run = async () => {
    stepping = button;
    try {
      while (due > 0 && (await step())) due--;
    } finally {
      due = 0;
      stepping = null;
    }
  };
  button.on('click', () => {
    if (due++ === 0) callSafely(logError, run, undefined);
  });
}

/** Whether that place of the root belongs to a button that takes further taps while the server is asked for the last. */
export function takesFurtherPress(x: number, y: number): boolean {
  if (!stepping || stepping.disposed) return false;
  const place = stepping.fromRoot(x, y);
  return place.x >= 0 && place.y >= 0 && place.x < stepping.width && place.y < stepping.height;
}
