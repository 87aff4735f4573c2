import { UI_chk_skill } from '../../../screen_bindings/skill';
import { Leader } from '../../role/leader';
import { unlockLevelOf } from '../skill_tables';
import { SpecializeMgr } from '../specialize/specialize_mgr';

/** What a tree is shown to take, whatever its layers add up to. */
const TREE_POINTS = 11;

/** A skill of the career in the list from which a slot is filled. */
export class SkillChk extends UI_chk_skill {
  skId = 0;

  bindSkId(skId: number): void {
    const { level, playerChar: hero } = Leader.inst;
    const def = hero.skId2Sk.get(skId)?.def;
    const cost = def?.getCost(hero) ?? 0;
    this.skId = skId;
    this.touchable = level >= unlockLevelOf(skId);
    this.ctr_unlock.selectedIndex = this.touchable ? 1 : 0;
    this.m_unlock.text = `${unlockLevelOf(skId)}级`;
    this.m_icon.url = def?.url ?? '';
    this.m_name.text = def?.name ?? '';
    this.m_cost.title = cost.toFixed(0);
    this.ctr_cost.selectedIndex = cost > 0 ? 1 : 0;
    this.ctr_etype.selectedIndex = def?.getElementType(hero) ?? 0;
    this.ctr_equip.selectedIndex = hero.skId2Pos.has(skId) ? 1 : 0;
    this.m_pro.text = progressOf(skId);
  }
}

function progressOf(skId: number): string {
  const tree = SpecializeMgr.inst.getSpDataByMainSkId(skId);
  if (!tree) return '';
  const takesPoints = tree.getAllSkills().some(sub => sub.maxLevel > 0);
  return takesPoints ? `${tree.totalPoint}/${TREE_POINTS}` : String(tree.totalPoint);
}
