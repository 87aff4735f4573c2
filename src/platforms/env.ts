// Finds out where the client runs, and puts that host's services in place of the defaults.
import { createAdapters, type HostKind } from '../engine/host';
import { build } from '../framework/build';
import { DeviceInfo } from '../framework/device';
import * as minigame from './minigame';

export function markMiniGameType(): void {
  if (DeviceInfo.isMiniGame) DeviceInfo.markMiniGameType(build.miniGameType);
}

function runningHost(): HostKind | null {
  if (DeviceInfo.isWeChat) return 'wxgame';
  if (DeviceInfo.isQQ) return 'qqgame';
  if (DeviceInfo.isDouyin) return 'ttgame';
  return DeviceInfo.isNative ? 'native' : null;
}

export async function init(): Promise<void> {
  if (DeviceInfo.isMiniGame) {
    await minigame.initLoaders();
    minigame.init();
  }
  const kind = runningHost();
  if (kind) Object.assign(globalThis, createAdapters(kind));
}
