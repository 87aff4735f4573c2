/*
 * Connects messages that the server sends unasked with the managers that deal with them. `initRpc`
 * registers one handler for each message. A kick-out takes the longest way: it closes the network,
 * ends open calls and restarts the client with a text for the player.
 */
import { FatigueMgr } from '../../core/login/fatigue_mgr';
import { LoginMgr } from '../../core/login/login_mgr';
import { restartBecause } from '../../core/misc/game_control';
import { endCalls } from '../../core/network/calls';
import { outside as network } from '../../core/network/outside';
import { closeNetwork, registerRpcHandler } from '../../core/network/rpc';
import { SConn } from '../../core/network/sconn';
import { Player } from '../../core/player/player';
import { DeviceInfo } from '../../framework/device';
import { KickOut_ReasonEnum as Reason, type ResourceModify } from '../../messages/home_pb';
import { MessageID } from '../../messages/message_id_pb';
import { BroadcastMgr } from './broadcast_mgr';

const reasons: Readonly<Record<number, string | undefined>> = {
  [Reason.Forbid]: '该账号已被封禁！',
  [Reason.Maintain]: '服务器维护中……',
  [Reason.Fatigue]:
    '根据国家新闻出版署防止未成年人沉迷网络游戏的相关规定，您仅可在周五、周六、周日和法定节假日每日的20时至21时游戏，现已超出允许游戏时间段，请下线休息。',
};
const UNKNOWN_REASON = '啊哦，连接出现异常，确定后重新登录。';

/**
 * A relogin has no entry in the table because its text depends on the device. A number that the
 * table lacks, such as 99, gets the general text.
 */
function textOf(reason: Reason): string {
  if (reason !== Reason.Relogin) return reasons[reason] ?? UNKNOWN_REASON;
  return DeviceInfo.isBrowser ? '您的账号已在其他网页上登录' : '您的账号已在其他设备上登录';
}

/** The server has ended the session for good. */
async function onKickOut(reason: Reason): Promise<never> {
  // Set before anything closes, so whatever reacts to the closing finds it set already.
  LoginMgr.inst.notAutoRelogin = true;
  await closeNetwork();
  // During a relogin the network counts as closed, though a new connection stands.
  await SConn.inst.close();
  // Calls are ended and the mask is hidden before the restart tells the reason.
  endCalls();
  network.netMask?.hide();
  return restartBecause(textOf(reason));
}

function onResources({ Res, Reason: reason }: ResourceModify): void {
  Player.inst.updateResource(Res, reason, true);
}

export function initRpc(): void {
  // Both messages carry `Res` and `Reason`, so one handler serves them.
  registerRpcHandler(MessageID.S2C_SYNC_RESOURCE, onResources);
  registerRpcHandler(MessageID.S2C_SYNC_ROLE_RESOURCE, onResources);
  registerRpcHandler(MessageID.S2C_UPDATE_VERSION, version => void LoginMgr.inst.checkVersion(version));
  registerRpcHandler(MessageID.S2C_KICK_OUT, ({ Reason: reason }) => void onKickOut(reason));
  registerRpcHandler(MessageID.S2C_PUSH_BROADCAST, broadcast => BroadcastMgr.inst.addBroadcast(broadcast));
  registerRpcHandler(MessageID.S2C_NOTIFY_FATIGUE_ONLINE_TIME, () => void FatigueMgr.inst.alertOutLineTime());
}
