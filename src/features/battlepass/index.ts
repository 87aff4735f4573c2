/*
 * Loads the battle pass screens and routes the three battle pass pushes to BattlePassMgr, the item
 * push by way of the track it belongs to.
 */
import { registerRpcHandler } from '../../core/network/rpc';
import { areaLoader, registerView } from '../../core/res/screens';
import { factory } from '../../kit/packages/factory';
import { MessageID } from '../../messages/message_id_pb';
import { load as loadReward } from '../../modes/reward/package';
import { bindUI } from '../../screen_bindings/battlepass';
import { BattlePassCom } from './battle_pass_com';
import { BattlePassMgr } from './battle_pass_mgr';
import { BattlePassView } from './battle_pass_view';
import { PayConfirmWnd } from './pay_confirm_wnd';

const loader = areaLoader([['battlepass', bindUI]], () => {
  registerView(BattlePassView);
  registerView(PayConfirmWnd);
  // BattlePassView calls bindBp on the track components inside its panel, so this URL has to yield
  // BattlePassCom.
  factory.register(BattlePassCom.URL, BattlePassCom);
}, [() => loadReward()]);

export function load(): Promise<boolean> {
  return loader.run();
}

export function init(): void {
  // The manager drops this data until the pass has been fetched once.
  registerRpcHandler(MessageID.S2C_SYNC_BATTLE_PASS, data => BattlePassMgr.inst.update(data));
  registerRpcHandler(MessageID.S2C_SYNC_BP_LEVEL, level => BattlePassMgr.inst.updateLevelInfo(level));
  // Bt picks the track; items whose type matches neither jade nor gold are ignored.
  registerRpcHandler(MessageID.S2C_SYNC_BP_ITEMS, items => BattlePassMgr.inst.getBp(items.Bt)?.update(items));
}
