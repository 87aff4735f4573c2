/*
 * Checks when lines and rays strike, whom they strike and how long they shine. Skills are cast in
 * the arena, and the outcome is read from the blows taken and from the units that `lineMgr` holds.
 */
import { describe, expect, it } from 'vitest';
import { SkRangeType } from '../consts';
import { arena, enemy, friend, pass, useArena } from '../testing';

useArena();

const line = { effect_res_line: ['line'], originRange: 700 };
const ray = { ...line, rangeType: SkRangeType.RT_ARROW, rangeSize: 50, originRange: 300, interval: 200 };

const shining = () => [...arena.world.lineMgr.units.values()];

describe('a line', () => {
  it.each([
    [1, 9],
    [100, 11],
    [600, 12],
  ])('to a target %d away hits in frame %d', (distance, frame) => {
    const target = enemy(distance);
    friend().learns(line);
    pass(1);
    // The cast comes in frame 6. At 1200 a second, 100 units add 5 frames; distances of 1 and 600
    // are held to 0.05 and 0.1 s, which add 3 and 6.
    expect(target.blows.map(({ at }) => Math.round(at * 60))).toEqual([frame]);
  });

  it.each([
    ['its view says', 0.3],
    ['a second without a view', undefined],
  ])('follows its target, and lasts what %s', (_, seconds) => {
    const target = enemy(100);
    friend().learns(line);
    pass(0.1);
    const [unit] = shining();
    // Can be written while the line shines, as `step` reads `maxDu` afresh each frame.
    if (seconds) unit.obj.maxDu = seconds;
    target.moveTo(0, 200);

    pass((seconds ?? 1) - 0.05);
    expect(shining()).toMatchObject([{ l: 200, rot: Math.PI / 2 }]);
    pass(0.05);
    expect(shining()).toEqual([]);
  });
});

describe('a ray', () => {
  it.each([
    [0, 1 / 60, 2],
    [2, 1 / 60, 2],
    [3, 1 / 60, 3],
    [5, 0.09, 5],
  ])('of %d executions, in frames of %d s, pulses %d times', (exec, frame, pulses) => {
    const target = enemy();
    friend().learns({ ...ray, exec });
    pass(0.1, frame);
    while (shining().length === 0) pass(frame, frame);
    const [{ entity }] = shining();

    while (!entity.expired) pass(frame, frame);

    // At least two pulses come, and `step` catches up on those that a long frame passed over.
    expect(target.taken).toHaveLength(pulses);
  });

  it('hits all along its corridor', () => {
    const targets = [enemy(50), enemy(200, 40), enemy(200, -40.1), enemy(290), enemy(-60)];
    friend().learns(ray);
    pass(0.1);
    // The leeway is 50 / 2 * 1.2 + 10 = 40, so 40 to the side is hit and 40.1 is not. The one
    // behind is 60 from the start.
    expect(targets.map(target => target.taken.length)).toEqual([1, 1, 0, 1, 0]);
  });

  it.each([
    ['keeps to its target when no way is better', 1, [1, 0]],
    ['leaves its target for a way that covers more', 2, [0, 1]],
  ])('%s', (_, others, hits) => {
    // At 900 the second is beyond the reach of 300, so both ways cover one fighter, and the
    // target's way wins because it is tried first.
    const [other] = [enemy(0, 200), enemy(0, others > 1 ? 250 : 900)];
    const target = enemy(100);
    friend().learns(ray);
    pass(0.1);
    expect([target.taken.length, other.taken.length]).toEqual(hits);
  });

  it('is the only one of its caster, holds his cooldown back, and goes with him', () => {
    enemy();
    const caster = friend();
    const skill = caster.learns({ ...ray, exec: 3, cd: 1 });
    let most = 0;
    arena.world.lineMgr.watchProp('sig', () => {
      most = Math.max(most, shining().length);
    });

    pass(1);
    expect([most, skill.isCasting]).toEqual([1, true]);
    pass(0.4);
    expect([skill.isCasting, skill.cd > 0]).toEqual([false, true]);
    pass(1.1);
    expect(shining()).toHaveLength(1);
    caster.leaves();
    expect(shining()).toEqual([]);
  });
});
