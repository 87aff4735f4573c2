/*
 * Checks a cast in time: when the caster turns, swings and rests, when hits land, when the
 * cooldown starts, and what happens once at the start. Fighters are puppets in an arena whose
 * clock moves only through pass, so the hit times can be compared exactly. The last group drives
 * the fighter's queue itself, which carries the steps of each cast.
 */
import { describe, expect, it, vi } from 'vitest';
import { TargetType, TriggerTiming } from '../../../hero/skill/consts';
import { UnitDir, UnitSt } from '../../consts';
import {
  arena,
  effectRow,
  enemy,
  friend,
  hide,
  npcRow,
  type Puppet,
  pass,
  takeLog,
  useArena,
} from '../testing';
import { schedule } from './instruction_exec';

useArena();

/** Counts how often a moment comes for him, as stacks. */
function counter(unit: Puppet, trigger_timing: TriggerTiming) {
  return unit.gets({ trigger_timing, trigger_status: [['1', '0', '0', '1']] });
}

describe('a cast', () => {
  it('turns its caster to the target, and lets him rest when the blow has landed', () => {
    const [caster, target] = [friend(), enemy(-100)];
    caster.learns();

    pass(0.05);
    // Halfway through the 0.1 seconds before the blow he has turned and swings, but nothing has
    // landed.
    expect([caster.dir, caster.actSt, target.taken]).toEqual([UnitDir.D_LEFT, UnitSt.ST_ATK, []]);
    pass(0.05);
    expect([caster.actSt, target.taken]).toEqual([UnitSt.ST_IDLE, [100]]);
  });

  it('at himself leaves his facing as it is', () => {
    const caster = friend();
    caster.learns({ dmg: [], target_type: TargetType.Self });
    pass(0.2);
    // The distance to himself is 0, which gives no side to turn to.
    expect(caster.dir).toBe(UnitDir.D_RIGHT);
  });

  it.each([
    ['waits for', false, 1.5],
    ['does not wait for a hidden', true, 0.1],
  ])('%s effect on its targets', (_, hidden, at) => {
    if (hidden) hide('flyEff');
    const target = enemy();
    // The delivery waits for the later of swing and effect: 30 pictures of 3 frames at 60 frames a
    // second make 1.5 seconds. A hidden effect counts as 0, which leaves the swing's 0.1.
    friend().learns({ effect_res_global: effectRow('late', { k_frame: 30 }) });
    pass(2);
    expect(target.hitTimes).toEqual([at]);
  });

  it('with extra executions begins and ends once, and cools down after the last', () => {
    const [caster, target] = [friend(), enemy()];
    const skill = caster.learns({ exec: 2, interval: 200, cd: 5 });
    const moments = [TriggerTiming.PreSkill, TriggerTiming.ExecEnd].map(timing => counter(caster, timing));

    pass(0.55);
    // Executions begin at 0, 0.2 and 0.4 seconds. The last hit lands at 0.5, but the cast ends one
    // interval after the last beginning, at 0.6, and only then does the cooldown start.
    expect([skill.isCasting, skill.cd]).toEqual([true, 0]);
    pass(0.05);
    expect([skill.isCasting, skill.cd]).toEqual([false, 5]);
    pass(1);
    expect(target.hitTimes).toEqual([0.1, 0.3, 0.5]);
    expect(moments.map(status => status.depth)).toEqual([1, 1]);
  });

  it('that prefers new targets goes round them all before it begins again', () => {
    const targets = [enemy(50), enemy(150), enemy(250)];
    friend().learns({ exec: 3, interval: 200, exec_rep: 1 });
    pass(1);
    // After 0.5 seconds all three have been hit. The search for a new one comes back empty, the
    // set of those hit is cleared, and the fourth execution starts again with the nearest.
    expect(targets.map(target => target.hitTimes)).toEqual([[0.1, 0.7], [0.3], [0.5]]);
  });

  it('goes on with another target when its own is gone, and ends early with none', () => {
    const [first, second] = [enemy(50), enemy(150)];
    // Nine extra executions would last far beyond this test, so the end seen here comes from the
    // lack of targets.
    const skill = friend().learns({ exec: 9, interval: 200 });
    pass(0.15);
    first.leaves();
    pass(0.2);
    second.leaves();
    pass(0.1);

    // The second execution, at 0.2 seconds, finds the other enemy and hits at 0.3. The third, at
    // 0.4, finds nobody and starts the cooldown.
    expect([second.hitTimes, skill.isCasting, skill.cd > 0]).toEqual([[0.3], false, true]);
  });

  it('that fails leaves its skill castable, and the casts after it alone', () => {
    const [caster, target] = [friend(), enemy()];
    // With an extra execution the cooldown starts only at the end of a cast, so the failed one
    // leaves none and the skill can be chosen again.
    const broken = caster.learns({ exec: 1 });
    caster.learns();
    vi.spyOn(broken.def, 'getCastEff').mockImplementationOnce(() => {
      throw new Error('broken');
    });

    pass(1);

    expect(takeLog('error')).toHaveLength(1);
    // Two hits come from the second try of the broken skill and one from the other skill.
    expect(target.taken).toEqual([100, 100, 100]);
  });
});

