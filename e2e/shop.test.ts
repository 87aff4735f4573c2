/*
 * Follows a player from his mail to the shop, where he takes the free offer and then buys one for
 * diamonds.
 */
import { expect, test } from 'vitest';
import { veteran } from './scene';

const CLOSE_REWARDS = '点击空白处关闭';

test('a player claims his welcome mail, and spends its diamonds in the shop', async () => {
  const player = await veteran({ commands: ['pass 20'] });
  await player.taps('btn_mail', '欢迎来到碧落回廊', 'btn_confirm', 'acceptBtn', CLOSE_REWARDS);
  await player.taps('删除已读');
  await player.sees('暂时没有邮件');
  await player.taps('btn_close', 'chk1');

  await player.taps('免费领取', CLOSE_REWARDS);
  await player.sees('1天后刷新');
  // The offer is found by its price, the text on its button.
  await player.taps('100', 'acceptBtn', CLOSE_REWARDS);
  await player.sees('已售罄');
  // A refused purchase would leave its message here.
  expect(await player.screen).not.toContain('兑换失败');
});
