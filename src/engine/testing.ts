// Frames driven by hand, for tests.
import { type ManualClock, testClock } from '../framework/testing';
import { Scheduler } from './scheduler';

const frame = 1 / 60;
const longestWait = 60;

/** Lets everything go on that was awaited, as a page does between two frames. */
export function nextTask(): Promise<void> {
  return new Promise(resolve => {
    if (typeof setImmediate === 'function') setImmediate(resolve);
    else setTimeout(resolve);
  });
}

/** Runs frames until this many seconds of game time have passed. */
export async function runFrames(clock: ManualClock, seconds: number, step = frame): Promise<void> {
  const count = Math.ceil(seconds / step - 1e-6);
  for (let done = 0; done < count; done++) {
    clock.advance(step * 1000);
    Scheduler.inst.step(step);
    await nextTask();
  }
}

/** Whether files are being read or connections opened. */
function awaitsSystem(): boolean {
  return (globalThis.process?.getActiveResourcesInfo?.() ?? []).some(kind => /Req|Connect/.test(kind));
}

/** Runs a frame. Files and connections come first: they take real time, and no game time passes for it. */
export async function nextFrame(): Promise<void> {
  while (awaitsSystem()) await nextTask();
  await runFrames(testClock, frame);
}

/** Runs frames until the promise has ended, and gives what it gave. */
export async function settle<T>(promise: Promise<T>): Promise<T> {
  let ended = false;
  const end = () => {
    ended = true;
  };
  promise.then(end, end);
  await nextTask();
  for (let passed = 0; !ended; passed += frame) {
    if (passed > longestWait) throw new Error(`Still waiting after ${longestWait} s of game time`);
    await nextFrame();
  }
  return promise;
}
