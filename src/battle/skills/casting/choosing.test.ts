/*
 * Plays short battles in an arena and checks which skills a fighter picks, what he pays and whom
 * he hits. A test places fighters, teaches them skills or gives them statuses, lets game time run
 * with pass and then reads damage, cooldowns and payments. The second group bypasses the choice
 * and queues casts at GenCastIntent directly, as a status would.
 */
import { describe, expect, it, vi } from 'vitest';
import { ATK_MAIN_POS, Stype, TargetType, TriggerTiming } from '../../../hero/skill/consts';
import { CombatSt } from '../../consts';
import { CombatObjComponent } from '../../world/stores';
import { DIZZY } from '../consts';
import { answers, arena, enemy, friend, pass, statusRow, takeLog, useArena } from '../testing';
import { GenCastIntent } from './gen_cast_intent';

useArena();

/**
 * A caster who can pay up to the given total; the spy on cost records what is really taken from
 * him.
 */
function payer(resource: number) {
  const caster = friend();
  vi.spyOn(caster, 'hasEnoughCost').mockImplementation(cost => cost <= resource);
  return { caster, paid: vi.spyOn(caster, 'cost') };
}

describe('a fighter chooses', () => {
  it('his skills in the order of the bar, as far as he can pay for them together', () => {
    const { caster, paid } = payer(50);
    enemy();
    const skills = [30, 30, 10].map(cost => caster.learns({ cost }));

    // One frame is enough, since all skills are weighed and paid for together in it.
    pass(1 / 60);

    // With 50 to spend, the first 30 fits, the second would make 60 and is passed over, and the 10
    // still fits: one payment of 40.
    expect(skills.map(skill => skill.isInCd())).toEqual([true, false, true]);
    expect(paid.mock.calls).toEqual([[40]]);
  });

  it('at the price that his statuses make', () => {
    const { caster, paid } = payer(20);
    enemy();
    caster.learns({ cost: 30 });
    // The answer of -10 lowers the price from 30 to 20, which is just what he has.
    caster.gets({ trigger_timing: TriggerTiming.PreCost, ...answers(-10) });

    pass(0.5);

    expect(paid.mock.calls).toEqual([[20]]);
  });

  it('nothing that a status forbids, and pays nothing for it', () => {
    const { caster, paid } = payer(100);
    const target = enemy();
    const silence = caster.gets({ du: 1 });
    caster.learns({ cost: 30, exec: 1, limit_status: [silence.id] });

    pass(0.9);
    expect([paid.mock.calls, target.taken]).toEqual([[], []]);
    // The silence lasts one second, so the cast falls in this stretch. It is paid for once
    // although its extra execution makes two hits.
    pass(1);
    expect([paid.mock.calls, target.taken]).toEqual([[[30]], [100, 100]]);
  });

  it('nothing while he is stunned', () => {
    const [caster, target] = [friend(), enemy()];
    caster.learns();
    caster.gets(statusRow({ du: 1 }, DIZZY));

    pass(2);

    // One second of stun, then 0.1 seconds until the blow lands.
    expect(target.hitTimes).toEqual([1.1]);
  });

  it('a basic skill in place of his attack, also while that skill cools down', () => {
    const [caster, target] = [friend(), enemy()];
    caster.learns({ name: '攻击', cd: 0.5 }, ATK_MAIN_POS);
    pass(0.2);
    caster.learns({ name: '基础', stype: Stype.BAS });
    pass(2);

    expect(target.blows.map(blow => blow.label)).toEqual(['攻击', '基础']);
  });

  it('out of combat only what is meant for that', () => {
    const caster = friend();
    Object.assign(caster.entity?.getComData(CombatObjComponent) ?? {}, { combatSt: CombatSt.ST_OUT_COMBAT });
    const skills = [0, 1].map(outCombat =>
      caster.learns({ outCombat, dmg: [], target_type: TargetType.Self }),
    );

    pass(0.2);

    expect(skills.map(skill => skill.isInCd())).toEqual([false, true]);
  });

  it('the nearest enemy in range that can be a target', () => {
    // The nearest enemy, at 50, carries the status that rules him out, so the one at distance 100
    // is hit before the one at 150.
    const [immune, near, far] = [enemy(50), enemy(-100), enemy(150)];
    friend().learns({ tar_limit_status: [immune.gets({}).id] });

    pass(0.5);

    expect([immune, near, far].map(each => each.taken)).toEqual([[], [100], []]);
  });

  it('a skill for his side only when another of it is near, and then takes himself in too', () => {
    enemy();
    const [caster, blessing] = [friend(), statusRow()];
    caster.learns({ dmg: [], target_type: TargetType.MySide, target_cnt: 3, tar_status: [blessing] });
    pass(0.5);
    // Half a second alone brings no cast, although the caster himself would count as a target.
    expect(caster.sts).toEqual([]);

    const ally = friend(-50);
    pass(0.5);
    expect([caster, ally].map(each => each.sts.length)).toEqual([1, 1]);
  });

  it('no skill of a group while another of it is still casting', () => {
    const [caster, target] = [friend(), enemy()];
    caster.learns({ name: '连', gcd: 2, exec: 2, interval: 200 });
    caster.learns({ name: '单', gcd: 2 });

    pass(2);

    // Two extra executions make three blows, and the other skill of group 2 has to wait for the
    // last of them.
    expect(target.blows.map(blow => blow.label)).toEqual(['连', '连', '连', '单']);
  });
});

describe('a cast that a status sets off', () => {
  function setOff() {
    const caster = friend();
    const skill = caster.learns({}, 9);
    return { caster, skill, chooser: arena.world.getSystem(GenCastIntent) };
  }

  it('is queued once for a status and a target, and starts no cooldown', () => {
    const { skill, chooser } = setOff();
    const target = enemy();
    // The repeated status 1 is dropped and status 2 counts separately, which leaves two casts and
    // two hits.
    for (const statusUuid of [1, 1, 2]) chooser?.addCastIntent(skill, target, statusUuid);

    pass(0.5);

    expect([target.taken, skill.isInCd()]).toEqual([[100, 100], false]);
  });

  it('finds another target when its own has gone, and is dropped with its caster', () => {
    const [stays, goes] = [setOff(), setOff()];
    const [first, second] = [enemy(), enemy(200)];
    for (const { skill, chooser } of [stays, goes]) chooser?.addCastIntent(skill, first, 1);
    first.leaves();
    goes.caster.leaves();

    pass(0.5);

    // A single hit shows both halves: one cast moved on to the second enemy, the other vanished
    // with its caster.
    expect(second.taken).toEqual([100]);
  });

  it('is reported when there is nobody to cast it at', () => {
    const { skill, chooser } = setOff();
    // The warning comes from the call itself, before any frame has run.
    chooser?.addCastIntent(skill, null, 1);
    expect(takeLog('warn')).toEqual([expect.stringContaining('未找到目标')]);
  });
});
