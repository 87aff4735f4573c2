/*
 * Checks the numbers that a skill's table row gives once its caster's properties are added, and
 * how incomplete or unknown rows are treated. The table of cases names a method of SkillDef, the
 * cells, the properties and the result; one shared body builds the caster and the skill and calls
 * that method. The later cases look at the description, a real cast and a failed lookup.
 */
import { describe, expect, it } from 'vitest';
import { ConfigTable } from '../../core/config/config_table';
import { Data } from '../../core/config/data';
import type { SkillRow } from '../../core/config/rows';
import type { PropRecord } from '../../hero/role/prop_dict';
import { SkillComponent } from '../world/stores';
import { Skill } from './skill';
import { SkillDef } from './skill_def';
import { enemy, friend, pass, takeLog, useArena } from './testing';

useArena();

type Reading = 'getCastRange' | 'getTargetCnt' | 'calcCd' | 'getCost' | 'getSkBdm' | 'getElementType';
type Case = [
  what: string,
  Reading | 'getExtraExecInterval' | 'getFlyInterval',
  Partial<SkillRow>,
  PropRecord,
  number,
];

const byAps = { apscd: 1 };

// The pace of cooldowns stays between 0.2 and 5: 8 + 2 seconds at five times the pace are 2, and 2
// seconds at a fifth are 10. With attack speed, 2 / (2 x 4) gives 0.25, and SK_CD has no part in
// it. Only positive damage rates are raised, so 120 becomes 121, -0.5 of 100 stays -50, and the
// sum is 71.
describe('a skill in the hands of its caster', () => {
  // Keys that begin with SK_ are bonuses to this skill.
  it.each<Case>([
    ['a range of its own', 'getCastRange', { originRange: 150 }, { SK_RNG: 10.9 }, 160],
    ['a range from the attack range', 'getCastRange', { castRange: -20 }, { AKR: 100 }, 80],
    ['no range below 0', 'getCastRange', { castRange: -200 }, { AKR: 100 }, 0],
    ['at least one target', 'getTargetCnt', { target_cnt: 1 }, { SK_TCNT: -3 }, 1],
    ['the floor of its group', 'calcCd', { cd: 0.5, gcd: 2 }, {}, 1],
    ['no floor without a group', 'calcCd', { cd: 0 }, {}, 0],
    ['a fifth of the cooldown at most', 'calcCd', { cd: 8 }, { SK_CD: 2, CDR: { 0: 10 } }, 2],
    ['five times the cooldown at most', 'calcCd', { cd: 2 }, { CDR: { 0: -2 } }, 10],
    ['attack speed alone', 'calcCd', { ...byAps, gcd: 2, aps_rate: 2 }, { APS: 2, ASI: 3, SK_CD: 5 }, 0.25],
    ['half a cost rounded up', 'getCost', { cost: 45 }, { RCR: 0.1, MNC: 0.1, SK_RCR: 0.1 }, 32],
    ['nothing below free', 'getCost', { cost: 10 }, { RCR: 1.5 }, 0],
    ['a cost for each second of attacking', 'getCost', { ...byAps, cost: 10 }, { APS: 2 }, 5],
    ['no endless cost without attacks', 'getCost', { ...byAps, cost: 10 }, { APS: 0 }, 0],
    ['a raised rate', 'getSkBdm', { dmg: [['0', 'BDM', '0', '1.5']] }, { SK_DMG_RATE: 0.5 }, 200],
    [
      'flat and negative parts',
      'getSkBdm',
      {
        dmg: [
          ['0', '0', '0', '120'],
          ['0', 'BDM', '0', '-0.5'],
          ['0', 'BDM', '0', '0'],
        ],
      },
      { SK_DMG_RATE: 1 },
      71,
    ],
    ['another element', 'getElementType', { elemental: 2 }, { SK_ETYPE: 3 }, 3],
    ['no element', 'getElementType', { elemental: 3 }, { SK_ETYPE: 7 }, 0],
    ['quicker executions', 'getExtraExecInterval', { interval: 200 }, { SK_INT: 1 }, 0.1],
    ['no endless wait', 'getExtraExecInterval', { interval: 200 }, { SK_INT: -1 }, 0.2],
    ['no more than ten pulses a second', 'getFlyInterval', { fly_interval: 300 }, { SK_FINT: 9 }, 0.1],
  ])('has %s', (_, reading, cells, props, expected) => {
    const isBonus = (key: string) => key.startsWith('SK_');
    const caster = friend(0, 0, Object.fromEntries(Object.entries(props).filter(([key]) => !isBonus(key))));
    const { def } = caster.learns(cells);
    // These are kept under the skill's id as sub-key, which is known only once the caster has
    // learnt the skill.
    for (const key of Object.keys(props).filter(isBonus)) caster.setPropVal(key, def.id, Number(props[key]));

    // Not an exact comparison, because factors such as 1 - 0.8 are not exact in binary.
    expect(def[reading](caster)).toBeCloseTo(expected, 9);
  });

  it('describes itself without the value that it cannot know', () => {
    // The first placeholder takes its percent sign along, so none is left hanging in the text.
    const { def } = friend().learns({ name: '回春', desc: '回复{$value}%生命和{$value}法力' });
    expect(def.detail).toBe('#cy回春#n\n回复生命和法力');
  });

  it('hits, and gives its status, from rows that lack nearly every cell', () => {
    const [caster, target] = [friend(), enemy()];
    const skill = { 2: { cd: 9, target_type: 210, dmg: [['0', '0', '0', '7']], tar_status: ['bare'] } };
    // SkillDef keeps each definition it has built, so the table must be replaced before id 2 is
    // first looked up; a later change to the row would go unnoticed.
    Object.assign(Data, {
      skill: new ConfigTable('skill', skill),
      status: new ConfigTable('status', { bare: {} }),
    });
    // The cooldown of 9 seconds allows a single cast in the second that follows, hence one flat
    // hit of 7.
    caster.entity?.getComData(SkillComponent)?.setSk(3, new Skill(2, caster));

    pass(1);

    expect([target.taken, target.sts.length]).toEqual([[7], 1]);
  });

  it('is refused with a line in the log when the table does not know it', () => {
    // Only create writes to the log; getSkillDef gives null silently, so two lookups leave one
    // line.
    expect([SkillDef.getSkillDef(1), Skill.create(1, friend())]).toEqual([null, null]);
    expect(takeLog('warn')).toHaveLength(1);
  });
});
