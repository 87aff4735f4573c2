// What skills are paid with: rage, focus or mana.
import { Color } from '../../framework/geometry';
import { Career } from '../../hero/role/career';
import type { CombatUnit } from '../fighters/combat_unit';
import { outside } from '../outside';

const rage = { now: 'CUR_FRY', max: 'FRY', reduction: 'FRC', perSecond: 'FPS' };
const focus = { now: 'CUR_SPT', max: 'SPT', reduction: 'SPC', perSecond: 'SPS' };
const mana = { now: 'CUR_MAN', max: 'MAN', reduction: 'MNC', perSecond: 'MPS' };
const CYAN = new Color(0, 255, 255);

/** The keys of its properties. */
export type Resource = typeof mana;

export const allResources: readonly Resource[] = [rage, focus, mana];

export function resourceOf(career: number): Resource {
  return career === Career.WARRIOR ? rage : career === Career.HUNTER ? focus : mana;
}

/** Of the career's resource, or with no career of all three. A gain floats up. */
export function changeResource(unit: CombatUnit, amount: number, career: number): void {
  unit.modifySp(amount, career);
  if (amount > 0 && !outside.hide.nonDmgPopup) unit.popupMgr.add(String(amount), CYAN);
}
