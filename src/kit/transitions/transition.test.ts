/*
 * Drives transitions by hand through `kit.update`, with no real clock, so each expected number
 * follows from the seconds passed in. The cases cover start values and hooks, plays that are cut
 * short, automatic play, and movements that count from a component's resting place.
 */
import '../headless';
import { expect, test } from 'vitest';
import type { Component } from '../objects/component';
import { Root } from '../objects/root';
import type { Step } from '../packages/format';
import { buildItem } from '../testing';
import { kit } from '../update';
import type { Transition } from './transition';

function withSteps(...steps: Step[]): [Component, Transition] {
  const item = buildItem({
    children: [{ name: 'a', is: 'graph', at: [10, 10, 20, 20] }],
    transitions: { show: { steps } },
  });
  return [item, item.transition('show') as Transition];
}

// Alpha has a start value, so it is 0 before its step begins, while `xy` starts from where the
// child stands. After 0.5 s x is 10 + 40 * 0.5 = 30. At double speed the next 0.5 s bring the time
// to 1.5, where the first step writes 50 before the second calls its hook.
test('start values stand at once, steps run in their time, the end is told once', () => {
  const [item, show] = withSteps(
    { of: 'a', for: 1, xy: [null, [50, 10]] },
    { of: 'a', at: 1, for: 1, alpha: [0, 1], label: 'fade' },
  );
  const a = item.child('a');
  const told: unknown[] = [];
  show.hook('fade', () => told.push(`fade at ${a?.x}`));
  show.play(1, finished => told.push(finished));
  expect([a?.x, a?.alpha, show.duration]).toEqual([10, 0, 2]);
  kit.update(0.5);
  expect([a?.x, a?.alpha]).toEqual([30, 0]);
  show.timeScale = 2;
  kit.update(0.5);
  expect([a?.x, a?.alpha]).toEqual([50, 0.5]);
  kit.update(1);
  kit.update(1);
  expect([a?.alpha, told, show.playing]).toEqual([1, ['fade at 50', true], false]);
});

test.each([
  ['stopped', (show: Transition) => show.stop()],
  ['started anew', (show: Transition) => show.play()],
  ['disposed', (_: Transition, item: Component) => item.dispose()],
] as const)('a play that is %s ends with false', (_, end) => {
  const [item, show] = withSteps({ for: 1, alpha: [0, 1] });
  const told: boolean[] = [];
  // -1 never counts down to 0, so after 2.5 s a new round begins at 2.5 % 1 = 0.5 and nothing has
  // been told.
  show.play(-1, finished => told.push(finished));
  kit.update(2.5);
  expect([told, item.alpha]).toEqual([[], 0.5]);
  end(show, item);
  kit.update(1);
  expect(told).toEqual([false]);
  item.dispose();
});

test('an automatic play follows what is shown, not what is hidden', () => {
  const item = buildItem({ transitions: { open: { auto: true, steps: [{ for: 1, alpha: [0, 1] }] } } });
  const parent = buildItem({});
  parent.addChild(item);
  expect(item.alpha).toBe(1);
  Root.inst.addChild(parent);
  expect(item.alpha).toBe(0);
  kit.update(1);
  parent.hidden = true;
  parent.hidden = false;
  expect(item.alpha).toBe(1);
  parent.visible = false;
  parent.visible = true;
  expect(item.alpha).toBe(0);
  // Ends this play at alpha 1, so that a restart would show as 0 below.
  kit.update(1);

  const open = item.transition('open');
  if (open) open.auto = false;
  parent.removeFromParent();
  Root.inst.addChild(parent);
  expect(item.alpha).toBe(1);
  parent.dispose();
});

test('a component moves itself from where it was put, and to an end that is set', () => {
  const item = buildItem({
    transitions: {
      hide: { steps: [{ for: 1, xy: [null, [-480, 0]] }] },
      show: {
        steps: [
          {
            for: 1,
            xy: [
              [-480, 0],
              [0, 0],
            ],
            label: 'show',
          },
        ],
      },
    },
  });
  item.setPosition(30, 40);
  item.transition('hide')?.play();
  kit.update(1);
  // 30 - 480 = -450: the step's numbers are offsets from the place set above.
  expect([item.x, item.y]).toEqual([-450, 40]);
  // This end is taken as it stands, not added to the resting place. The start still is: the
  // carried -480 is taken off first, giving 30, and then -480 is added, so x stays at -450.
  item.transition('show')?.setEnd('show', 70, 80);
  item.transition('show')?.play();
  expect([item.x, item.y]).toEqual([-450, 40]);
  kit.update(1);
  expect([item.x, item.y]).toEqual([70, 80]);
});
