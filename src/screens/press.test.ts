/*
 * Taps buttons on a clock that moves only when told, to check how `onPress` drops taps and
 * `onEveryPress` queues them.
 */
import '../kit/headless';
import { expect, test, vi } from 'vitest';
import { nextTask } from '../engine/testing';
import { Deferred } from '../framework/async';
import { testClock } from '../framework/testing';
import { Button } from '../kit/controls/button';
import { touch } from '../kit/input/touch';
import { Root } from '../kit/objects/root';
import { onEveryPress, onPress } from './press';

function newButton(): Button {
  const button = Root.inst.addChild(new Button());
  button.setSize(50, 50);
  return button;
}

test('however fast the server answers, a double tap pays once, and steady taps pay on', async () => {
  const pay = vi.fn(async () => {});
  const button = newButton();
  onPress(button, pay);
  // Pause before the tap, then payments so far. A tap 330 after a first one still makes a double
  // tap, but the one after that starts a new pair, so steady taps pay every second time.
  for (const [pause, payments] of [
    [1000, 1],
    [150, 1],
    [330, 2],
    [330, 2],
    [330, 3],
  ]) {
    testClock.advance(pause);
    touch.tap(button);
    // Lets the work end, so that only the double tap rule can hold back the next tap.
    await nextTask();
    expect(pay).toHaveBeenCalledTimes(payments);
  }
});

test('each tap on a button for steps is one, in turn, until a step fails', async () => {
  const steps: Deferred<boolean>[] = [];
  const button = newButton();
  onEveryPress(button, () => {
    const step = new Deferred<boolean>();
    steps.push(step);
    return step.promise;
  });
  const answer = async (done: boolean) => {
    steps.at(-1)?.resolve(done);
    await nextTask();
    return steps.length;
  };
  testClock.advance(1000);
  for (let taps = 0; taps < 5; taps++) touch.tap(button);
  expect(steps).toHaveLength(1);
  // Two steps succeed and each starts the next; the third fails, and the two taps still waiting
  // are dropped.
  expect([await answer(true), await answer(true), await answer(false)]).toEqual([2, 3, 3]);
  touch.tap(button);
  expect(steps).toHaveLength(4);
});
