import { expect, test } from 'vitest';
import { veteran } from './scene';

test('a fight goes on behind the other tabs and after a reload, until the player gives up', async () => {
  const player = await veteran();
  const seconds = async () => Number((await player.screen).match(/([\d.]+)秒/)?.[1]);
  await player.taps('出战');
  await player.sees('每秒伤害');
  // A monster has been hit.
  await expect.poll(() => player.screen, { timeout: 60_000 }).toMatch(/ \d+% /);
  await player.takesPicture('battle');

  const before = await seconds();
  await player.taps('训练', '战斗');
  await player.sees('每秒伤害');
  // Both taps together may take less than the tenth of a second that is shown.
  await expect.poll(seconds).toBeGreaterThan(before);

  await player.reloads();
  await player.taps('游客登录', '进入游戏');
  await player.sees('每秒伤害');
  expect(await seconds()).toBeGreaterThan(before);

  await player.taps('btn_quit', 'acceptBtn');
  await player.sees('出战');
});
