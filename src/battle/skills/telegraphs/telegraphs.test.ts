/*
 * Casts made-up skills at two enemies in the arena and compares the marks in the world's
 * RangeIndicatorMgr with short texts of type, size and place. The later cases move the clock on to
 * see when marks go, and check that hiding them leaves the damage as it was.
 */
import { describe, expect, it } from 'vitest';
import type { SkillRow } from '../../../core/config/rows';
import { RangeIndicatorType, SkRangeType } from '../consts';
import { arena, enemy, friend, hide, pass, useArena } from '../testing';

useArena();

const circle = { rangeType: SkRangeType.RT_CIRCLE, rangeSize: 20 };
const band = { rangeType: SkRangeType.RT_ARROW, rangeSize: 20 };
const volley = { ...circle, effect_res_enter: 'rock', target_cnt: 3, fly_speed: 480 };

/** Casts the skill at two enemies, and tells what stands on the ground right after the delivery. */
function raise(cells: Partial<SkillRow>) {
  const targets = [enemy(100), enemy(200)];
  friend().learns({ ban_indicator: 0, ...cells });
  // Time for the delivery, yet well short of the one second that an unbound mark lasts.
  pass(0.1);
  return targets;
}

/**
 * The arena adds 1000 to every place, which is taken off again here.
 */
const marks = () =>
  [...arena.world.rangeIndicatorMgr.indicators.values()].map(
    ({ type, x, width, height }) => `${RangeIndicatorType[type]} ${width}x${height} at ${x - 1000}`,
  );

describe('telegraphs', () => {
  // Circles show diameters: a rangeSize of 20 gives 40x40, and the fighters' AKR of 300 gives
  // 600x600. Arrows keep breadth and length as they are, 20x300.
  it.each<[string, Partial<SkillRow>, string[]]>([
    ['one target', {}, []],
    ['several targets', { target_cnt: 3 }, ['CYCLE 600x600 at 0']],
    ['circles', { ...circle, target_cnt: 2 }, ['CYCLE 40x40 at 100', 'CYCLE 40x40 at 200']],
    ['a volley', volley, Array(3).fill('CYCLE 40x40 at 100')],
    ['waves', { ...volley, waves: 2 }, []],
    ['a fan', { ...band, effect_res_fly: 'arrow', target_cnt: 2 }, Array(2).fill('ARROW 20x300 at 0')],
    ['a ray', { ...band, effect_res_line: ['line'] }, ['ARROW 20x300 at 0']],
    ['a skill that bans them', { ...circle, ban_indicator: 1 }, []],
  ])('of %s', (_, cells, expected) => {
    raise(cells);
    expect(marks()).toEqual(expected);
  });

  it('change nothing of the cast when the player hides them', () => {
    hide('indicator');
    const targets = raise({ ...circle, target_cnt: 2 });
    expect([marks(), targets.map(target => target.taken)]).toEqual([[], [[100], [100]]]);
  });

  it('come with the first execution only, and go together after a second', () => {
    raise({ ...circle, target_cnt: 2, exec: 3, interval: 200 });
    const { rangeIndicatorMgr: mgr } = arena.world;
    pass(0.95);
    // Two marks were added one by one, so sig is 2; both then go in a single removal, which makes
    // it 3. Marks from later executions would raise both numbers.
    expect([marks().length, mgr.sig]).toEqual([2, 2]);
    pass(0.05);
    expect([marks().length, mgr.sig]).toEqual([0, 3]);
  });

  it('of falling objects stay until those land', () => {
    raise(volley);
    // Well past the second that an unbound circle lasts, so only the binding can have kept these
    // three.
    pass(1.9);
    expect(marks()).toHaveLength(3);
    pass(0.2);
    expect(marks()).toEqual([]);
  });
});
