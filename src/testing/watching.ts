// What a test waits for and reads, as a player does.
import { vi } from 'vitest';
import { nextFrame } from '../engine/testing';
import { type Screen, ScreenManager } from '../framework/screens';
import { TipToaster } from '../framework/tips';

/** Sockets and files take real time, and much of it on a busy machine. */
const PATIENCE_MS = 30_000;

/** Runs frames until there is something. */
export async function waitFor<T>(find: () => T | null | undefined | false): Promise<T> {
  const end = performance.now() + PATIENCE_MS;
  for (;;) {
    const found = find();
    if (found) return found;
    if (performance.now() > end) {
      const error = new Error('This never came');
      // What "this" is stands in the line that waits: the test runner shows the first of the trace.
      Error.captureStackTrace(error, waitFor);
      throw error;
    }
    await nextFrame();
  }
}

/** Runs frames until the promise has ended. The server's answers take real time, which is not counted in frames. */
export function ended<T>(promise: Promise<T>): Promise<T> {
  let done = false;
  const end = () => {
    done = true;
  };
  promise.then(end, end);
  // Not awaited here, or this line would come first in the trace.
  return waitFor(() => done).then(() => promise);
}

/** The screen of this class, when it has opened. */
export function screenOf<T extends Screen>(screenClass: { readonly URL: string; new (): T }): Promise<T> {
  return waitFor(() => {
    const screen = ScreenManager.inst.getView<T>(screenClass.URL);
    return screen?.isShow() && !ScreenManager.inst.isBusy(screen.name) && screen;
  });
}

/** What the player reads; he presses every button at once. */
export function readTips(): string[] {
  const texts: string[] = [];
  const note = (text: string) => void texts.push(text);
  vi.spyOn(TipToaster.inst, 'tip').mockImplementation(note);
  vi.spyOn(TipToaster.inst, 'alert').mockImplementation(async text => note(text));
  return texts;
}
