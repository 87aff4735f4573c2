// What is seen of a hit.
import type { Vec2 } from '../../../framework/geometry';
import type { CombatUnit } from '../../fighters/combat_unit';
import { WHITE } from '../../fighters/popup_mgr';
import type { EffectRequest } from '../../fighters/shown_unit';
import { outside } from '../../outside';
import type { Skill } from '../skill';

/** The size of an effect that covers a circle; its own size when there is no circle. */
export function around(radius: number): EffectRequest['size'] {
  return radius > 0 ? { width: 2 * radius, height: 2 * radius } : null;
}

export function showWord(unit: CombatUnit, word: string, critical: boolean): void {
  unit.popupMgr.add(word, WHITE, critical);
}

export function showHitOn(target: CombatUnit, { def, owner }: Skill): void {
  const effName = def.getHitEff(owner);
  if (effName && !outside.hide.hitEff) target.addEffect({ effName, isBehind: def.getHitEffBehind() });
}

/** On the ground, over a circle. A skill without a hit effect shows its owner's. */
function showHitAt(position: Vec2, radius: number, { def, owner }: Skill): void {
  const effName = def.getHitEff(owner) || owner.hEff;
  if (!effName || outside.hide.hitEff) return;
  const size = def.banEffScale ? null : around(radius);
  owner.addEffect({ effName, size, isBehind: def.getHitEffBehind(), position });
}

/** Falling objects show theirs where they land. */
export function showHit(target: CombatUnit, skill: Skill): void {
  const { def, owner } = skill;
  if (def.enterEff) return;
  if (!def.isHitEffOnlyMainTarget()) {
    showHitOn(target, skill);
  } else if (!skill.hitEffScenePlayedThisCast && target.entity) {
    skill.hitEffScenePlayedThisCast = true;
    showHitAt(target.entity.pos, def.getRangeSize(owner) || def.getEnterRadius(owner), skill);
  }
}

export function showLanding(position: Vec2, radius: number, skill: Skill): void {
  const { def, owner } = skill;
  if (def.getHitEff(owner)) showHitAt(position, radius, skill);
  else if (owner.hEff && !outside.hide.hitEff) owner.addEffect({ effName: owner.hEff, position });
}
