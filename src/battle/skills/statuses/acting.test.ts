/*
 * Checks when a status acts, how its formulas are worked out and what each kind of action does to
 * the units around it. Most tests put the columns under test into `scene`, which sets up four
 * units and a status, and then call `act` to fire the trigger by hand. The results follow from the
 * few properties that `scene` gives, so a change to those numbers shifts expectations all through
 * the tables. Casts are only queued by `act`, so tests of them let time pass before looking.
 */
import { describe, expect, it, vi } from 'vitest';
import type { StatusRow } from '../../../core/config/rows';
import { Career } from '../../../hero/role/career';
import { Stype, TargetType, TriggerTiming } from '../../../hero/skill/consts';
import { DisplacementDirection } from '../../consts';
import { SkillComponent } from '../../world/stores';
import {
  answers,
  arena,
  enemy,
  friend,
  npcRow,
  pass,
  skillRow,
  statusRow,
  takeLog,
  useArena,
} from '../testing';

useArena();

const { AddSt, AftDmg, AftHeal, AftKill } = TriggerTiming;

/** Twice the giver's damage and once the owner's: 40. */
const fixed = {
  trigger_fixed_value: [
    ['0', 'BDM', '0', '2'],
    ['1', 'BDM', '0', '1'],
  ],
};

/** A status of the giver on the owner, who hits the target with a fire skill for 40; a fourth has caused that. */
function scene(cells: Partial<StatusRow>) {
  // The units stand in a line at 0, 100, 200 and 350, and their damage differs (10, 20, 30), so a
  // result tells whose property was read.
  const giver = Object.assign(friend(0, 0, { BDM: 10, DEX: 7, APS: 4 }), {
    level: 3,
    plevel: 2,
    career: Career.HUNTER,
  });
  // The 50 is the most this career's resource can hold: a cost of 10 reads as 0.2 of it, and a
  // tenth share gives 5.
  const owner = Object.assign(friend(100, 0, { BDM: 20, SPT: 50 }), { career: Career.HUNTER });
  const [target, cause] = [enemy(200, 0, { BDM: 30, EDR: { 3: 150 } }), enemy(350)];
  const skill = owner.learns({ name: '技能', cd: 6, cost: 10, elemental: 3 }, 9);
  // The cells come last, so a test can replace the timing too.
  const status = owner.gets({ trigger_timing: AftKill, ...cells }, giver);
  // The 40 is the value in question that shares are taken from, and `cause` becomes the moment's
  // source.
  const act = () => owner.trigger(AftKill, skill, target, 40, {}, cause);
  return { giver, owner, target, cause, skill, status, act };
}

describe('a status acts', () => {
  it('as often as its odds say', () => {
    const { act } = scene({
      ...answers(1),
      trigger_odd: [
        ['0', '', '1000'],
        ['BDM', '0', '100'],
      ],
    });
    // The odds are 1000 + 20 × 100 = 3000 in 10000, with the owner's damage. Over 2000 tries the
    // allowed error of 0.05 is nearly five standard deviations, so chance hardly ever fails this.
    expect(Array.from({ length: 2000 }, act).filter(Boolean).length / 2000).toBeCloseTo(0.3, 1);
  });

  it('always when its odds come to nothing', () => {
    // No unit here is given STR, so the odds add up to 0, which counts as no odds at all.
    expect(scene({ ...answers(1), trigger_odd: [['STR', '0', '100']] }).act()).toBe(1);
  });

  it('once in its cooldown, which bad luck costs too, but not a failed condition', () => {
    const { act } = scene({ ...answers(1), cd: 2 });
    expect([act(), act()]).toEqual([1, 0]);
    pass(2);
    expect(act()).toBe(1);

    const [unlucky, unfit] = [
      scene({ cd: 2, trigger_odd: [['0', '', '1']] }),
      scene({ cd: 2, trigger_cond: [['9']] }),
    ];
    // Each sum is what `act` returned plus the cooldown left: 0 + 2 after bad luck, 0 + 0 after
    // the failed condition.
    expect([unlucky, unfit].map(each => each.act() + each.status.cd)).toEqual([2, 0]);
  });
});

