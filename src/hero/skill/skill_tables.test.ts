/*
 * Fills the skill tables from a handful of rows and asks each exported table one question.
 */
import { expect, test } from 'vitest';
import { fillData } from '../../core/config/data';
import {
  career2Skills,
  careerAndUnlockLevel2SkIds,
  fillSkillTables,
  grp2Skills,
  roleGrp2Skills,
  skill2SpSkills,
  spMainSkIdValid,
  spSkillConf,
  unlockLevel2Grp,
} from './skill_tables';

test('skills are found by group, level, career and main skill, in the order of their ids as text', () => {
  const skill = {
    9000: { group: 7, class: 2, unlock: 5, parent: 0 },
    10150: { group: 7, class: 2, unlock: 5, parent: 0 },
    10200: { group: 8, class: 0, unlock: 5, parent: 0 },
    9011: { group: 0, class: 2, unlock: 1, parent: 9000 },
  };
  // Both rows name sub-skill 9011, and the later one wins, hence the highest level 5.
  fillData({ skill, specialize: { 1: { skill: 9011, max: 1 }, 2: { skill: 9011, max: 5 } } }, null);
  fillSkillTables();
  // The second fill would double every list if the tables were not cleared first.
  fillSkillTables();

  expect(grp2Skills.getValue(7)).toEqual([10150, 9000]);
  // As text the ids run 10150, 10200, 9000, which gives the groups 7, 8, 7. 9011 has no group and
  // is left out.
  expect(unlockLevel2Grp.getValue(5)).toEqual([7, 8, 7]);
  expect(career2Skills.getValue(2)).toEqual([10150, 9000]);
  expect(roleGrp2Skills.getValue(2)?.keys()).toEqual([7]);
  expect(careerAndUnlockLevel2SkIds.getValue(2)?.getValue(5)).toEqual([10150, 9000]);
  expect(skill2SpSkills.getValue(9000)).toEqual([9011]);
  expect(spSkillConf.getValue(9011)?.max).toBe(5);
  expect(spMainSkIdValid.keys()).toEqual([9000]);
});
