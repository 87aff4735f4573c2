// What every walk through the game stands on: a service and a browser for the file, and players for each test.
// An exception or a logged error on a player's page fails the test.
import { type Browser, chromium } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect } from 'vitest';
import type { Past } from '../server/testing/world';
import { findChromium } from '../tools/chromium';
import { Player } from './player';
import { type Service, startService } from './service';

export let service: Service;
let browser: Browser;
const players: Player[] = [];
let accounts = 0;

beforeAll(async () => {
  service = await startService();
  // The faster way to draw without a graphics card.
  browser = await chromium.launch({ executablePath: findChromium(), args: ['--use-angle=swiftshader'] });
});

afterAll(async () => {
  await browser.close();
  await service.stop();
});

afterEach(async ({ task }) => {
  const leaving = players.splice(0);
  if (task.result?.state === 'fail') await leaving.at(-1)?.takesPicture('failed');
  for (const player of leaving) await player.leaves();
  service.mendLine();
  expect(leaving.flatMap(player => player.errors)).toEqual([]);
});

/** Opens the game on a phone that has never seen it. */
export async function newcomer(stored?: Record<string, string>): Promise<Player> {
  const player = await Player.open(browser, service.address, stored);
  players.push(player);
  return player;
}

/** A player with that past, who has come back and stands in the main window. */
export async function veteran(past: Past = {}): Promise<Player> {
  const player = await newcomer(await service.world.newGuest({ name: `guest${++accounts}`, ...past }));
  await player.taps('游客登录', '进入游戏');
  await player.sees('chk3');
  return player;
}
