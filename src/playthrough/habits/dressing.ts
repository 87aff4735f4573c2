// He trusts the green arrows, and keeps his bag tidy.
import { EquipHint } from '../../equipment/equip/comparison';
import type { Equip } from '../../equipment/equip/equip';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { UnlockFuncId } from '../../features/home/unlock_func_id';
import { Leader } from '../../hero/role/leader';
import type { Diary } from '../diary';
import { isOpen } from '../means';

const TIDY_BAG = 12;

/** The best piece first; each is looked at once. */
export async function wearWhatIsBetter(diary: Diary): Promise<void> {
  const equips = EquipMgr.inst;
  await equips.fetchRoleEquips();
  for (const piece of equips.getRoleEquips(null, true).sort((a, b) => b.score - a.score)) {
    equips.setEqNotNew(piece);
    const better = piece.comparisons.find(({ hint }) => hint === EquipHint.Leading);
    if (!better || !piece.isLevelFit()) continue;
    if (await Leader.inst.changeEquip(piece.getAutoPos() || better.pos, piece)) diary.noteNewPiece();
  }
}

/** He cannot part with a legendary piece while the depot has room. */
export async function tidyBag(): Promise<void> {
  const equips = EquipMgr.inst;
  if (equips.curRoleEquipCnt < TIDY_BAG) return;
  for (const piece of equips.getRoleEquips().filter(isKeepsake)) {
    await equips.fetchPublicEquips();
    if (!equips.isPublicBagFull()) await equips.depositEquip(piece);
  }
  await equips.sellEquip(equips.getRoleEquips());
}

function isKeepsake(piece: Equip): boolean {
  return piece.isLegendaryEquip() && isOpen(UnlockFuncId.DEPOT);
}
