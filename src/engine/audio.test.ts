/*
 * Plays sounds through the service on a fake audio context, whose set of sounding sources shows
 * what would be heard. Before each test a fresh context, service and two-byte clip are made, so
 * ids, limits and pauses do not carry over. A source starts only after a promise has settled, so
 * tests wait one task before they look at the set.
 */
import { beforeEach, expect, test } from 'vitest';
import { type AudioClip, AudioService } from './audio';
import { FakeAudioContext } from './fakes';

/**
 * Pending promise callbacks run before an immediate does, so decoding and the start that follows
 * it are through by then.
 */
const nextTask = () => new Promise(resolve => setImmediate(resolve));

let context: FakeAudioContext;
let service: AudioService;
let clip: AudioClip;

async function start(state: 'running' | 'suspended' = 'running') {
  context = new FakeAudioContext(state);
  service = new AudioService(() => context as unknown as AudioContext);
  clip = await service.createClip(new ArrayBuffer(2));
}

beforeEach(() => start());

test('an effect finishes once by itself, and not when it is stopped', async () => {
  const finished: string[] = [];
  service.onFinish(service.playEffect(clip), () => finished.push('first'));
  const second = service.playEffect(clip);
  service.onFinish(second, () => finished.push('second'));
  await nextTask();
  expect(context.sounding.size).toBe(2);

  context.end([...context.sounding][0]);
  // Stopping takes the source's end handler away first, so "second" is never noted.
  service.stop(second);
  expect(finished).toEqual(['first']);
  expect(context.sounding.size).toBe(0);
});

test('refuses what cannot be heard and what is too much', async () => {
  service.maxInstances = 1;
  const first = service.playEffect(clip);
  expect(first).toBeGreaterThan(0);
  // An effect holds its place from the call on, before its source sounds, so no waiting is needed
  // here.
  expect(service.playEffect(clip)).toBe(-1);
  service.stop(first);
  expect(service.playEffect({ ...clip, isValid: false })).toBe(-1);
  expect(service.playEffect(clip)).toBeGreaterThan(first);
});

test('new music replaces the old, also while that is still being decoded', async () => {
  const [slow, next] = [
    await service.createClip(new ArrayBuffer(5)),
    await service.createClip(new ArrayBuffer(7)),
  ];
  // Both clips lose their decoded sound, so the first is still being decoded when the second
  // replaces it.
  service.uncacheAll();
  service.playMusic(slow);
  service.playMusic(next);
  await nextTask();
  expect([...context.sounding].map(source => [source.buffer?.duration, source.loop])).toEqual([[7, true]]);

  service.playEffect(clip);
  await nextTask();
  service.stopEffects();
  expect(context.sounding.size).toBe(1);
  service.stopAll();
  expect(context.sounding.size).toBe(0);
});

test('pausing twice is ended by one resumption', () => {
  // The pause is a flag, not a count.
  service.pauseAll();
  service.pauseAll();
  expect(context.state).toBe('suspended');
  service.resumeAll();
  expect(context.state).toBe('running');
});

test('what a phone call silences is not heard after it', async () => {
  service.playEffect(clip);
  // Set past the service, which therefore does not take itself for paused.
  context.state = 'suspended';
  service.playEffect(clip);
  await nextTask();
  expect(context.sounding.size).toBe(1);
});

test('in an untouched page effects end unheard and music waits for the first touch', async () => {
  await start('suspended');
  let finished = 0;
  service.onFinish(service.playEffect(clip), () => finished++);
  service.playMusic(clip);
  await nextTask();
  expect(finished).toBe(1);
  // Its time does not run before the page may sound.
  expect([...context.sounding].map(source => source.loop)).toEqual([true]);
});
