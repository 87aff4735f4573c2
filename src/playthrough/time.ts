// The time of a playthrough. None passes while the server answers, so a seed plays the same on any machine.
import { isAnswerDue } from '../core/network/calls';
import { SConn } from '../core/network/sconn';
import { nextTask, runFrames } from '../engine/testing';
import { testClock } from '../framework/testing';

/** A slow phone's. */
const FRAME_SEC = 1 / 30;
const LONGEST_WAIT_SEC = 900;
const NIGHT_HOURS = 23;

async function frame(): Promise<void> {
  await runFrames(testClock, FRAME_SEC, FRAME_SEC);
  while (isAnswerDue() && !SConn.inst.repair) await nextTask();
}

export async function passUntil(reached: () => boolean): Promise<void> {
  for (let waited = 0; !reached(); waited += FRAME_SEC) {
    if (waited > LONGEST_WAIT_SEC) throw new Error('The game is stuck');
    await frame();
  }
}

export function pass(seconds: number): Promise<void> {
  const end = testClock.now() + 1000 * seconds;
  return passUntil(() => testClock.now() >= end);
}

/** The game stays open, and the phone sleeps; the first pings of the morning bring the new day. */
export async function passNight(): Promise<void> {
  testClock.advance(NIGHT_HOURS * 3600_000);
  await pass(10);
}
