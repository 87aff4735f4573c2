/*
 * Stages short battles and checks what hits, passive casts, bounces, displacements and ground
 * areas leave behind. Fighters are put on the map, one of them learns a skill with a few cells
 * changed, `pass` lets time run, and then blows, statuses, effects or places are read back. The
 * time passed has to cover the cast and any flight. An ordinary blow takes 100 here, and the
 * expected amounts build on that.
 */
import { describe, expect, it, vi } from 'vitest';
import type { SkillRow } from '../../../core/config/rows';
import { setRandom } from '../../../framework/random';
import { TargetType } from '../../../hero/skill/consts';
import { DisplacementDirection } from '../../consts';
import { SkRangeType } from '../consts';
import { arena, enemy, friend, npcRow, pass, statusRow, takeLog, useArena } from '../testing';
import { readDisplacements } from './displacements';
import { type GroundAreaArg, GroundAreaMode, GroundAreaSystem } from './ground_area_system';

useArena();

const columns = ['pre_self', 'pre_tar', 'self', 'tar', 'aft_self', 'aft_tar'];
/**
 * Each column gets one status whose id is the column's name, so a list of ids shows the order of
 * giving. Some later rows use these ids again, such as `aft_tar`.
 */
const everyStatus = Object.fromEntries(columns.map(column => [`${column}_status`, [statusRow({}, column)]]));
const circle = { rangeType: SkRangeType.RT_CIRCLE, rangeSize: 50 };

