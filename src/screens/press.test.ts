import '../kit/headless';
import { expect, test, vi } from 'vitest';
import { settle } from '../engine/testing';
import { testClock } from '../framework/testing';
import { Finger } from '../kit/input/press';
import { Component } from '../kit/objects/component';
import { onPress } from './press';

test.each([
  ['on the same button', { later: 150, aside: 5, replaced: false }, 1],
  ['on the button that has taken its place', { later: 150, aside: 5, replaced: true }, 1],
  ['on a button beside it', { later: 150, aside: 100, replaced: true }, 2],
  ['after a look at the result', { later: 400, aside: 0, replaced: false }, 2],
])('a tap that is answered at once, and a second one %s', async (_, { later, aside, replaced }, payments) => {
  const pay = vi.fn(async () => {});
  const buttons = [new Component(), new Component()];
  for (const button of buttons) onPress(button, pay);
  const tap = (button: Component, x: number) => button.emit('click', new Finger(0, button, x, 600));

  testClock.advance(1000);
  tap(buttons[0], 300);
  await settle(Promise.resolve());
  testClock.advance(later);
  tap(buttons[replaced ? 1 : 0], 300 + aside);
  expect(pay).toHaveBeenCalledTimes(payments);
});
