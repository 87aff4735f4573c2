/*
 * Sends projectiles through a simulated battle and checks whom they hit, when, and that they are
 * gone afterwards. Each case places fighters, gives a caster a skill made of a few table cells,
 * lets time pass and reads what the targets took. A cast leaves at about 0.1 s, so 200 units at
 * the usual speed of 400 end at 0.6. Moves between two calls of pass act on flights under way.
 */
import { describe, expect, it, vi } from 'vitest';
import { UnitDir } from '../../consts';
import { UIDataComponent } from '../../world/stores';
import { SkRangeType } from '../consts';
import { arena, enemy, friend, hide, pass, takeLog, useArena } from '../testing';

useArena();

const missile = { effect_res_fly: 'ball' };
const arrow = { ...missile, rangeType: SkRangeType.RT_ARROW, rangeSize: 20, originRange: 400 };
const meteor = { effect_res_enter: 'rock', rangeType: SkRangeType.RT_CIRCLE, rangeSize: 50, fly_speed: 960 };

const flying = () => [...arena.world.flyMgr.units.values()];

describe('a missile', () => {
  it('follows its target, and leaves nothing behind', () => {
    const target = enemy(200);
    friend().learns(missile);
    pass(0.35);
    // The missile is then near (100, 0), again some 200 units away, so it needs another half
    // second and lands at 0.9 instead of 0.6.
    target.moveTo(100, 200);

    pass(1);

    expect([target.hitTimes, flying(), arena.world.availableCnt]).toEqual([[0.9], [], 2]);
  });

  it('takes the same time in every direction', () => {
    // Pairs of x and y, each 200 from the caster. Sines and cosines round differently by
    // direction, which could cost some of them a frame without HAIR in advance.
    const places = [200, 0, 120, 160, -160, 120, -120, -160, 56, 192, -192, 56];
    const targets = places.flatMap((x, at) => (at % 2 ? [] : enemy(x, places[at + 1])));
    friend().learns({ ...missile, target_cnt: targets.length });
    pass(1);
    expect(new Set(targets.map(target => target.blows[0]?.at)).size).toBe(1);
  });

  it('hits at once from point blank, and from a caster who fights in melee', () => {
    const [close, far] = [enemy(4), enemy(200, 800)];
    friend().learns(missile);
    Object.assign(friend(0, 800), { atkMethod: 1 }).learns(missile);
    pass(0.1);
    expect([close.taken, far.taken, flying()]).toEqual([[100], [100], []]);
  });

  it('flies and hits unseen when the player hides it', () => {
    // FlyUnit blanks the clip while launch still gets the full name; castFan would launch nothing
    // for an empty one.
    hide('flyEff');
    const target = enemy(200);
    friend().learns(missile);
    pass(0.2);
    expect(flying()).toMatchObject([{ flyEff: '' }]);
    pass(1);
    expect(target.hitTimes).toEqual([0.6]);
  });

  it.each([UnitDir.D_LEFT, UnitDir.D_RIGHT])('starts in front of a caster who faces %d', dir => {
    const caster = friend();
    const figure = caster.entity?.getComData(UIDataComponent);
    Object.assign(figure ?? {}, { width: 60 });
    figure?.kp.set(0.5, 0);
    figure?.emit.set(10, 0);
    enemy(200 * dir);
    caster.learns(missile);

    pass(0.1);

    expect(flying()[0].entity.x - (caster.entity?.x ?? 0)).toBe(20 * dir);
  });

  it.each([
    [0, 1, 1],
    [1, 0.2, 1.8],
    [2, 1.8, 0.2],
    [3, 0.2, 0.2],
  ])('with easing %d starts at %d times its speed and ends at %d', (fly_ease, first, last) => {
    enemy(290);
    // At 60 a second a frame of 1/60 s covers 1 unit, so each step reads directly as the factor
    // 0.2 + 1.6 x easing.
    friend().learns({ ...missile, fly_speed: 60, fly_ease });
    pass(0.1);
    const { entity } = flying()[0];
    const steps: number[] = [];
    entity.watchProp('x', (x, old) => steps.push(x - old));

    pass(20);

    expect(steps[0]).toBeCloseTo(first, 1);
    // The last step is cut short at the end of the leg, so the one before it is read.
    expect(steps.at(-2)).toBeCloseTo(last, 1);
  });
});

