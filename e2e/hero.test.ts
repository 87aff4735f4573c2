/*
 * Follows a talent point through its whole life: earned by a career level, spent, shared as a
 * code, reset, restored from the code and used in a fight.
 */
import { expect, test } from 'vitest';
import { veteran } from './scene';

test('a career level gives a point for a tree, which comes back from its share code and goes into battle', async () => {
  const player = await veteran({ career: 2, commands: ['addres 100 600'] });
  const tapsBeside = () => player.page.touchscreen.tap(5, 5);
  await player.sees('出战');
  await player.taps('chk4', '职业等级', 'btn_forge');
  await player.sees('敏捷：+7');
  await player.taps('btn_close', 'chk3');

  await player.taps('skill3', '散射', '重箭', '加点');
  await player.sees('重箭(1级)');
  await tapsBeside();
  await player.taps('btn_share');
  await player.sees('我的方案');
  // Has to be read while the share window is open, as the code is taken from the screen's text.
  const [code] = /eJ[\w+/=]+/.exec(await player.screen) ?? [''];
  await tapsBeside();
  await player.taps('重置专精', '确定');
  // The reset shows only after a while. Without this wait the 1/5 below could be the old one, and
  // prove nothing about the code.
  await expect.poll(() => player.screen, { timeout: 30_000 }).not.toContain('1/5');

  await player.taps('btn_share');
  await player.types('preview', code);
  await player.taps('查看方案', 'btn_apply');
  await player.sees('可用专精点');
  await player.taps('btn_close');
  await player.sees('1/5');

  await player.taps('btn_set', 'btn_fight', 'btn_dps');
  await player.sees('散射：');
});
