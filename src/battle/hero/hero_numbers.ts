// What the player's possessions make of the hero's numbers.
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { EquipPos } from '../../equipment/equip/positions';
import { clamp } from '../../framework/geometry';
import { GemMgr } from '../../gems_crafting/gem/gem_mgr';
import type { HeroState } from '../../hero/role/stats';
import { TalentMgr } from '../../hero/talent/talent_mgr';
import { exact } from '../consts';
import type { PlayerChar } from './player_char';

/**
 * Feeds both `heroState` and `calcCombatVal`, so the two count the same progress.
 */
function collectedBy({ career }: PlayerChar): number {
  return EquipMgr.inst.getIllustratedEquipProgress(career).got;
}

export function heroState(hero: PlayerChar): HeroState {
  // Read afresh on each call, so the result reflects what is worn at that moment and must be built
  // again after a change.
  const worn = EquipMgr.inst.pos2Equip;
  return {
    level: hero.level,
    careerLevel: hero.clevel,
    career: hero.career,
    talents: TalentMgr.inst.curWear,
    pieces: worn.values(),
    mainHand: worn.getValue(EquipPos.MainHand),
    offHand: worn.getValue(EquipPos.OffHand),
    gems: GemMgr.inst.curWear,
    gemEcho: GemMgr.inst.echoVal,
    collected: collectedBy(hero),
  };
}

/** The damage of each hand from the final main attribute: half of it joins the weapon's damage per second. */
export function recalculateBDM(hero: PlayerChar): void {
  // `calcMainAttr` and `APS` must be final before this runs, since the results are written as
  // plain values and do not follow later changes.
  const { props } = hero;
  const ofAttribute = 0.5 * hero.calcMainAttr();
  // Null for an empty slot and for a piece without damage or speed, which also keeps the divisions
  // below from dividing by zero.
  const weaponAt = (pos: EquipPos) => {
    const piece = EquipMgr.inst.pos2Equip.getValue(pos);
    return piece && piece.DMG > 0 && piece.APS > 0
      ? { dps: ofAttribute + piece.getEqDps(), aps: piece.APS }
      : null;
  };
  // With a main attribute of 100 and a weapon of 30 per second at speed 1.25, `dps` is 80, `BDM`
  // 64 and `DPS` 80 again. Without a weapon the 50 of the attribute are spread over his own `APS`.
  const main = weaponAt(EquipPos.MainHand) ?? { dps: ofAttribute, aps: Math.max(0, props.getNumber('APS')) };
  // At zero speed `BDM` keeps its earlier value, and `DPS` becomes 0.
  if (main.dps > 0 && main.aps > 0) props.setValue('BDM', null, main.dps / main.aps);
  // The off hand has no bare-handed fallback: without a weapon there, both of its numbers are 0.
  const off = weaponAt(EquipPos.OffHand);
  props.assign({
    DPS: props.getNumber('BDM') * main.aps,
    ODM: off ? off.dps / off.aps : 0,
    ODS: off?.dps ?? 0,
  });
}

/** The one number by which heroes are ranked. */
export function calcCombatVal(hero: PlayerChar): number {
  const pieces = EquipMgr.inst.pos2Equip.values().reduce((sum, piece) => sum + piece.score, 0);
  // A gem of level 10 and rarity 3 gives 10 * 100 * 2 = 2000, of which 800 count below. Rarity is
  // held to 1 to 5, so the factor runs from 1 to 3.
  const gems = (GemMgr.inst.curWear?.getAllGems() ?? []).reduce((sum, { level, rare }) => {
    return sum + 10 * level ** 2 * (0.5 + 0.5 * clamp(rare, 1, 5));
  }, 0);
  return Math.max(0, Math.floor(exact(0.6 * pieces + 0.4 * gems + 10 * hero.clevel + 5 * collectedBy(hero))));
}