describe('the start of a cast', () => {
  it.each([
    ['one skill', false, [3, 5]],
    ['every skill', true, [3, 3]],
  ])('shortens the cooldown of %s', (_, all, left) => {
    enemy();
    const caster = friend();
    const waiting = [caster.learns(), caster.learns()];
    for (const skill of waiting) skill.cd = 5;
    // A row names a skill and the seconds to take off, here 2 of 5; -1 in place of the skill means
    // all.
    caster.learns({ cddec: [[all ? '-1' : String(waiting[0].skId), '2']] });

    pass(0.2);

    expect(waiting.map(skill => skill.cd)).toEqual(left);
  });

  it.each([
    ['of one career', '2', [[0.3, 2]]],
    ['of all careers', '-1', [[0.3, 0]]],
    ['of none', '0', []],
  ])('gives the resource %s, for each second of attacking', (_, kind, gains) => {
    enemy();
    const caster = friend(0, 0, { APS: 3 });
    const gained = vi.spyOn(caster, 'modifySp');
    caster.learns({ spadd: [[kind, '1']] });

    pass(0.2);

    // The second argument carries the career, with 0 for all. Kind 0 in the row leads to no call
    // and no popup.
    expect(gained.mock.calls).toEqual(gains);
    expect(caster.popupMgr.drain().map(popup => popup.text)).toEqual(gains.map(() => '0.3'));
  });

  it('summons all that its rows name, in place of those of the last cast', () => {
    enemy(900);
    const summon = [
      [String(npcRow()), '2', '0'],
      [String(npcRow()), '1', '20'],
    ];
    friend().learns({ cd: 1, dmg: [], target_type: TargetType.Self, summon });
    const { summons } = arena.world.summonMgr;

    pass(1 / 60);
    const first = [...summons.values()];
    // The first row makes two summons without a time, the second makes one for 20 seconds, kept in
    // milliseconds.
    expect(first.map(each => each.remainTime)).toEqual([0, 0, 20_000]);
    pass(1.1);
    // The second cast replaces the three instead of adding to them, so none of the first is left.
    expect([summons.size, first.some(each => each.liveEntity)]).toEqual([3, false]);
  });
});

describe('the queue of a fighter', () => {
  it('runs steps by time and then by order, past one that fails, and new ones from the next frame', () => {
    const caster = friend();
    const done: string[] = [];
    const fail = () => {
      throw new Error('broken');
    };
    // The step for 0.1 is handed over last yet runs first. The failing step stands between two
    // others of the same time to show that the one behind it still runs.
    schedule(
      caster,
      [0.4, () => done.push('b')],
      [0.4, fail],
      [0.4, () => schedule(caster, [0, () => done.push('c')])],
      [0.1, () => done.push('a')],
    );

    pass(0.4);
    // The step for c was queued during this last frame, so even a delay of 0 leaves it for the
    // next.
    expect(done).toEqual(['a', 'b']);
    pass(1);
    expect([done, takeLog('error').length]).toEqual([['a', 'b', 'c'], 1]);
  });
});
