/*
 * Plays the game in a browser as a new player: making heroes, losing the line, tapping too fast
 * and registering an account. Each test gets a fresh newcomer from beforeEach. Most steps wait for
 * a text or a button, and a screen that was read earlier is later compared with the one that comes
 * back, which shows that nothing was lost or left open.
 */
import { beforeEach, expect, test } from 'vitest';
import { desktop, type Player, tallPhone } from './player';
import { newcomer, service } from './scene';

let player: Player;

beforeEach(async () => {
  player = await newcomer();
});

/** The shortest way of a new player into the main window. */
async function enterAsGuest(): Promise<void> {
  await player.taps('同意并继续', '游客登录', '创建角色');
  await player.sees('btn_setting');
}

test('a guest makes a hero of each career, and finds heroes and settings as he left them', async () => {
  await player.sees('同意并继续');
  await player.takesPicture('1-consent');
  await player.taps('同意并继续');
  await player.sees('游客登录');
  await player.takesPicture('2-login');
  await player.taps('游客登录');
  await player.sees('创建角色');
  await player.takesPicture('3-first-hero');
  await player.taps('创建角色');
  await player.sees('1级 游侠');
  await player.takesPicture('4-home');
  await player.takesPicture('4-home', tallPhone);
  await player.takesPicture('4-home', desktop);
  const home = await player.screen;
  // The guest's number may be any, but `home` keeps the whole text, so the comparison after the
  // reload covers this very number too.
  expect(home).toMatch(/冒险者\d+ 1级 游侠.* 1,000 .*120\/120/);

  await player.taps('btn_setting');
  await player.drags('grip', -300);
  await player.taps('隐藏伤害数字');
  await player.sees('✓');
  await player.takesPicture('5-settings');
  // Read once the tick shows and before the window closes, so that it holds both changes, the
  // moved grip and the hidden numbers.
  const settings = await player.screen;
  await player.taps('btn_close');

  await player.reloads();
  await player.taps('游客登录');
  // The hero made before the reload is offered here, so he came back from the server's side of the
  // login.
  await player.sees('等级1 游侠');
  await player.takesPicture('6-heroes');
  await player.taps('新角色', '秘法师');
  await player.takesPicture('7-second-hero');
  await player.taps('创建角色');
  await player.sees('1级 秘法师');

  await player.taps('btn_setting', '切换角色');
  await player.sees('确定');
  await player.takesPicture('8-question');
  await player.taps('确定', '游客登录');
  await player.sees('等级1 秘法师');
  await player.takesPicture('9-both-heroes');
  // The second hero was played last, so the first has to be picked by hand before his screen can
  // be compared.
  await player.taps('等级1 游侠', '进入游戏');
  await player.sees('1级 游侠');
  await player.seesAgain(home);
  await player.taps('btn_setting');
  await player.sees('✓');
  await player.seesAgain(settings);
});

test('the game tells that the connection is lost, and goes on when it is back', async () => {
  await enterAsGuest();
  const home = await player.screen;
  player.expectsLineTrouble();
  service.cutLine();
  await player.sees('正在连接服务器');
  await player.takesPicture('10-offline');
  service.mendLine();
  // Opening and closing two windows shows that touches get through again, and should leave the
  // main window as it was.
  await player.taps('btn_setting', 'btn_close', 'btn_help', 'btn_close');
  await player.seesAgain(home);

  service.cutLine();
  await player.sees('正在连接服务器');
  // The server restarts while the line is down, so what comes back is not the server process that
  // knew this connection. The player then goes through the login again.
  await service.restartServer();
  service.mendLine();
  await player.taps('btn_setting', '切换角色', '确定', '游客登录', '进入游戏');
  await player.sees('btn_setting');
  await player.seesAgain(home);
});

test('fast fingers leave one page, and all buttons alive', async () => {
  await enterAsGuest();
  const home = await player.screen;
  // The row ends with the tab of the main window, because that is the page compared with `home`
  // below.
  await player.hammers('chk3', 'chk2', 'chk3', 'chk5', 'chk1', 'chk4', 'chk3');
  await player.hammers('btn_setting', 'btn_setting');
  // One tap has to be enough: a second window from the double tap would still cover the main one.
  await player.taps('btn_close');
  await player.hammers('btn_help', 'btn_help');
  await player.sees('btn_close');
  await player.takesPicture('11-help');
  await player.taps('btn_close');
  await player.sees('btn_setting');
  await player.seesAgain(home);
});

test('an account is made by typing, and a wrong password is refused in plain words', async () => {
  await player.taps('《用户协议》');
  await player.sees('btn_close');
  await player.takesPicture('12-terms');
  await player.taps('btn_close', '同意并继续', '适龄提示');
  await player.sees('btn_close');
  await player.takesPicture('13-age');
  await player.taps('btn_close', '账号登录');
  await player.sees('注册账号');
  await player.takesPicture('14-account');
  await player.taps('注册账号');
  await player.types('account', 'hanfeng');
  await player.types('password', 'secret');
  await player.types('password2', 'secret');
  await player.takesPicture('15-register');
  await player.taps('注册并登录', '创建角色');
  await player.sees('btn_setting');

  await player.reloads();
  await player.taps('账号登录');
  await player.sees('hanfeng');
  await player.types('password', 'wrong');
  // The wait begins before the tap, so that a refusal that shows only briefly is not missed.
  const refusal = player.sees('请检查账号和密码');
  await player.taps('btn_login');
  await refusal;
  await player.types('password', 'secret');
  await player.taps('btn_login', '进入游戏');
  await player.sees('btn_setting');
});
