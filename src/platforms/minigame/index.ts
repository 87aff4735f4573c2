import { Event } from '../../core/define';
import { EventHub } from '../../framework/events';
import { MiniGameFileSystem } from './mini_game_file_system';
import { MiniGameMgr } from './mini_game_mgr';
import { RemoteAssetDownloader } from './remote_asset_downloader';
import { installShareMenu } from './share_menu';

/** From here on a file that the package lacks comes from the device or the update server. */
export async function initLoaders(): Promise<void> {
  await MiniGameFileSystem.inst.initFilePathInfos();
  RemoteAssetDownloader.inst.initHandlers();
}

export function init(): void {
  MiniGameMgr.inst.initMgr();
  MiniGameFileSystem.inst.startSaveFileHeartbeat();
  // Only then can an invitation tell who sends it.
  EventHub.inst.addEventListener(Event.LoginOnceEv, installShareMenu);
}
