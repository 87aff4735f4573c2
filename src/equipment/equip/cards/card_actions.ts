// What the player can do with a piece from its card. Each answers whether the card has done its work and can close.

import { confirm } from '../../../core/misc/values';
import { openLoaded } from '../../../core/res/screens';
import { UnlockFuncId } from '../../../features/home/unlock_func_id';
import { UnlockMgr } from '../../../features/home/unlock_mgr';
import { TipToaster } from '../../../framework/tips';
import * as camp from '../../../gems_crafting/camp';
import { EnchanterView } from '../../../gems_crafting/camp/enchanter/enchanter_view';
import { Leader } from '../../../hero/role/leader';
import type { Equip } from '../equip';
import { EquipMgr } from '../equip_mgr';
import type { EquipPos } from '../positions';
import { EPIC } from '../rarities';

const IN_DEPOT = '先取出当前装备';
const DISMANTLED = '已自动分解';
const DEPOT_FULL = '仓库已经满了';
/**
 * The code from depositEquip that gets the message of a full depot; other codes except 0 get the
 * general one.
 */
const DEPOT_FULL_CODE = 10002;

/**
 * Gives the message itself or false, so that it can stand in a list of reasons for refused.
 */
const gone = (eq: Equip) => EquipMgr.inst.isGone(eq) && '该装备已不存在';

/** Tells the first of these reasons that holds. */
function refused(...reasons: (string | false)[]): boolean {
  // The order of the arguments decides which message the player sees when several reasons hold.
  const reason = reasons.find(Boolean);
  if (reason) TipToaster.inst.tip(reason);
  return Boolean(reason);
}

/**
 * A piece already worn is turned down without a message. For an id of 0 or less the check for a
 * missing piece is skipped, so that the message of automatic dismantling can be reached, but only
 * after depot, career and level have passed.
 */
export async function wear(eq: Equip, pos: EquipPos): Promise<boolean> {
  if (eq.isWorn) return false;
  const reasons = [
    eq.id > 0 && gone(eq),
    eq.isPublic && IN_DEPOT,
    !eq.isCareerFit() && '职业不符合',
    !eq.isLevelFit() && '等级不足',
    eq.id <= 0 && DISMANTLED,
  ];
  return !refused(...reasons) && Leader.inst.changeEquip(pos, eq);
}

export async function takeOff(eq: Equip): Promise<boolean> {
  // The request names only the position: the piece of another wear set would cost the hero the one that he has on.
  if (EquipMgr.inst.pos2Equip.getValue(eq.wearPos) !== eq) return false;
  // A position with null in place of a piece empties it.
  return Leader.inst.changeEquip(eq.wearPos, null);
}

export async function dismantle(eq: Equip): Promise<boolean> {
  const reasons = [
    eq.id > 0 && gone(eq),
    eq.isPublic && IN_DEPOT,
    eq.isLock && '该装备已锁定',
    eq.isWorn && '已穿戴装备无法分解',
    eq.id <= 0 && DISMANTLED,
  ];
  // The player is asked only once no reason stands against it, and declining leaves the card open
  // without a message.
  if (refused(...reasons) || !(await meansToDismantle(eq))) return false;
  const dismantled = await EquipMgr.inst.sellEquip([eq]);
  if (!dismantled) TipToaster.inst.tip('分解失败');
  return dismantled;
}

async function meansToDismantle({ name, rare, magicCnt }: Equip): Promise<boolean> {
  // A piece with a magicCnt above 0 is asked about whatever its rarity, because the question also
  // tells what is refunded. Other pieces below EPIC go without a question.
  if (magicCnt > 0) return confirm(`确定分解#co${name}#n吗？\n已幻变：${magicCnt}\n*幻变消耗的钻石返还50%`);
  return rare < EPIC || confirm(`确定分解#cy${name}#n吗？`);
}

/**
 * The answer is false even on success, so the card stays open after locking or unlocking.
 */
export async function toggleLock(eq: Equip): Promise<false> {
  if (refused(eq.isPublic && IN_DEPOT, gone(eq))) return false;
  // The message reads isLock again after the request, so it relies on lockEquip having changed
  // this same object by then.
  if (await EquipMgr.inst.lockEquip(eq, !eq.isLock)) TipToaster.inst.tip(eq.isLock ? '已锁定' : '解除锁定');
  else TipToaster.inst.tip('操作失败');
  return false;
}

/**
 * The unlock check comes first, so while the depot is locked none of the reasons below is told.
 */
export async function deposit(eq: Equip): Promise<boolean> {
  const manager = EquipMgr.inst;
  if (!UnlockMgr.inst.checkUnlock(UnlockFuncId.DEPOT, true) || eq.isPublic) return false;
  if (refused(eq.isWorn && '已穿戴装备无法储存', gone(eq), manager.isPublicBagFull() && DEPOT_FULL)) {
    return false;
  }
  const code = await manager.depositEquip(eq);
  // Room is checked before the request, yet the request can still answer that the depot is full;
  // both cases show the same message.
  if (code !== 0) TipToaster.inst.tip(code === DEPOT_FULL_CODE ? DEPOT_FULL : '储存失败');
  return code === 0;
}

export async function withdraw(eq: Equip): Promise<boolean> {
  const manager = EquipMgr.inst;
  // A piece that is not in the depot ends here silently, before the bag is looked at.
  if (!eq.isPublic || refused(manager.isRoleBagFull() && '背包已满', gone(eq))) return false;
  const withdrawn = await manager.withdrawEquip(eq);
  if (!withdrawn) TipToaster.inst.tip('取出失败');
  return withdrawn;
}

/** The enchanter's view closes the windows by itself. */
export async function enchant(eq: Equip): Promise<false> {
  // The tests run one after another and stop at the first that fails: depot, unlocking, then
  // whether the piece still exists. The view is opened only when all three pass.
  if (refused(eq.isPublic && IN_DEPOT) || !UnlockMgr.inst.checkUnlock(UnlockFuncId.ENCHANTER, true))
    return false;
  if (!refused(gone(eq))) await openLoaded(camp.load, EnchanterView, eq, EnchanterView.LEVELUP);
  return false;
}
