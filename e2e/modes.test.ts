/*
 * Walks a veteran through star boxes, five sweeps of a stage and the map, each step waiting for
 * the text that the one before it brings up.
 */
import { expect, test } from 'vitest';
import type { Player } from './player';
import { veteran } from './scene';

/**
 * Ends only when the main window's button is back, so that the next sweep does not tap into a
 * closing window.
 */
async function mopsUp(player: Player, button: string): Promise<void> {
  await player.taps(button);
  await player.sees('扫荡完成');
  await player.taps('btn_confirm');
  await player.sees('出战');
}

test('a veteran claims his star boxes, mops up in all three ways, and travels by the map', async () => {
  const player = await veteran({ commands: ['pass 5', 'addres 117 1'] });
  await player.taps('btn_left', '可领取', '全部领取');
  await player.sees('1,500');
  await player.takesPicture('modes-boxes');
  await player.taps('点击空白处关闭');
  await player.sees('已完成');
  expect(await player.screen).toMatch(/ 2,500 .*120\/120/);

  // The first three labels carry the count that is left, so each is found only after the sweep
  // before it has been counted.
  for (const button of ['今日剩余：3/3', '今日剩余：2/3', '今日剩余：1/3', 'btn_fast_ticket', '广告扫荡']) {
    await mopsUp(player, button);
  }
  // Down from 120 before the five sweeps.
  await player.sees('115/120');
  await player.taps('广告扫荡');
  await expect.poll(() => player.screen).toContain('广告还在冷却中');

  await player.taps('btn_map');
  await player.sees('2.青草原野');
  await player.takesPicture('modes-map');
  await player.taps('2.青草原野');
  await player.sees('120秒内通关');
});
