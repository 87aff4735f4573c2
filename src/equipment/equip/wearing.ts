// Putting pieces on and taking them off. What is worn changes by the pushes that the request causes.
import { refusedInRift } from '../../battle/rift_ban';
import { ENDED } from '../../core/network/calls';
import { rpcCall } from '../../core/network/rpc';
import { Logger } from '../../framework/logger';
import { TipToaster } from '../../framework/tips';
import { Leader } from '../../hero/role/leader';
import { MessageID } from '../../messages/message_id_pb';
import type { Equip } from './equip';
import { EquipMgr } from './equip_mgr';
import type { EquipPos } from './positions';

/** The server's codes for a full bag. It is nobody's fault. */
export const NO_ROOM_IN_BAG: readonly number[] = [20003, 20006];

let unanswered = 0;

/** Wears the piece, or with null takes off what is there. Whether anything has changed. */
export async function changeEquip(pos: EquipPos, eq: Equip | null): Promise<boolean> {
  if (refusedInRift() || EquipMgr.inst.pos2Equip.getValue(pos) === eq) return false;
  unanswered++;
  const { errcode } = await rpcCall(MessageID.C2S_CHANGE_EQUIP, { Pos: pos, EqId: eq?.id ?? 0 });
  unanswered--;
  // Also after a refusal: the pushes of another change may have come meanwhile.
  Leader.inst.recalculate();
  if (errcode === 0) return true;
  const noRoom = NO_ROOM_IN_BAG.includes(errcode);
  TipToaster.inst.tip(noRoom ? '包裹空间不足' : '装备失败');
  const log = noRoom || errcode === ENDED ? Logger.warn : Logger.error;
  log('[changeEquip] errcode =', errcode);
  return false;
}

/** The pushes of one change are half-way states: while its answer is due, the hero's numbers wait for it. */
export function onWornPushed(): void {
  if (unanswered === 0) Leader.inst.recalculate();
}
