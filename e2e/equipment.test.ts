import { expect, test } from 'vitest';
import { type Player, tallPhone } from './player';
import { veteran } from './scene';

/** The cells of the item page have no words on them. */
async function tapCell(player: Player, place: number): Promise<void> {
  const { x, y } = await player.sees('list_item');
  await player.page.touchscreen.tap(x + 96 * (place - 3), y - 90);
}

test('a hunter wears a better bow, dismantles the old one and opens a box', async () => {
  const player = await veteran({
    commands: ['pass 20', 'addres 100 50000', 'addequip 10705 7 5', 'addequip 5901 6 3', 'additem ZX0001 1'],
  });
  await player.sees('btn_setting');
  await player.taps('chk2');
  await player.sees('2/100');
  await player.takesPicture('equipment-page');
  await player.takesPicture('equipment-page', tallPhone);

  await player.taps('7级');
  await player.sees('长风弓');
  await player.takesPicture('equipment-comparison');
  await player.taps('btn_seton');
  // Once the bag has been filled anew, the bow is only in his hand.
  await expect.poll(() => player.screen, { timeout: 20_000 }).toMatch(/^6级 1级 2\/100/);
  await player.taps('7级');
  await player.sees('卸下');
  expect(await player.screen).toContain('长风弓');
  await player.page.touchscreen.tap(20, 400);

  await player.taps('btn_equip_sold', '普通', 'btn_confirm');
  await player.taps('点击空白处关闭');
  await player.sees('1/100');

  await player.taps('chk_item');
  await tapCell(player, 5);
  await player.taps('使用', '稀有宝石箱', 'btn_confirm');
  await player.sees('获得奖励');
});
