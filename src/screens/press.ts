import { callSafely, logError } from '../framework/callbacks';
import type { KitObject } from '../kit/objects/object';

/** For buttons that ask the server: presses that come before the work of the last one has ended do nothing. */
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
  button.on('click', () => {
    if (!working) callSafely(logError, run, undefined);
  });
}