describe('a status that is acting does not set itself off', () => {
  it('by the damage that it deals', () => {
    const [owner, target] = [friend(), enemy()];
    const tenth = [['0', '0', '', '', '0.1']];
    owner.gets({ trigger_timing: AftDmg, trigger_action: 3, trigger_tar: 2, value_rate: tenth });
    target.doDmg(500, { source: owner });
    // The tenth of 500 is damage by the owner as well; if it set the status off again, a third
    // entry of 5 would follow.
    expect(target.taken).toEqual([500, 50]);
  });

  it('through another', () => {
    const owner = friend();
    const heals = { trigger_timing: AftHeal, trigger_action: 10, ...fixed };
    for (const row of [heals, heals]) owner.gets(row);
    owner.setHp(1000);
    owner.doHeal(1, null, true);
    // Each acts once by itself and once for the other.
    expect(owner.hp).toBe(1001 + 4 * 300);
  });

  it('by coming anew', () => {
    const id = 'phoenix';
    // Being added makes the status give itself again, and it overwrites its own id, so without the
    // guard this would never end.
    statusRow({ trigger_timing: AddSt, overwrite: [id], trigger_status: [['1', id, '1', '0']] }, id);
    expect(friend().gets(id).depth).toBe(0);
  });
});

describe('a formula', () => {
  // The first cell picks the giver, the owner or the target, and the second a constant, a property
  // or the stacks of a status. Unknown choices read 0. APS reads as its inverse, 1 / 4, and MAIN
  // as the hunter's DEX.
  it.each([
    ['0,0,,', 1],
    ['0,1,BDM,0', 10],
    ['1,1,BDM,0', 20],
    ['2,1,BDM,0', 30],
    ['2,1,EDR,3', 150],
    ['1,1,BDM,3', 0],
    ['x,0,,', 0],
    ['0,9,,', 0],
    ['0,1,LVL,', 3],
    ['0,1,PLV,', 2],
    ['0,1,CD,', 6],
    ['0,1,COST,', 0.2],
    ['0,1,APS,', 0.25],
    ['0,1,MAIN,', 7],
    ['0,1,DIST,', 200],
    ['1,1,LOST_HP,', 0.25],
    ['0,1,TAR,', 1],
    ['0,1,FRIEND,', 1],
    ['0,1,EQ_RARE,5', 0],
    ['0,1,GEM,', 0],
    ['1,2,layers,1', 2],
    ['1,2,layers,0', 0],
  ])('%s reads %d', (row, expected) => {
    // The appended 10 is the factor of the row, hence the tenfold expectation below.
    const { owner, act } = scene({ ...answers(1), value_rate: [[...row.split(','), '10']] });
    owner.setHp(7500);
    // The inner call gives the first stack and the outer one the second, which the `layers` rows
    // count.
    owner.gets(owner.gets(statusRow({ depth_max: 5, repeat_type: 2 }, 'layers')).id);
    expect(act()).toBeCloseTo(10 * expected);
  });
});

// The last two cells are the amount and its cap. A cap of 0 sets no limit, a negative amount has a
// negative cap, and a row without the cell changes nothing. Mode 3 multiplies by the value in
// question: 40 × level 3 × 2 = 240.
describe('a change', () => {
  it.each([
    ['0,,,2,0', 2],
    ['1,BDM,0,2,0', 20],
    ['1,COST,,2,0', 0.4],
    ['1,VAL,,2,0', 0],
    ['2,layers,1,2,0', 4],
    ['2,layers,0,2,0', 2],
    ['2,unknown,0,2,0', 0],
    ['3,VAL,,2,0', 80],
    ['3,LVL,,2,0', 240],
    ['4,VAL,,0.2,0', 0.2],
    ['4,LVL,,2,0', 6],
    ['5,,,2,0', 0],
    ['0,,,80,50', 50],
    ['0,,,-80,-50', -50],
    ['0,,,2', 0],
  ])('%s makes %d of the value in question', (row, expected) => {
    const { owner, act } = scene({ trigger_modify: [['VAL', '', ...row.split(',')]] });
    owner.gets(owner.gets(statusRow({ depth_max: 5, repeat_type: 2 }, 'layers')).id);
    expect(act()).toBeCloseTo(expected);
  });

  it('of properties adds up each time, and can be worked out anew', () => {
    const { owner, status, act } = scene({
      trigger_modify: [
        ['MAIN', '', '0', '', '', '5', '0'],
        ['EDR', '2', '0', '', '', '1', '0'],
      ],
    });
    const numbers = () => {
      pass(0.1);
      return [owner.getPropVal('DEX'), owner.getPropVal('EDR', 2)];
    };
    act();
    act();
    expect(numbers()).toEqual([10, 2]);
    // This drops what the two acts had summed up and applies the rows once.
    status.def.reTriggerModify(status);
    expect(numbers()).toEqual([5, 1]);
  });
});

