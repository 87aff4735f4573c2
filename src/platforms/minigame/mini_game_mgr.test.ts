/*
 * Checks what the game takes from a mini-game host and gives to it: the margin for a notch, the
 * player's name and picture, shared links, launch options, a refused exit and addresses for the
 * clipboard. Each case first sets up a fake host, then replaces or watches single calls. The
 * outcome shows in those calls, in returned values or in the tips.
 */
import '../testing';
import { expect, test, vi } from 'vitest';
import { GlobalConfig } from '../../core/config/global_config';
import { Event } from '../../core/define';
import { exitGame } from '../../core/misc/game_control';
import { onClickLink } from '../../core/misc/links';
import { Player } from '../../core/player/player';
import { miniGameHost } from '../../engine/host';
import { runFrames } from '../../engine/testing';
import { EventHub } from '../../framework/events';
import { testClock } from '../../framework/testing';
import { readTips } from '../../testing/watching';
import { runAsMiniGame } from '../testing';
import { WXGameSDK } from '../wxgame/wx_game_sdk';
import { WXSharePlatform } from '../wxgame/wx_share_platform';
import * as minigame from '.';
import { topMarginOf } from './margins';
import { MiniGameMgr } from './mini_game_mgr';
import { installShareMenu } from './share_menu';

// At a scale of 0.75 a safe area from 30 makes 30 / 0.75 = 40 design units, doubled to 80. A top
// of 0 is an answer too, so the listed MI 8 gets 0 and not 48. The model decides only when neither
// safe area nor navigation bar tells anything, and a part of its name is enough.
test.each([
  [{ safeArea: { top: 30 } }, 80],
  [{ safeArea: { top: 0 }, model: 'MI 8' }, 0],
  [{ safeArea: {}, navbarPosition: { marginTop: 10 } }, 20],
  [{ model: 'Mine MI 8 SE' }, 48],
  [{}, 0],
])('%o leaves %i at the top', (told, margin) => {
  runAsMiniGame('wxgame');
  expect(topMarginOf({ ...miniGameHost().getSystemInfoSync(), ...told }, 0.75, false)).toBe(margin);
});

// name7 passes for a newcomer's name and may be replaced, 甲 for a chosen one. The last two columns
// count the expected calls of modifyName and saveHeadUrl.
test.each([
  ['name7', '', 1, 1],
  ['甲', '', 0, 1],
  ['name7', 'https://own', 1, 0],
  ['甲', 'https://own', 0, 0],
])('the player %s with the picture "%s" keeps what he has chosen', (name, avatarUrl, renamed, pictured) => {
  runAsMiniGame('wxgame');
  Object.assign(Player.inst, { name, avatarUrl });
  const rename = vi.spyOn(Player.inst, 'modifyName').mockResolvedValue(true);
  const picture = vi.spyOn(Player.inst, 'saveHeadUrl').mockResolvedValue(true);
  MiniGameMgr.inst.updateWXUserInfo('乙', 'https://host');
  expect([rename.mock.calls.length, picture.mock.calls.length]).toEqual([renamed, pictured]);
});

test('a host that refuses menu and exit stops nothing; links go out after the login, and are read', async () => {
  const tips = readTips();
  const onShareAppMessage = vi.fn();
  const game = runAsMiniGame('wxgame', {
    onShareAppMessage,
    getLaunchOptionsSync: () => ({ query: { from: 'poster' } }),
    exitMiniProgram: vi.fn(({ fail }) => fail()),
  });
  globalThis.sharePlatform = new WXSharePlatform();
  minigame.init();
  await installShareMenu();

  game.api.showShareMenu = () => {};
  Object.assign(Player.inst, { uid: 7n, name: 'a&uid=1' });
  EventHub.inst.dispatch(Event.LoginOnceEv);
  const { query, imageUrl } = onShareAppMessage.mock.calls[0][0]();
  // The & and = within the name are encoded, so it cannot add a second uid to the query.
  expect(query).toBe('tag=quorlend&uid=7&name=a%26uid%3D1&act=1&shareId=0');
  expect(imageUrl).toMatch(/remote-assets\/share\/vaskor_game.png\?\d+/);

  const onShow = vi.spyOn(game.api, 'onShow');
  // Needs minigame.init() before it, which registers the listener that turns "from" into the
  // subChannel. Two calls at once still register onShow once.
  await Promise.all([WXGameSDK.inst.init(), WXGameSDK.inst.init()]);
  expect([GlobalConfig.inst.subChannel, onShow.mock.calls.length]).toEqual(['poster', 1]);

  void exitGame();
  await runFrames(testClock, 0.1);
  expect(tips).toEqual(['退出游戏失败，请重启微信并进入游戏~']);
});

test.each([
  ['url:nav:example.org/page', 'https://example.org/page'],
  ['url:open_mail:a@b.c', 'a@b.c'],
])('the link %s, which the host cannot open, is copied as %s', async (link, address) => {
  runAsMiniGame('wxgame');
  const copy = vi.spyOn(miniGameHost(), 'setClipboardData').mockResolvedValue();
  const tips = readTips();
  onClickLink(link);
  await runFrames(testClock, 0.1);
  expect([copy.mock.calls, tips]).toEqual([[[address]], ['地址已复制到剪贴板']]);
});
