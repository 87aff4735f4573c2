import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { AudioService } from '../../engine/audio';
import { assetLibrary } from '../../engine/library';
import { lifecycle } from '../../engine/lifecycle';
import { stage } from '../../engine/stage';
import { Root } from '../../kit/objects/root';
import { startKit } from '../../kit/start';
import { init } from '.';
import { SoundMgr } from './sound_mgr';

/** Puts a meter between the sound and the loudspeaker; it tells the present level. */
function listen(): { context: AudioContext; level: () => number } {
  const context = new AudioContext();
  const meter = context.createAnalyser();
  // Long enough to notice a click on a busy machine too.
  meter.fftSize = 16_384;
  meter.connect(context.destination);
  Object.defineProperty(context, 'destination', { value: meter });
  AudioService.inst = new AudioService(() => context);
  const samples = new Float32Array(meter.fftSize);
  const level = () => {
    meter.getFloatTimeDomainData(samples);
    return Math.max(...samples.map(Math.abs));
  };
  return { context, level };
}

test('the player hears buttons and music, and nothing while the game is put aside', async () => {
  await stage.init();
  startKit();
  const { context, level } = listen();
  init();
  await assetLibrary.ready();
  const heard = () => expect.poll(level);
  SoundMgr.inst.playSound('levelup');
  await userEvent.click(document.body);

  // Again and again: a busy machine may look too late for a single one.
  const click = () => {
    Root.inst.playSoundAsync('click');
    return level();
  };
  await expect.poll(click).toBeGreaterThan(0.05);
  await heard().toBe(0);
  SoundMgr.inst.playBgMusic('bg');
  await heard().toBeGreaterThan(0.05);
  lifecycle.setHidden(true);
  await expect.poll(() => context.state).toBe('suspended');
  lifecycle.setHidden(false);
  await expect.poll(() => context.state).toBe('running');
  await heard().toBeGreaterThan(0.05);
  SoundMgr.inst.stopBgMusic(false);
  await heard().toBe(0);
});
