/*
 * Drives the sound manager and the audio manager beneath it against a fake host and fake files,
 * and reads the outcome from what the host was asked to play. A test makes its requests, lets time
 * pass so that loads and timers get their turn, then compares names and volumes. Effects stay in
 * the host's list until they are stopped or finished, so the list grows within a test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { lifecycle } from '../../engine/lifecycle';
import { runFrames } from '../../engine/testing';
import { DeviceInfo } from '../../framework/device';
import { Logger } from '../../framework/logger';
import { testClock } from '../../framework/testing';
import { TimerService } from '../../framework/timers';
import { AudioManager } from './audio_manager';
import { SoundMgr } from './sound_mgr';
import { type FakeFiles, type FakeHost, fakeSound } from './testing';

let host: FakeHost;
let files: FakeFiles;
let sounds: SoundMgr;

const pass = (seconds: number) => runFrames(testClock, seconds, 0.02);

// The order counts: the audio manager looks at the hidden state and adds its health check to the
// current timer service as it is built, so both must be fresh before it.
beforeEach(() => {
  vi.spyOn(Logger, 'warn').mockImplementation(() => {});
  vi.spyOn(Logger, 'error').mockImplementation(() => {});
  vi.spyOn(Logger, 'log').mockImplementation(() => {});
  lifecycle.setHidden(false);
  TimerService.inst = new TimerService();
  ({ host, files } = fakeSound());
  AudioManager.instance = new AudioManager();
  sounds = new SoundMgr();
});

// The volume is clamped to 0 to 1 and multiplied by the level: 0.8 at level 50 gives 0.4, and 5 at
// level 1 gives 0.01. A product without sound never reaches the host.
test.each([
  ['at the full level', 100, undefined, ['hit 1']],
  ['at half the level', 50, 0.8, ['hit 0.4']],
  ['at the lowest level', 1, 5, ['hit 0.01']],
  ['with the sound off', 0, 1, []],
  ['without a volume', 100, -1, []],
])('a sound %s', async (_case, level, volume, heard) => {
  sounds.soundLevel = level;
  sounds.playSound('hit', volume);
  await pass(0.02);
  expect(host.heard).toEqual(heard);
});

test('sounds that play follow the level', async () => {
  sounds.playSound('levelup', 0.5);
  await pass(0.02);
  sounds.soundLevel = 50;
  expect(host.heard).toEqual(['levelup 0.25']);
});

// Within a round the second blow is dropped because the first is still starting. After 60 ms
// "levelup" is still throttled, after 120 ms no longer, so the third round adds two sounds to the
// three.
test('the same sound is not begun twice at once, and only blows are repeated quickly', async () => {
  const play = () => {
    for (const name of ['levelup', '2_atk', '2_atk']) sounds.playSound(name);
  };
  play();
  await pass(0.06);
  play();
  await pass(0.06);
  expect(host.heard).toEqual(['levelup 1', '2_atk 1', '2_atk 1']);
  play();
  await pass(0.02);
  expect(host.heard).toHaveLength(5);
});

test('music asked for while it is off starts when it is turned on', async () => {
  sounds.musicLevel = 1;
  sounds.playBgMusic('fightbg');
  await pass(0.1);
  expect(host.tracks).toBe(0);
  sounds.musicLevel = 50;
  await pass(0.1);
  // The level counts twice, as the track's volume and as the factor: 0.5 × 0.5.
  expect([host.music, host.musicVolume]).toEqual(['fightbg', 0.25]);

  // Level 0 only sets the factor to 0; the track goes on unheard, so turning it up begins no
  // second one.
  sounds.musicLevel = 0;
  sounds.musicLevel = 100;
  sounds.playBgMusic('fightbg');
  await pass(0.1);
  expect([host.tracks, host.musicVolume]).toEqual([1, 1]);
});

// Level 2 starts the load; later levels ask for the same name and only change the stored volume,
// which is applied once the clip is there.
test('music is as loud as the slider says in the end, also when it starts while the slider is moved', async () => {
  sounds.musicLevel = 0;
  sounds.playBgMusic('bg');
  for (let level = 2; level <= 40; level++) sounds.musicLevel = level;
  await pass(0.1);
  for (let level = 41; level <= 100; level++) sounds.musicLevel = level;
  expect([host.tracks, host.musicVolume, files.loads]).toEqual([1, 1, ['bg']]);
});

test('an advert leaves the music as loud as the player wants it', async () => {
  sounds.playBgMusic('bg');
  await pass(0.1);
  sounds.musicLevel = 30;
  sounds.muteMusic(true);
  expect(host.musicVolume).toBe(0);
  sounds.muteMusic(false);
  expect(host.musicVolume).toBeCloseTo(0.09);
});

// The new track must stop the running fade, or that would go on lowering the volume and end the
// music.
test('music fades out, and a new track ends the fade', async () => {
  sounds.playBgMusic('fightbg');
  await pass(0.1);
  sounds.stopBgMusic();
  await pass(0.5);
  expect([host.music, host.musicVolume]).toEqual(['fightbg', expect.closeTo(0.5, 1)]);
  sounds.playBgMusic('bg');
  await pass(1);
  expect([host.music, host.musicVolume]).toEqual(['bg', 1]);
  sounds.stopBgMusic();
  await pass(1.1);
  expect(host.music).toBe('');
});

// Each request and each stop raises a counter; a track that finds it changed after waiting gives
// up before it loads.
test('of tracks that load only the one wanted last begins, and none after a stop', async () => {
  sounds.playBgMusic('bg');
  sounds.playBgMusic('fightbg');
  await pass(0.1);
  expect([host.music, host.tracks]).toEqual(['fightbg', 1]);
  sounds.playBgMusic('bg');
  sounds.stopBgMusic(false);
  await pass(0.1);
  expect([host.music, host.tracks]).toEqual(['', 1]);
});

test('five failures lead to one recovery, which keeps the music', async () => {
  sounds.playBgMusic('bg');
  sounds.playSound('levelup');
  await pass(0.1);
  host.broken = true;
  // Blows are not throttled, so all five reach the host and count as failures.
  for (let i = 0; i < 5; i++) {
    sounds.playSound('2_atk');
    await pass(0.02);
  }
  host.broken = false;
  // The host works again, but the manager refuses to play until a health check has led to a
  // recovery.
  sounds.playSound('refresh');
  await pass(0.1);
  expect(host.heard).toEqual(['levelup 1']);

  const recover = vi.spyOn(host, 'stopEffects');
  await pass(6);
  sounds.playSound('refresh');
  await pass(0.1);
  expect(recover).toHaveBeenCalledOnce();
  // The silent warm-up click may still be in the list, so only the presence of "refresh" is
  // checked.
  expect(host.heard).toContain('refresh 1');
  expect([host.music, host.tracks, host.musicVolume]).toEqual(['bg', 1, 1]);
});

test('sounds that there are not, and too many at once, do not silence the others', async () => {
  host.maxInstances = 1;
  sounds.playSound('levelup');
  await pass(0.02);
  // Six rounds are more than the five failures that lead to a recovery; neither an unknown name
  // nor a full host may count as one.
  for (let i = 0; i < 6; i++) {
    sounds.playSound('no_hit');
    sounds.playSound('hit');
    await pass(0.02);
  }
  host.finishAll();
  sounds.playSound('clevelup');
  await pass(0.02);
  expect(host.heard).toEqual(['clevelup 1']);
  expect(files.loads).not.toContain('no_hit');
});

// After a failed load the throttle time is set 30 seconds ahead, which holds back even a blow with
// no throttle of its own.
test('a sound that does not load does not silence the others', async () => {
  const load = vi.spyOn(files, 'load').mockResolvedValue(null);
  for (let i = 0; i < 6; i++) {
    sounds.playSound('2_atk');
    await pass(0.02);
  }
  expect(load).toHaveBeenCalledOnce();
  load.mockRestore();
  sounds.playSound('levelup');
  await pass(0.02);
  expect(host.heard).toEqual(['levelup 1']);
});

test('everything pauses while the game is put aside', async () => {
  lifecycle.setHidden(true);
  expect(host.paused).toBe(true);
  sounds.playSound('levelup');
  await pass(0.1);
  expect(host.heard).toEqual([]);
  lifecycle.setHidden(false);
  expect(host.paused).toBe(false);
});

test('on Android the sound is brought back after a return, with what was asked for last', async () => {
  DeviceInfo.override({ isAndroid: true });
  // Built anew, since the constructor is where the instance limit is set for Android.
  AudioManager.instance = new AudioManager();
  expect(host.maxInstances).toBe(24);
  sounds.playBgMusic('bg');
  await pass(0.1);
  lifecycle.setHidden(true);
  sounds.playSound('refresh');
  await pass(3);
  sounds.playSound('levelup');
  lifecycle.setHidden(false);
  await pass(1.1);
  DeviceInfo.override({});
  // Recovery comes a second after the return. "refresh" is then over 4 seconds old, past the limit
  // of 2, while "levelup" is about one second old and is made up for.
  expect(host.heard.filter(sound => !sound.startsWith('click'))).toEqual(['levelup 1']);
  expect([host.music, host.tracks]).toEqual(['bg', 1]);
});
