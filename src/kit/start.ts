/*
 * Joins the kit to the engine: requests for files, sound and typing go out through `kitHost`,
 * while touches, frames and changes of size come in. Because the kit reaches the engine through
 * these hooks, `startKit` has to run before screens load anything.
 */
import { type AudioClip, AudioService } from '../engine/audio';
import { host } from '../engine/host';
import { AssetType, ResourceLoader } from '../engine/loader';
import { Scheduler } from '../engine/scheduler';
import { setPointerTarget, stage, view } from '../engine/stage';
import { Logger } from '../framework/logger';
import { kitHost } from './host';
import { touch } from './input/touch';
import { Root } from './objects/root';
import { scene } from './objects/scene';
import { kit } from './update';

const webAddress = /^(https?:)?\/\//;

async function playSound(name: string, volume: number): Promise<void> {
  const clip = await ResourceLoader.inst.load<AudioClip>(name, AssetType.Audio);
  const id = AudioService.inst.playEffect(clip);
  // A negative id stands for no playing sound, so there is no volume to set.
  if (id >= 0) AudioService.inst.setVolume(id, volume);
}

/** Connects the screens with the stage, the frames, touches, files and sound, and makes the root. */
export function startKit(): void {
  const loader = ResourceLoader.inst;
  kitHost.json = path => loader.load(path, AssetType.Json);
  kitHost.texture = path =>
    webAddress.test(path) ? loader.loadRemote(path) : loader.load(path, AssetType.Texture);
  kitHost.sound = (name, volume) => {
    // The caller gets no promise, so a failure has to end here as a warning.
    playSound(name, volume).catch(error => Logger.warn(`${name} cannot be played`, error));
  };
  kitHost.editText = host.miniGame?.editText;

  const root = Root.create(view.visibleWidth, view.visibleHeight);
  const containers = [stage.main, stage.window, stage.top, stage.mask];
  // The order has to match that of `scene.layers`, since the two are paired by index.
  containers.forEach((container, index) => {
    const layer = scene.layers[index];
    if (layer) container.addChild(layer.node);
  });
  view.onResize(() => root.fit(view.visibleWidth, view.visibleHeight));
  setPointerTarget(touch);
  Scheduler.inst.beforeDraw = seconds => kit.update(seconds);
}
