// Who can learn which skill, and when: the tables, by the questions that are asked of them.
import { Data } from '../../core/config/data';
import type { SpecializeRow } from '../../core/config/rows';
import { HashDict } from '../../framework/containers';

/** Lists of skills in the order of their ids as text, 10150 before 9000. */
type Lists = HashDict<number, number[]>;

export const grp2Skills: Lists = new HashDict();
/** The groups that open at a role level, once for each of their skills. */
export const unlockLevel2Grp: Lists = new HashDict();
/** By career, then by group. */
export const roleGrp2Skills = new HashDict<number, Lists>();
export const career2Skills: Lists = new HashDict();
const skId2UnlockLevel = new HashDict<number, number>();
/** By career, then by role level. */
export const careerAndUnlockLevel2SkIds = new HashDict<number, Lists>();
/** The sub-skills that specialize a main skill. */
export const skill2SpSkills: Lists = new HashDict();
/** By sub-skill. */
export const spSkillConf = new HashDict<number, SpecializeRow>();
/** The main skills that can be specialized. */
export const spMainSkIdValid = new HashDict<number, true>();

const all = [
  grp2Skills,
  unlockLevel2Grp,
  roleGrp2Skills,
  career2Skills,
  skId2UnlockLevel,
  careerAndUnlockLevel2SkIds,
  skill2SpSkills,
  spSkillConf,
  spMainSkIdValid,
];

/** The role level from which a skill can be used. */
export function unlockLevelOf(skillId: number): number {
  return skId2UnlockLevel.getValue(skillId) ?? 0;
}

/** The sub-skills of a main skill share its thousands. */
function mainSkillOf(subSkillId: number): number {
  return 1000 * Math.floor(subSkillId / 1000);
}

export function fillSkillTables(): void {
  for (const table of all) table.clear();
  for (const id of Data.skill.keys.map(String).sort().map(Number)) fileSkill(id);
  for (const id of Data.specialize.keys) {
    const row = Data.specialize.get(id);
    if (!row) continue;
    spSkillConf.setValue(row.skill, row);
    spMainSkIdValid.setValue(mainSkillOf(row.skill), true);
  }
}

function fileSkill(id: number): void {
  const row = Data.skill.get(id);
  if (!row) return;
  const { group, unlock, class: career, parent } = row;
  if (parent > 0) append(skill2SpSkills, parent, id);
  if (!(group > 0)) return;
  append(grp2Skills, group, id);
  append(unlockLevel2Grp, unlock, group);
  if (!(career > 0)) return;
  append(inner(roleGrp2Skills, career), group, id);
  append(career2Skills, career, id);
  skId2UnlockLevel.setValue(id, unlock);
  append(inner(careerAndUnlockLevel2SkIds, career), unlock, id);
}

function append(lists: Lists, key: number, value: number): void {
  const list = lists.getValue(key);
  if (list) list.push(value);
  else lists.setValue(key, [value]);
}

function inner(dict: HashDict<number, Lists>, key: number): Lists {
  let lists = dict.getValue(key);
  if (!lists) {
    lists = new HashDict();
    dict.setValue(key, lists);
  }
  return lists;
}
