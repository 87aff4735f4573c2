// What every affix takes straight from its row, rolled or not.
import { Data } from '../../core/config/data';
import type { EquipRandomAffixRow, GemRandomAffixRow } from '../../core/config/rows';

export type AffixRow = EquipRandomAffixRow | GemRandomAffixRow;

/** The key of the affixes that add to a weapon's damage per second. */
export const WEAPON_DAMAGE = 'ADM';

/** The skills that it gives, as far as they exist. */
export function skillsOf(row: AffixRow | undefined): number[] {
  return (row?.skill ?? []).map(Number).filter(id => id > 0 && Data.skill.get(id));
}

export function skillNameOf(row: AffixRow | undefined): string {
  return Data.skill.get(skillsOf(row)[0])?.name ?? '';
}

export function iconUrlOf(row: AffixRow | undefined): string {
  return row ? `icon/rune/r${row.icon}` : '';
}

/** Affixes that give skills stand out. */
export function lineColor(givesSkills: boolean): string {
  return givesSkills ? 'ffcc00' : '00ffff';
}
