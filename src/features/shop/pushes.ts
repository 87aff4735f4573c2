/*
 * Routes the server's shop messages to `ShopMgr`. Changed offers are passed on as they arrive,
 * while the result of a payment is held until the launch is over.
 */
import { LaunchMgr } from '../../core/launch/launch_mgr';
import { registerRpcHandler } from '../../core/network/rpc';
import { MessageID } from '../../messages/message_id_pb';
import type { SdkRechargeResult } from '../../messages/payment_pb';
import { ShopMgr } from './shop_mgr';

/** A payment of an earlier session is told right at the login, when nothing can be shown yet. */
async function onRechargeResult(result: SdkRechargeResult): Promise<void> {
  await LaunchMgr.inst.waitLaunch();
  await ShopMgr.inst.handleRechargeResult(result);
}

export function initRpc(): void {
  registerRpcHandler(MessageID.S2C_NOTIFY_SDK_RECHARGE_RESULT, onRechargeResult);
  // In these handlers `ShopMgr.inst` is read when a message arrives, so registering them does not
  // touch the manager yet.
  registerRpcHandler(MessageID.S2C_SYNC_JADE_ITEM, record => ShopMgr.inst.updateJade(record));
  registerRpcHandler(MessageID.S2C_SYNC_EXCHANGE_ITEM, record => ShopMgr.inst.updateExchange(record));
  registerRpcHandler(MessageID.S2C_SYNC_FIRST_RECHARGE_ITEM, record =>
    ShopMgr.inst.updateFirstRecharge(record),
  );
  registerRpcHandler(MessageID.S2C_SYNC_SHOP_MISC, record => ShopMgr.inst.updateShopMisc(record));
}