it('a projectile whose hit fails ends there, and holds up no other', () => {
  const [broken, target] = [enemy(200), enemy(200, 300)];
  vi.spyOn(broken, 'doDmg').mockImplementation(() => {
    throw new Error('broken');
  });
  friend().learns(missile);
  friend(0, 300).learns(missile);
  pass(1);
  expect([takeLog('error').length, target.hitTimes, flying()]).toEqual([1, [0.6], []]);
});

describe('arrows', () => {
  it('spread evenly around the target, and fly the whole cast range', () => {
    enemy();
    friend().learns({ ...arrow, target_cnt: 3, spread_ang: 30 });
    pass(0.1);
    expect(
      flying().map(({ rot, obj }) => [Math.round((rot * 180) / Math.PI), Math.round(obj.totalDist)]),
    ).toEqual([
      [-10, 400],
      [0, 400],
      [10, 400],
    ]);
  });

  it('hit those in their band once, until their hits are spent', () => {
    // The band reaches 20 to each side, plus 0.1. With the default collision point the second
    // stands 20.7 aside and is missed, the third 19.5 and is hit, which spends the arrow before
    // the fourth.
    const targets = [enemy(-100), enemy(-150, 20.2), enemy(-200, -20), enemy(-300)];
    friend().learns({ ...arrow, hits: 2 });
    pass(0.8);
    expect([targets.map(target => target.taken), flying()]).toEqual([[[100], [], [100], []], []]);
  });

  it('that return hit again on the way back to where their caster is now', () => {
    const [caster, target] = [friend(), enemy(200)];
    caster.learns({ ...arrow, dynamic_return: 1 });
    pass(1.5);
    expect([target.taken, flying().length]).toEqual([[100], 1]);
    // The arrow still waits at 400 and aims only when it sets off, at about 1.6 s. Caught 5 short
    // of the new place, it needs 0.74 s; the old place would take it past 2.4.
    caster.moveTo(100);

    pass(0.9);

    expect([target.taken, flying()]).toEqual([[100, 100], []]);
  });

  it('that have nobody to return to end after their wait', () => {
    enemy();
    const caster = friend();
    caster.learns({ ...arrow, dynamic_return: 1 });
    pass(0.5);
    caster.leaves();
    pass(1.2);
    expect(flying()).toEqual([]);
  });
});

describe('a pulsing cloud', () => {
  it('hits whoever is in it at each pulse', () => {
    const target = enemy(100);
    // Pulses come at 50, 100, 150 and 200 units. The first three are within 60 of the target; the
    // fourth is 100 away.
    friend().learns({ ...missile, rangeSize: 60, fly_speed: 100, fly_interval: 500 });
    pass(4);
    expect([target.hitTimes, flying()]).toEqual([[0.6, 1.1, 1.6], []]);
  });
});

describe('falling objects', () => {
  it('hit the circle where the target stood', () => {
    const [target, neighbour] = [enemy(100), enemy(150)];
    // The wide scatter is ignored for a lone object in a single wave. It lands at 100, and the
    // neighbour is exactly its radius of 50 away.
    friend().learns({ ...meteor, multi_dis: 500 });
    pass(0.5);
    target.moveTo(0, 100);
    pass(1);
    expect([target.taken, neighbour.hitTimes]).toEqual([[], [1.1]]);
  });

  it('come in waves, scattered around the target', () => {
    const target = enemy();
    // Scatter and radius are both 90, so wherever an object lands, it reaches the target.
    friend().learns({ ...meteor, rangeSize: 90, multi_dis: 90, target_cnt: 2, waves: 3, interval: 500 });
    pass(0.7);
    expect(new Set(flying().map(({ obj }) => obj.tpos.x)).size).toBe(4);
    pass(2);
    expect(target.hitTimes).toEqual([1.1, 1.1, 1.6, 1.6, 2.1, 2.1]);
  });
});
