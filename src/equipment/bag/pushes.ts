/*
 * Hands the server's item messages to `BagMgr`, and reports the consumption of one particular item
 * to the analytics. `initRpc` registers both handlers.
 */
import { wrapReason } from '../../core/misc/values';
import { sdkStatisticBehavior } from '../../core/native/analytics';
import { registerRpcHandler } from '../../core/network/rpc';
import { MessageID } from '../../messages/message_id_pb';
import { BagMgr } from './bag_mgr';

const BLUEPRINT = 'CL0011';

export function initRpc(): void {
  registerRpcHandler(MessageID.S2C_SYNC_ITEM, ({ It: item, Reason: reason, Mod: change }) => {
    if (!item) return;
    BagMgr.inst.updateItem(item);
    // Gains, and losses without a reason, are not reported. A change of -3 is logged as a quantity
    // of 3.
    if (item.Id !== BLUEPRINT || change >= 0 || !reason) return;
    sdkStatisticBehavior('Blueprint_consumption', {
      consumption_type: wrapReason(reason),
      consumption_quantity: -change,
    });
  });
  registerRpcHandler(MessageID.S2C_SYNC_ITEM_USE_INFO, info => BagMgr.inst.updateItemUseInfo(info));
}