describe('a hit', () => {
  it('gives its statuses before and after the blow, in their order', () => {
    const [caster, target] = [friend(), enemy()];
    const events: string[] = [];
    for (const unit of [caster, target])
      vi.spyOn(unit, 'addStatus').mockImplementation(({ id }) => events.push(id));
    target.watchProp('hp', () => events.push('blow'));
    caster.learns({ ...everyStatus, first_tar_status: [statusRow({}, 'first')] });

    pass(0.2);

    // `strike` gives the pre and main statuses before it works out the damage; `calculateTar`
    // gives the aft ones once the blow is done.
    expect(events).toEqual(['first', 'pre_self', 'pre_tar', 'self', 'tar', 'blow', 'aft_self', 'aft_tar']);
  });

  it('spares one who is proof against its skill only the main status', () => {
    const target = enemy();
    // The bonus is kept under the skill's id, so the skill has to be learnt first. At -1
    // `giveTargetStatuses` skips `tar_status`; the pre and aft columns never ask for it.
    target.props.setValue('SK_TAR_ST', friend().learns(everyStatus).skId, -1);
    pass(0.2);
    expect(target.sts.map(({ id }) => id)).toEqual(['pre_tar', 'aft_tar']);
  });

  it.each([
    ['dodged', { DGC: 1 }, { text: '闪避', critical: false }],
    ['absorbed', { DDM: 500 }, { text: '吸收', critical: true }],
  ])('that is critical and %s says so, and does not bounce', (_, props, word) => {
    setRandom(() => 0);
    const [caster, target, neighbour] = [friend(), enemy(100, 0, props), enemy(150)];
    // Goes through `calcDmgWithTar`, because `calcDmg` would land in this spy again.
    vi.spyOn(caster, 'calcDmg').mockImplementation((victim, attack) =>
      caster.calcDmgWithTar(victim, { ...attack, critical: true }),
    );
    caster.learns({ bounce: ['1', '1', '1', '0'], effect_res_line: ['line'], aft_tar_status: ['aft_tar'] });

    pass(1);

    expect(target.popupMgr.drain()).toMatchObject([word]);
    // With a blow of 0 `handleBounce` is not reached, though the neighbour stands only 50 away.
    // The aft status does not depend on damage and still arrives.
    expect([target.taken, neighbour.taken, target.sts.length]).toEqual([[], [], 1]);
  });

  it('comes back as thorns, and splashes the living friends of its target', () => {
    const [caster, bystander] = [friend(), friend(120)];
    const [target, near, far] = [enemy(100, 0, { TRS: 30 }), enemy(190), enemy(210)];
    vi.spyOn(caster, 'calcDmg').mockImplementation((_, attack) => ({
      ...caster.calcDmgWithTar(target, attack),
      splash: 10,
    }));
    caster.learns();

    pass(0.2);

    expect(caster.blows).toMatchObject([{ amount: 30, label: '反伤' }]);
    expect(near.blows).toMatchObject([{ amount: 10, label: '溅射' }]);
    // Splash spreads from the target at 100: 190 is 90 away and reached, 210 is 110 away and not.
    // The bystander is only 20 away, but on the caster's side.
    expect([target.taken, far.taken, bystander.taken]).toEqual([[100], [], []]);
  });

  it.each<[string, Partial<SkillRow>]>([
    ['at once', {}],
    ['where its projectile bursts', { effect_res_fly: 'ball' }],
  ])('of a circle takes in everybody around the target once, %s', (_, cells) => {
    const targets = [enemy(100), enemy(150), enemy(190)];
    friend().learns({ ...circle, ...cells });
    pass(1);
    // With a radius of 50 around 100, the fighter at 150 is just on the edge and counts. The
    // copies made on landing are derivative, which keeps them from bursting again.
    expect(targets.map(target => target.taken)).toEqual([[100], [100], []]);
  });

  it('whose target has gone still bursts where he stood, and heals its caster', () => {
    const [caster, target, neighbour] = [friend(), enemy(200), enemy(240)];
    caster.setHp(1000);
    caster.learns({ ...circle, effect_res_fly: 'ball', heal: [['0', '0', '0', '50']] });
    pass(0.2);
    target.leaves();

    pass(1);

    // The area is taken around `aimPos`, 40 from the neighbour. The heal of 50 comes twice, for
    // the landing itself and for the copy that hits the neighbour: 1000 + 50 + 50.
    expect([neighbour.taken, caster.hp]).toEqual([[100], 1100]);
  });

  it.each<[string, string[], number, number]>([
    ['on each target', ['spark'], 0, 3],
    ['once for the cast', ['spark', '', '1'], 1, 0],
    ['nowhere', ['none'], 0, 0],
  ])('shows its effect %s', (_, effect_res_tar, onGround, onTargets) => {
    const [caster, targets] = [friend(), [enemy(50), enemy(100), enemy(150)]];
    caster.learns({ effect_res_tar, target_cnt: 3 });
    pass(0.2);

    const sparks = (units: typeof targets) =>
      units.flatMap(unit => unit.drainEffects()).filter(({ effName }) => effName !== 'enter').length;
    // An effect on the ground is added to the caster, with a position, so it is counted on him.
    // `hitEffScenePlayedThisCast` keeps it to one for three targets.
    expect([sparks([caster]), sparks(targets)]).toEqual([onGround, onTargets]);
  });

  it('goes on past a status that the table does not know', () => {
    const target = enemy();
    friend().learns({ tar_status: ['unknown', 'tar'] });
    pass(0.2);
    // Main statuses come before the blow, so the 100 shows that the unknown id did not cut the hit
    // short.
    expect([target.taken, target.sts.length, takeLog('warn').length]).toEqual([[100], 1, 1]);
  });
});

describe('a passive skill', () => {
  it('puts all its statuses on its owner', () => {
    const owner = friend();
    const skill = owner.learns(everyStatus, 9);
    skill.def.castPassive(skill);
    expect(owner.sts.map(({ id }) => id)).toEqual(columns);
  });
});

describe('a bounce', () => {
  it.each<[string, Partial<SkillRow>, number[][]]>([
    ['a line', { effect_res_line: ['line'] }, [[100], [50], [50], []]],
    ['a projectile', { effect_res_fly: 'ball' }, [[100], [50], [50], []]],
    ['nothing to carry it', {}, [[100], [], [], []]],
  ])('with %s never comes back, and never grows weaker', (_, cells, taken) => {
    // The gaps are 150, 150 and 250, the last too wide. Five hops are allowed, yet the chain stops
    // after two, and both take half of the first blow.
    const row = [enemy(100), enemy(250), enemy(400), enemy(650)];
    friend().learns({ bounce: ['5', '1', '0.5', '0'], ...cells });
    pass(3);
    expect(row.map(each => each.taken)).toEqual(taken);
  });

  it('starts each chain at another neighbour, and ends after its hops', () => {
    const [target, ...around] = [enemy(100), enemy(200), enemy(100, 100), enemy(100, -100)];
    friend().learns({ bounce: ['1', '2', '0.5', '200'], effect_res_line: ['line'] });
    pass(2);
    // All three stand 100 from the target, so the choice is left open and the counts are sorted.
    // Two chains starting at the same neighbour would give 0, 0, 2.
    expect([target.taken, around.map(each => each.taken.length).sort()]).toEqual([[100], [0, 1, 1]]);
  });
});

