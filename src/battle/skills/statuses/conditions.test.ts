/*
 * Checks each condition code by giving a fighter a status that has it and seeing whether the
 * status acts on a blow. `scene` sets up the fighters and the skill, a case may change them, and
 * `holds` gives the status, triggers it and clears up. Every string of codes gets a scene of its
 * own, so no check sees what an earlier one changed on its fighters. The cases list the codes that
 * must hold beside those that must fail, which covers both sides of a bound.
 */
import { describe, expect, it, vi } from 'vitest';
import { Equip } from '../../../equipment/equip/equip';
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { EquipPos } from '../../../equipment/equip/positions';
import { HashDict } from '../../../framework/containers';
import { Career } from '../../../hero/role/career';
import { Leader } from '../../../hero/role/leader';
import { TriggerTiming } from '../../../hero/skill/consts';
import { UnitSt } from '../../consts';
import { Skill } from '../skill';
import { answers, arena, enemy, friend, npcRow, skillRow, statusRow, takeLog, useArena } from '../testing';
import type { TriggerExtra } from './status_def';

useArena();

const { AftDmg } = TriggerTiming;

/**
 * A hunter at half life and a quarter of his focus hits an elite beast at full life, 100 away and slowed, for 40. He
 * uses skill 77, of fire, group 7 and tier 2, from afar. His status has one stack.
 */
function scene() {
  const owner = Object.assign(friend(0, 0, { DEX: 9, CUR_SPT: 25, MOV: 100 }), { career: Career.HUNTER });
  // Both have a MOV of 100, so the negative MOI alone makes the target the slower one, as 242 and
  // 244 need.
  const target = Object.assign(enemy(100, 0, { MOV: 100, MOI: -0.5 }), {
    cate: 2,
    rare: 3,
    actSt: UnitSt.ST_WALK,
  });
  const giver = friend(-500);
  owner.setHp(5000);
  // Each of the three carries a status with its own id, so a condition that looked at the wrong
  // fighter would give the wrong answer.
  owner.gets(statusRow({ stype: '4' }, 'his'));
  target.gets(statusRow({ stype: '5' }, 'its'));
  giver.gets(statusRow({}, 'givers'));
  const skill = new Skill(skillRow({ elemental: 3, group: 7, stype: 2 }, 77), owner);
  // The bar belongs to the one shared player and outlives a scene. Without this, the skill that
  // one case puts there would still be on it in the next.
  Leader.inst.playerChar.pos2Sk.clear();
  return {
    owner,
    target,
    giver,
    skill,
    value: 40,
    extra: {} as TriggerExtra,
    noSkill: false,
    noTarget: false,
  };
}

type Scene = ReturnType<typeof scene>;

/**
 * A plus sign separates rows and a comma separates cells: "10+101,its" is two conditions on one
 * status. It fails because the owner carries `his`, though 10 holds.
 */
function holds(rows: string, change: (scene: Scene) => void = () => {}): boolean {
  const at = scene();
  // Comes before the status is given and triggered, so that both already meet the changed scene.
  change(at);
  const trigger_cond = rows.split('+').map(row => row.split(','));
  // The cap of 1 gives it exactly one stack, which 41 and 42 count, and the giver becomes its
  // `from`, which 300 and 301 look at.
  const status = at.owner.gets(
    { trigger_timing: AftDmg, depth_max: 1, trigger_cond, ...answers(1) },
    at.giver,
  );
  const result = at.owner.trigger(
    AftDmg,
    at.noSkill ? null : at.skill,
    at.noTarget ? null : at.target,
    at.value,
    at.extra,
  );
  // The arena is shared by all strings of a case. Fighters that stayed would be counted among the
  // enemies around the next owner.
  status.del();
  for (const unit of [at.owner, at.target, at.giver]) unit.leaves();
  return result === 1;
}

/**
 * The double-hand flag is written even when false, because 31 asks for exactly false and a missing
 * flag would fail it. It is spread last, so `cells` cannot override it.
 */
function wears(pos: EquipPos, cells: object, isDoubleHand = false): void {
  const worn = new HashDict<EquipPos, Equip>();
  const piece: Equip = Object.create(Equip.prototype);
  const values = Object.entries({ ...cells, isDoubleHand }).map(([name, value]) => [name, { value }]);
  // Defined as own properties, the values cover whatever the prototype has under these names, and
  // no constructor has to run.
  worn.setValue(pos, Object.defineProperties(piece, Object.fromEntries(values)));
  vi.spyOn(EquipMgr.inst, 'pos2Equip', 'get').mockReturnValue(worn);
}

