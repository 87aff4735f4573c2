// What the enchanter and the artisan do for him: a step at each visit, the weapon first.
import type { Equip } from '../../equipment/equip/equip';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { ALL_EQ_POS } from '../../equipment/equip/positions';
import { ForgeMgr } from '../../gems_crafting/camp/artisan/forge_mgr';
import { Leader } from '../../hero/role/leader';
import { canPay } from '../means';

/** He forges a piece when the one that he wears is so many levels behind it. */
const OUTGROWN = 4;

function worn(): Equip[] {
  return ALL_EQ_POS.flatMap(pos => EquipMgr.inst.curWear?.getEquipByPos(pos) ?? []);
}

export async function upgradePiece(): Promise<void> {
  const piece = worn().find(each => canPay(each.getUpgradeNeeds()));
  if (piece) await EquipMgr.inst.upgradeEquip(piece);
}

/** Each piece once; he keeps the better roll. */
export async function rerollPiece(): Promise<void> {
  const piece = worn().find(each => each.magicCnt === 0 && canPay(each.getMagicNeeds(), 4));
  const rolled = piece && (await EquipMgr.inst.magicEquip(piece));
  if (rolled) await EquipMgr.inst.saveMagicEquip(piece, rolled.score > piece.score);
}

export async function hardenPiece(): Promise<void> {
  const piece = worn().find(each => canPay(each.getHardedNeeds()));
  if (piece) await EquipMgr.inst.hardenEquip(piece);
}

/** Its last affix, for the best of what is offered. */
export async function refinePiece(): Promise<void> {
  const piece = worn().find(each => each.rare > 2 && !each.isLegendaryEquip());
  const affix = piece?.refinedAffix ?? piece?.affixs.at(-1);
  if (!piece || !affix || !canPay(piece.getRefineNeeds())) return;
  if (!(await EquipMgr.inst.refineEquip(piece, affix))) return;
  const scores = piece.lastRefineAffixs.map(offered => offered.score);
  await EquipMgr.inst.saveRefineAffix(piece, affix, scores.indexOf(Math.max(...scores)));
}

export async function forgePiece(): Promise<void> {
  const forge = ForgeMgr.inst;
  const { level } = Leader.inst;
  if (level >= forge.getLevelupCondition() && canPay(forge.getLevelUpNeeds())) await forge.levelUp();
  const wanted = forge.getForgeInfo(null).find(({ idx, eq, needLv }) => {
    const present = EquipMgr.inst.curWear?.getEquipByPos(eq.allPos[0]);
    const outgrown = !present || (present.level + OUTGROWN <= eq.level && present.rare <= eq.rare);
    const usable = eq.isCareerFit() && eq.level <= level;
    return outgrown && usable && needLv <= forge.level && canPay(forge.getForgeNeeds(idx));
  });
  if (wanted) await forge.forge(wanted.idx);
}