describe('a displacement', () => {
  const { CASTER_DIRECTION: away, CHARGE_TO_TARGET: towards } = DisplacementDirection;

  it.each([
    ['the caster to his target', 1, towards, [30, 100, 60]],
    ['all that are hit away from the caster', 2, away, [0, 130, 90]],
    ['those around the target away from him', 3, away, [0, expect.any(Number), 30]],
  ])('moves %s', (_, kind, direction, places) => {
    const [caster, target] = [friend(), enemy(100)];
    const skill = caster.learns({
      ...circle,
      rangeSize: 80,
      displacement: [[`${kind}`, `${direction}`, '20', '0']],
    });
    // Added to the 20 of the row, this makes each move 30.
    caster.props.setValue('SK_DIS', skill.skId, 10);
    pass(0.05);
    // Joins late because it stands nearer to the caster than the intended target. It is 40 from
    // that target, inside the radius of 80.
    const neighbour = enemy(60);

    pass(0.1);

    expect([caster.x, target.x, neighbour.x]).toEqual(places);
  });

  it('by a projectile comes with the hit', () => {
    const target = enemy(200);
    friend().learns({ effect_res_fly: 'ball', displacement: [['2', `${away}`, '50', '0']] });
    pass(0.5);
    expect(target.x).toBe(200);
    pass(0.2);
    expect(target.x).toBe(250);
  });

  it('is read from a cell with one entry or with several', () => {
    const entry = { kind: 1, direction: 5, distance: 200, seconds: 0.4 };
    expect(readDisplacements(['1', '5', '200', '400'])).toEqual([entry]);
    // The short entry `['2']` is dropped. The last cell is in milliseconds: 400 becomes 0.4.
    expect(readDisplacements([['2'], ['1', '5', '200', '400']])).toEqual([entry]);
  });
});

describe('a ground area', () => {
  function lay(changes: Partial<GroundAreaArg>) {
    const [owner, areas] = [friend(), new GroundAreaSystem(arena.world)];
    arena.world.registerSystem(areas);
    const { x, y } = owner.entity?.pos ?? { x: 0, y: 0 };
    const usual = { x, y, radius: 100, life: 1, interval: 0.3, targetType: TargetType.EnemySide };
    areas.addArea({ ...usual, skill: owner.learns({}, 9), mode: GroundAreaMode.Damage, ...changes });
    return owner;
  }

  it('hurts so many of those inside at each period of its life', () => {
    const targets = [enemy(-50), enemy(50), enemy(150)];
    lay({ maxTargets: 1 });
    pass(2);
    // Two stand within 100, and `maxTargets` keeps the first. A fourth tick would fall at 1.2,
    // after the life of 1.
    expect(targets.map(target => target.hitTimes)).toEqual([[0.3, 0.6, 0.9], [], []]);
  });

  it('gives its status until its owner is gone', () => {
    const [target, stateId] = [enemy(), statusRow({ depth_max: 9, repeat_type: 2 })];
    const owner = lay({ mode: GroundAreaMode.Status, stateId, interval: 0.02 });
    pass(0.1);
    owner.leaves();
    pass(0.5);
    // The interval of 0.02 is raised to 0.05, so 0.1 s holds two ticks. The area has life left
    // after that; only the owner's leaving stops it.
    expect(target.getStatus(stateId)?.depth).toBe(2);
  });

  it('summons with nobody inside', () => {
    lay({ mode: GroundAreaMode.Summon, summonArgs: [[String(npcRow()), '2', '0']] });
    pass(0.3);
    expect(arena.world.summonMgr.summons.size).toBe(2);
  });
});
