// What a skill costs the hero and how long it cools down; in brackets, the same without his bonuses.
import type { PlayerChar } from '../../../battle/hero/player_char';
import type { SkillDef } from '../../../battle/skills/skill_def';
import { getCareerCostName } from '../../role/career';

export function costText(def: SkillDef, hero: PlayerChar): string {
  const cost = def.getCost(hero);
  if (cost <= 0) return '';
  const plain = def.getOriginCost(hero);
  return `${getCareerCostName(hero.career)}消耗：#cb${cost.toFixed(0)}#n点(#cb${plain.toFixed(0)}#n)`;
}

export function cooldownText(def: SkillDef, hero: PlayerChar): string {
  const byAttackSpeed = def.isApsSk(hero);
  if (!byAttackSpeed && def.getShowCd(hero) <= 0) return '';
  const [seconds, plain] = [def.calcCd(hero), def.getOriginCd(hero)].map(cd => cd.toFixed(2));
  return `${byAttackSpeed ? '攻速技能' : '冷却技能'}：#c00ffff${seconds}#n秒(#cb${plain}#n)`;
}