// Many bounds sit right on the edge. Life is 5000 of 10000, so "103,0.5" holds and "102,0.5"
// fails. "19,x" and "20,x" both hold, since a bound that does not read refuses nothing, but "1,x"
// fails because no id equals NaN.
describe('conditions', () => {
  // Rows are "code,parameter,second parameter"; those joined by "+" stand in one status.
  it.each<[string, holding: string, failing: string, change?: (scene: Scene) => void]>([
    ['the skill', '1,77 2,7 3,2 4,3 5,1 6,1 7,1 8,1 10', '1,1 2,1 3,1 4,1 5,77 6,7 7,2 8,3 9 26'],
    ['the blow', '13,40 18 19,40 20,41 22,40', '11,0 12,0 13,41 14,0 15,0 16,0 17 19,41 20,40 21,0 22,41'],
    ['the stacks', '41,1 42,2', '41,2 42,1'],
    ['the owner', '100,its 101,his 111,4 112,1 113,2 109', '100,his 101,its 111,5 112,2 113,1 108 110 254'],
    ['his life and focus', '102,0.6 103,0.5 104,0.3 105,0.25 106', '102,0.5 103,0.6 104,0.25 105,0.3 107'],
    [
      'the enemies around him',
      '114,1 115,2 252,100,1 253,99,1',
      '114,2 115,1 252,99,1 252,0,0 253,100,1 253,0,1',
    ],
    [
      'the target',
      '200,his 201,its 211,5 212,2 213,1 221,2 222,1',
      '200,its 201,his 211,4 212,1 213,2 221,1 222,2',
    ],
    ['its life and rank', '202,1.1 203,1 204,0 205,9 230,3 231,4', '202,1 203,1.1 230,4 231,3'],
    ['its distance and speed', '240,100 241,101 242 244', '240,101 241,100 243 245'],
    ['the giver', '300,his 301,givers', '300,givers 301,his'],
    ['several rows', '10+101,his', '10+101,its 9+101,his'],
    ['a parameter that does not read', '19,x 20,x 5,x', '1,x'],
    ['a skill that is not on the bar', '25 27,77 23,3 117', '23,0 23,1 23,2 24 28,77 31 32 33 34,7 116'],
    ['one that is', '24 28,77', '25 27,77', ({ skill }) => Leader.inst.playerChar.pos2Sk.set(3, skill)],
    ['the main attack', '23,0 23,1', '23,2 24 25', ({ skill }) => Object.assign(skill, { isAtkSk: true })],
    ['the other attack', '23,0 23,2', '23,1', ({ skill }) => Object.assign(skill, { isOffAtkSk: true })],
    ['a skill at attack speed', '26', '9', ({ owner }) => owner.props.setValue('SK_APSCD', 77, 1)],
    ['a blow in melee', '21,40', '22,0', ({ owner }) => Object.assign(owner, { atkMethod: 1 })],
    [
      'no skill',
      '9 19,1',
      '5,1 6,1 7,1 8,1 10 13,0 22,0 23,3 25',
      at => Object.assign(at, { noSkill: true }),
    ],
    ['ice without a skill', '12,40', '13,0', at => Object.assign(at, { noSkill: true, extra: { etype: 2 } })],
    ['no value', '10', '13,0 18 19,0 20,1 22,0 27,77', at => Object.assign(at, { value: 0 })],
    [
      'no target',
      '10',
      '106 107 200,his 204,1 213,1 222,1 241,1 243',
      at => Object.assign(at, { noTarget: true }),
    ],
    ['a target that is gone', '10', '200,his 241,1', ({ target }) => target.leaves()],
    ['a critical blow', '17', '18', at => Object.assign(at, { extra: { isCritical: true } })],
    ['a cast of a status', '116', '117', at => Object.assign(at, { extra: { isStsTrigger: true } })],
    [
      'a fighter without career',
      '104,0 105,9 108',
      '109',
      ({ owner }) => Object.assign(owner, { career: 0 }),
    ],
    ['a weaker target', '107', '106', ({ target }) => target.setHp(5000)],
    ['a quicker target', '243 245', '242 244', ({ target }) => target.setPropVal('MOI', null, 0.5)],
    ['a summon', '254', '9', ({ owner }) => arena.world.summonMgr.genSummon({ npcId: npcRow(), owner })],
    ['a dagger', '31 34,7', '32 33 34,8', () => wears(EquipPos.MainHand, { type: 7 })],
    ['a bow', '32', '31', () => wears(EquipPos.MainHand, {}, true)],
    ['a second weapon', '33', '31', () => wears(EquipPos.OffHand, { ASI: 0.1 })],
  ])('on %s', (_, holding, failing, change) => {
    // Filtering instead of checking one by one makes a failure name each string that went wrong.
    expect(holding.split(' ').filter(rows => !holds(rows, change))).toEqual([]);
    expect(failing.split(' ').filter(rows => holds(rows, change))).toEqual([]);
  });

  it('with an unknown code never hold, and say so', () => {
    // The array is filled from left to right, so the error is logged before the log is taken. It
    // comes when the condition is checked, not when the row is read.
    expect([holds('999'), takeLog('error').length]).toEqual([false, 1]);
  });
});
