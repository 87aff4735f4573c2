// The red dots of the gem slots.
import { ALL_EQ_POS } from '../../equipment/equip/positions';
import { HintMgr } from '../../screens/hint/hint_mgr';
import type { Gem } from './gem';
import { getGemPosHintType, placesOf } from './gem_places';
import { worthWearing } from './gem_rules';
import type { GemWear } from './gem_wear';
import { SlotMgr } from './slot_mgr';

/**
 * Marks the loose gems that are worth wearing, then the slots: an empty one when such a gem fits it, a filled one when
 * its gem can be upgraded. A position that no loose gem fits has no dot at all.
 */
export function calcGemHints(wear: GemWear, loose: readonly Gem[]): void {
  const worthy = worthWearing(wear, loose, new Set(ALL_EQ_POS.filter(pos => wear.getEmpySlotIdx(pos) > 0)));
  for (const gem of loose) gem.hintUp = worthy.has(gem);

  const fitted = new Set(loose.flatMap(gem => gem.poses));
  const wanted = new Set([...worthy].flatMap(gem => gem.poses));
  for (const { pos, idx } of placesOf()) {
    const worn = wear.getGemByPosAndIdx(pos, idx);
    const hasWork = worn ? fitted.has(pos) && worn.canUpgradeNow() : wanted.has(pos);
    const isOn = hasWork && SlotMgr.inst.isSlotUnlock(pos, idx);
    HintMgr.inst.setHint(getGemPosHintType(pos, idx), isOn ? 1 : 0);
  }
}
