/*
 * Opens the connection to the game server during the launch. The server list is loaded first, and
 * while it reports maintenance the launch goes no further: the player gets the message and the
 * game restarts. Otherwise the client connects and a timer begins to ping.
 */
import { DeviceInfo } from '../../framework/device';
import { Logger } from '../../framework/logger';
import { TimerService } from '../../framework/timers';
import { MiniGameHotUpdateMgr } from '../../platforms/update/mini_game_hot_update_mgr';
import { checkMiniGamePackageUpdate } from '../../platforms/update/mini_game_package';
import { GlobalConfig } from '../config/global_config';
import { alertMaintainMessage } from '../misc/dialogs';
import { restartGame } from '../misc/game_control';
import { outside as network, type ServerListFile } from '../network/outside';
import { SConn } from '../network/sconn';
import { getJsonAsync } from '../res/res';
import type { LaunchContext, LaunchStep } from './launch_step';
import { updateLoadingHint } from './progress';

const PING_MS = 10_000;

async function loadServerList(): Promise<ServerListFile | null> {
  const fromUpdate = DeviceInfo.isMiniGame ? MiniGameHotUpdateMgr.inst.serverlist : null;
  // A list that came with the hot update spares this request; null or undefined falls through to
  // the channel's own file.
  return fromUpdate ?? getJsonAsync<ServerListFile>(`serverlist_${GlobalConfig.inst.channel}`);
}

export class NetConfig implements LaunchStep {
  readonly name = '初始化网络';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    // Keeps a loader that was set before the launch, as the server restart test does with its own
    // list.
    network.loadServerList ??= loadServerList;
    await SConn.inst.loadNetConfig();
    const [maintained, message] = SConn.inst.isMaintain();
    if (maintained) return this.refuse(message);
    updateLoadingHint('连接服务器');
    await SConn.inst.connectServer();
    // Reached only after connectServer has resolved, so a failed connection leaves no ping timer
    // behind.
    TimerService.inst.add(PING_MS, -1, () => SConn.inst.ping(), SConn);
    updateLoadingHint('');
    return context;
  }

  private async refuse(message: string): Promise<never> {
    if (DeviceInfo.isMiniGame) {
      Logger.log('[Main] miniGame checkPackageUpdate....');
      await checkMiniGamePackageUpdate();
    }
    await alertMaintainMessage(message);
    return restartGame();
  }
}