describe('an action', () => {
  const half = { value_rate: [['0', '0', '', '', '0.5']] };

  // Changes are listed for owner, target and cause. The target's resistance halves fire: 40
  // becomes 20. A share in a fixed element skips it and stays 20, while one in the skill's element
  // is halved to 10. Scaled factors multiply with each other, 20 × 20 = 400.
  it.each<[string, Partial<StatusRow>, number[]]>([
    ['hurts the owner', { trigger_action: 2, ...fixed }, [-40, 0, 0]],
    ['hurts the target, who resists', { trigger_action: 3, trigger_tar: 2, ...fixed }, [0, -20, 0]],
    ['hurts the cause', { trigger_action: 1, trigger_tar: 3, ...fixed, ...half }, [0, 0, -20]],
    [
      'multiplies its scaled part',
      { trigger_action: 1, trigger_value: fixed.trigger_fixed_value },
      [-400, 0, 0],
    ],
    ['deals a share of the value as it is', { trigger_action: 3, trigger_tar: 2, ...half }, [0, -20, 0]],
    ["deals a share in the skill's element", { trigger_action: 7, trigger_tar: 2, ...half }, [0, -10, 0]],
    ['takes life', { trigger_action: 9, ...fixed }, [-40, 0, 0]],
    ['heals', { trigger_action: 10, ...fixed }, [40, 0, 0]],
    ['is unknown', { trigger_action: 8, ...fixed }, [0, 0, 0]],
  ])('%s', (_, cells, changes) => {
    const { owner, target, cause, act } = scene(cells);
    // Starting well below full life leaves room for the heal to show.
    for (const unit of [owner, target, cause]) unit.setHp(5000);
    act();
    expect([owner, target, cause].map(unit => unit.hp - 5000)).toEqual(changes);
  });

  it('that fails does not cost what follows', () => {
    const { owner, act } = scene({ trigger_action: 10, ...fixed, ...answers(1) });
    vi.spyOn(owner, 'doHeal').mockImplementation(() => {
      throw new Error('broken');
    });
    // The error is logged, and the answer that comes after the heal still counts.
    expect([act(), takeLog('error').length]).toEqual([1, 1]);
  });

  // The rows are functions so that skills are added while the test runs, not while the table is
  // being collected.
  it.each([
    ['a new skill', () => ['1', String(skillRow({ name: '新' })), '0'], '新'],
    ['the same skill', () => ['2', '0', '0'], '技能'],
    ['the slotted skill of a tier', () => ['3', String(Stype.ULT), '0'], '终极'],
  ])('casts %s', (_, row, label) => {
    const { owner, target, act } = scene({ trigger_skill: [row()] });
    owner.learns({ name: '终极', stype: Stype.ULT }).isCasting = true;
    // This enemy is nearer than the target, so a hit on the target proves that mode 0 kept the one
    // given.
    enemy(120);
    act();
    pass(0.5);
    expect(target.blows).toMatchObject([{ label }]);
  });

  // Skill 1 has no definition and type 9 is unknown, so each warns and is passed over. The last
  // row names no mode, which means the nearest enemy.
  it('casts at the nearest unless told otherwise, past rows that make no sense', () => {
    const { act } = scene({
      trigger_skill: [
        ['1', '1'],
        ['9', '0'],
        ['2', '0'],
      ],
    });
    const nearest = enemy(120);
    act();
    pass(0.5);
    expect([nearest.taken, takeLog('warn').length]).toEqual([[20], 2]);
  });

  it('summons only for as long as the status lasts', () => {
    const id = skillRow({ dmg: [], target_type: TargetType.Self, summon: [[String(npcRow()), '1', '0']] });
    const { status, act } = scene({ trigger_skill: [['1', String(id), '1']] });
    const { summons } = arena.world.summonMgr;
    act();
    pass(0.5);
    expect(summons.size).toBe(1);
    // The cast carries the status's uuid, which ties the summons to it.
    status.del();
    expect(summons.size).toBe(0);
  });

  // The amount is rounded to one decimal, 2.25 to 2.3. A first cell of 0 means the owner's own
  // career.
  it.each([
    ['0,0,,2.25,0', [2.3, Career.HUNTER]],
    ['3,BDM,0,-0.5,0', [-10, Career.MAGE]],
    ['0,,,0.1,1', [5, Career.HUNTER]],
  ])('changes the resource by %s', (row, change) => {
    const { owner, act } = scene({ trigger_sp: [row.split(',')] });
    const changed = vi.spyOn(owner, 'modifySp');
    act();
    expect(changed.mock.calls).toEqual([change]);
  });

  // The id 0 shortens just the moment's skill, by 2. The id -1 reaches both, by 20 × 0.25 = 5 of
  // their 6.
  it.each([
    ['0,0,,2', [4, 6]],
    ['-1,BDM,0,0.25', [1, 1]],
  ])('shortens cooldowns by %s', (row, left) => {
    const { owner, skill, act } = scene({ trigger_cd: [row.split(',')] });
    const skills = [skill, owner.learns({ cd: 6 })];
    for (const { skId } of skills) owner.entity?.getComData(SkillComponent)?.enterCd(skId);
    act();
    expect(skills.map(({ cd }) => cd)).toEqual(left);
  });

  it.each([
    ['the giver away from the owner', 0, [-30, 100, 200]],
    ['the owner away from the target', 1, [0, 70, 200]],
    ['the target away from the giver', 2, [0, 100, 230]],
  ])('moves %s', (_, mover, places) => {
    // The distance is scaled by the value rate: 60 × 0.5 = 30.
    const trigger_move = [[`${mover}`, `${DisplacementDirection.CASTER_DIRECTION}`, '60', '0']];
    const { giver, owner, target, act } = scene({ trigger_move, ...half });
    act();
    expect([giver.x, owner.x, target.x]).toEqual(places);
  });

  // A count other than 0 wins over the operation. Adding 3 to a unit without the status gives it
  // with its first stack and then adds 2.
  it.each([
    ['gives a status', 0, '1,0', 1],
    ['takes one off', 2, '-1,0', undefined],
    ['gives one with stacks', 0, '0,3', 3],
    ['adds stacks up to the cap', 2, '0,9', 5],
    ['takes stacks off', 3, '0,-2', 1],
    ['takes the last stack off', 2, '0,-9', undefined],
  ])('%s', (_, before, operation, after) => {
    const id = statusRow({ depth_max: 5, repeat_type: 2 });
    const { target, act } = scene({ trigger_status: [['2', id, ...operation.split(',')]] });
    for (let stack = 0; stack < before; stack++) target.gets(id);
    act();
    expect(target.getStatus(id)?.depth).toBe(after);
  });

  // The name 0 means the acting status itself; its only stack goes, and the status with it.
  it('spends its own stack, past a status that the table does not know', () => {
    const { owner, act } = scene({
      depth_max: 1,
      trigger_status: [
        ['1', 'unknown', '1', '0'],
        ['1', '0', '0', '-1'],
      ],
    });
    act();
    expect([owner.sts, takeLog('error').length]).toEqual([[], 1]);
  });
});
