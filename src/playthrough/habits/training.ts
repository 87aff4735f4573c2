// Career levels, the skill bar and specializations.
import { Data } from '../../core/config/data';
import { ResType } from '../../core/player/res_type';
import { Leader } from '../../hero/role/leader';
import { MAX_ROLE_SKILL_POS } from '../../hero/skill/consts';
import { careerAndUnlockLevel2SkIds } from '../../hero/skill/skill_tables';
import { SpecializeMgr } from '../../hero/skill/specialize/specialize_mgr';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';
import { owned } from '../means';

export async function buyCareerLevels(): Promise<void> {
  const leader = Leader.inst;
  // The hint is read again after each level. A falsy answer from cLevelUp ends the loop too;
  // otherwise a refused level would be tried forever while the hint stays lit.
  while (HintMgr.inst.getHint(HintType.HtCareerLevel) > 0 && (await leader.cLevelUp()));
}

/** New skills fill the free slots by themselves; one that finds none he tries in the last. */
export async function tryNewestSkill(): Promise<void> {
  const { career, level, skillBar, playerChar } = Leader.inst;
  const byLevel = careerAndUnlockLevel2SkIds.getValue(career);
  // The highest unlock level that he has reached: with unlocks at 1, 10 and 15, a hero of level 12
  // gets 10. If none is reached, Math.max gives -Infinity, which is no unlock level.
  const newest = Math.max(...(byLevel?.keys() ?? []).filter(unlock => unlock <= level));
  const skill = byLevel?.getValue(newest)?.find(id => Data.skill.get(id)?.parent === 0);
  // A skill that is on the bar already stays where it is.
  if (skill && !skillBar.posOf(skill)) await playerChar.changeSkill(MAX_ROLE_SKILL_POS, skill);
}

/** Into the first place that takes one. */
export async function spendPoints(): Promise<void> {
  const specialize = SpecializeMgr.inst;
  for (const tree of specialize.getAllSpSkData()) {
    for (const { skId } of tree.getAllSkills()) {
      // Both conditions are checked again after each point, so a skill takes points until it is
      // full or none are left, and only then does the next have its turn.
      while (owned(ResType.T_SP) > 0 && tree.canAddPoint(skId).succ) {
        const refusal = await specialize.addSubSpSkillPt(tree.mainSkId, skId);
        // A truthy answer is the reason for a refusal. Throwing stops the loop, which could
        // otherwise repeat the same request without end.
        if (refusal) throw new Error(refusal);
      }
    }
  }
}
