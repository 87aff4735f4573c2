import type { Affix } from '../../equipment/equip/affix';
import type { Equip } from '../../equipment/equip/equip';
import { PreviewAffix } from '../../equipment/equip/preview_affix';

/** From the lowest to the highest that an affix can roll on this piece. */
export function affixRangeOn({ level, rare, type, APS, isDoubleHand }: Equip, affixId: number): string {
  return new PreviewAffix(affixId).getDesc(level, rare, type, APS, isDoubleHand);
}

/** "+6%"; "" for an affix that has not been upgraded. */
export function upgradeBonusOf({ upgradeCnt, upgradeRatio }: Affix): string {
  return upgradeCnt > 0 ? `+${Math.round(100 * upgradeRatio)}%` : '';
}
