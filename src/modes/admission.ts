// What a button tests before it asks for a battle, a mop-up or a purchase. A test that fails has told the player why.
import { BATTLE_RUNS, CombatFlow } from '../battle/combat_flow';
import { tipsAmountNotEnough } from '../core/misc/shortage';
import { lostCalls } from '../core/network/calls';
import type { ResType } from '../core/player/res_type';
import { ResourceMgr } from '../core/player/resource_mgr';
import { EquipMgr } from '../equipment/equip/equip_mgr';
import { TipToaster } from '../framework/tips';
import type { CombatData } from '../messages/battle_pb';
import type { AdvertInfo } from '../platforms/advert/advert_info';
import { enterMode, fetchOpenBattle } from './open_battle';

export const BAG_FULL_FOR_BATTLE = '当前背包已满，无法拾取掉落，无法进入战斗';

export function need(holds: boolean, refusal: string): boolean {
  if (!holds) TipToaster.inst.tip(refusal);
  return holds;
}

export function needResource(kind: ResType, amount = 1): boolean {
  const enough = ResourceMgr.inst.getResource(kind) >= amount;
  if (!enough) tipsAmountNotEnough(kind);
  return enough;
}

export function needBagRoom(refusal = '背包已满'): boolean {
  return need(!EquipMgr.inst.isRoleBagFull(), refusal);
}

export function needAttempt({ restCnt }: { readonly restCnt: number }): boolean {
  return need(restCnt > 0, '今日次数已用完');
}

export function needAdvert(advert: AdvertInfo | undefined): boolean {
  return advert !== undefined && needAttempt(advert) && need(advert.cd <= 0, '广告还在冷却中');
}

/** Asks for a battle with `begin`, if none runs and the player is `admitted`, and starts it. */
export async function startBattle(
  admitted: () => boolean,
  begin: () => Promise<CombatData | null>,
): Promise<boolean> {
  if (!need(!CombatFlow.inst.combat, BATTLE_RUNS) || !admitted()) return false;
  const lost = lostCalls();
  const setUp = (await begin()) ?? (lostCalls() > lost ? await findPaidBattle() : null);
  if (!setUp) {
    TipToaster.inst.tip('传送失败！');
    return false;
  }
  const { succ, reason } = CombatFlow.inst.loadCombat(setUp.CType, setUp.Data);
  return need(succ, reason);
}

/** The answer was lost with its connection: the server may have taken the price and begun the battle. */
async function findPaidBattle(): Promise<CombatData | null> {
  const setUp = await fetchOpenBattle();
  if (setUp) enterMode(setUp);
  return setUp;
}

/** Waits for a manager's mop-up, which shows its rewards itself. */
export async function runMop(mop: Promise<boolean>): Promise<void> {
  need(await mop, '扫荡失败');
}
