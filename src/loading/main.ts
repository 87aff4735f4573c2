// The first script that runs: it shows the loading display and fetches the game.
import './older_engines';
import { startHost } from '#host';
import { createAlertPanel } from '../engine/alert_panel';
import { addComponent } from '../engine/component';
import { AssetType, ResourceLoader, registerPrefab } from '../engine/loader';
import { stage } from '../engine/stage';
import { build } from '../framework/build';
import { DeviceInfo } from '../framework/device';
import { Logger } from '../framework/logger';
import { LoadingScene } from './loading_scene';
import { startNativeBridge } from './native_bridge';

/** A font that does not come is no reason to show nothing. */
async function loadFont(name: string): Promise<void> {
  try {
    await ResourceLoader.inst.load(`fonts/${name}`, AssetType.Font);
  } catch (error) {
    Logger.warn(`The font ${name} is missing`, error);
  }
}

async function start(): Promise<void> {
  const canvas = await startHost();
  DeviceInfo.markMiniGameType(build.miniGameType);
  startNativeBridge();
  registerPrefab('prefabs/alertPanel', createAlertPanel);
  // Asked for first: they come while the drawing starts.
  const fonts = [loadFont('early'), loadFont('title')];
  await Promise.all([...fonts, stage.init(canvas)]);
  // From here on the loading display tells how it goes.
  globalThis.document?.getElementById('word')?.setAttribute('hidden', '');
  globalThis.orientation_type = 'portrait';
  addComponent(stage.loading, LoadingScene);
}

void start();
