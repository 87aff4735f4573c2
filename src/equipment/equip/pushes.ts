/*
 * Routes the server's equipment pushes into `EquipMgr`. Where a push can change what is worn, the
 * manager is updated first and `onWornPushed` is called second, so that a recalculation sees the
 * new pieces.
 */
import { registerRpcHandler } from '../../core/network/rpc';
import { MessageID } from '../../messages/message_id_pb';
import { EquipMgr } from './equip_mgr';
import { onWornPushed } from './wearing';

export function initRpc(): void {
  registerRpcHandler(MessageID.S2C_SYNC_EQUIP, record => {
    // An update that yields no piece, or one that is not worn, leaves the hero's numbers alone.
    if (EquipMgr.inst.updateEquip(record)?.isWorn) onWornPushed();
  });
  registerRpcHandler(MessageID.S2C_SYNC_POS_EQUIP, record => {
    EquipMgr.inst.updatePosEquip(record);
    onWornPushed();
  });
  registerRpcHandler(MessageID.S2C_SYNC_BAG_EQ_INFO, info => EquipMgr.inst.initRoleEquipInfo(info));
  registerRpcHandler(MessageID.S2C_SYNC_DEPOSIT_EQ_INFO, info => EquipMgr.inst.initPublicEquipInfo(info));
  registerRpcHandler(MessageID.S2C_SYNC_EQUIP_OP_CNT, counts => EquipMgr.inst.initEquipOpCnt(counts));
}
