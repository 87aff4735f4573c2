/*
 * Loads real pictures, fonts and sounds in a browser and checks the results by what the browser
 * itself reports: texture sizes, the states of font faces, the level of the sound. The audio
 * context is built so that its output can be measured, and the tests share it until the end.
 */
import type { Texture } from 'pixi.js';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { type AudioClip, AudioService } from './audio';
import { assetLibrary } from './library';
import { AssetType, type FontAsset, ResourceLoader } from './loader';
import { decodeInWorker } from './picture_worker';

let context: AudioContext;
let meter: AnalyserNode;

beforeAll(() => {
  AudioService.inst = new AudioService(() => {
    context = new AudioContext();
    meter = context.createAnalyser();
    // Has to come before the next line, after which `destination` is the meter itself. What is
    // then connected to `destination` passes through the meter on its way to the speakers.
    meter.connect(context.destination);
    Object.defineProperty(context, 'destination', { value: meter });
    return context;
  });
});

afterAll(() => context.close());

function loudness(): number {
  const samples = new Float32Array(meter.fftSize);
  meter.getFloatTimeDomainData(samples);
  // The peak of the latest samples, whatever their sign; silence gives exactly 0.
  return Math.max(...samples.map(Math.abs));
}

test.each(['page', 'worker'])('a picture decoded by the %s has its size and is freed once', async way => {
  // Polls until the worker takes the request and rejects the missing picture. Until then the call
  // may give undefined, and the page would decode in its place.
  if (way === 'worker') await expect.poll(() => decodeInWorker('nowhere')?.catch(() => true)).toBe(true);
  const loader = ResourceLoader.inst;
  const texture = await loader.load<Texture>('icon/item/rs1001');
  expect(await loader.load('icon/item/rs1001', AssetType.SpriteFrame)).toBe(texture);
  expect(texture.width).toBeGreaterThan(10);
  loader.release(texture);
  // Destroying after the release must do no harm, and the next load must give a fresh texture, not
  // the destroyed one.
  loader.destroy(texture);
  expect(texture.destroyed).toBe(true);

  const again = await loader.load<Texture>('icon/item/rs1001');
  expect(again.destroyed).toBe(false);
  await expect(loader.loadRemote('/nowhere.png?file=a.png')).rejects.toThrow();
});

test('a font can be used under its family', async () => {
  const { family } = await ResourceLoader.inst.load<FontAsset>('fonts/font');
  const faces = [...document.fonts].filter(face => face.family.includes(family));
  expect(faces.map(face => face.status)).toEqual(['loaded']);
});

test('of a font in parts, a page fetches the one that a text needs', async () => {
  await assetLibrary.ready();
  ResourceLoader.inst.offerFont('fonts/all');
  const canvas = document.createElement('canvas').getContext('2d') as CanvasRenderingContext2D;
  canvas.font = '20px "all"';
  // Drawing makes the browser fetch the part it lacks. The character is U+946B, which lies in
  // U+9400-95FF, so that part alone is expected.
  canvas.fillText('鑫', 0, 20);
  const loaded = () =>
    [...document.fonts].filter(face => face.family.includes('all') && face.status === 'loaded');
  await expect.poll(() => loaded().map(face => face.unicodeRange)).toEqual(['U+9400-95FF']);
});

test('a sound is heard once the player has touched the page', async () => {
  const clip = await ResourceLoader.inst.load<AudioClip>('sound/levelup');
  expect(clip.duration).toBeGreaterThan(0);
  // Loading and decoding make no sound yet.
  expect(loudness()).toBe(0);

  // Browsers hold an audio context suspended until the user acts on the page.
  await userEvent.click(document.body);
  await expect.poll(() => context.state).toBe('running');
  const id = AudioService.inst.playEffect(clip, true);
  await expect.poll(loudness).toBeGreaterThan(0.001);
  AudioService.inst.setVolume(id, 0);
  await expect.poll(loudness).toBe(0);
});
