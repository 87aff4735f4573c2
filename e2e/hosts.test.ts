// The release of each host, from its first script to a won fight. The hosts themselves are our own fakes.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { afterAll, beforeAll, type TestContext, test, vi } from 'vitest';
import { World } from '../server/testing/world';
import { findChromium } from '../tools/chromium';
import { AndroidApp } from './hosts/android_app';
import { Device } from './hosts/device';
import { serve } from './hosts/http';
import { MiniGamePhone } from './hosts/minigame_phone';
import { buildRelease, type Release } from './hosts/releases';
import { WebSite } from './hosts/web_site';
import { Player } from './player';

vi.setConfig({ testTimeout: 400_000, hookTimeout: 200_000 });

const FIGHT_MS = 90_000;
const RETRYING = ', 检查失败，重试中';

let world: World;
let page: Release, app: Release, newerApp: Release, wx: Release, newerWx: Release, qq: Release, tt: Release;

beforeAll(async () => {
  [page, app, newerApp, wx, newerWx, qq, tt] = await Promise.all([
    buildRelease('browser', '1.1.1'),
    buildRelease('native', '0.1.14', '--split'),
    buildRelease('native', '0.1.15'),
    buildRelease('wxgame', '0.0.60'),
    buildRelease('wxgame', '0.0.61'),
    buildRelease('qqgame', '0.0.60'),
    buildRelease('ttgame', '0.0.60'),
  ]);
  world = await World.begin(() => performance.now());
});

afterAll(async () => {
  await world?.end();
});

/** A device with the first of these releases, and an update server that has them all and calls one the newest. */
async function install<T extends Device>(
  { onTestFinished, task, expect }: TestContext,
  kind: new (release: Release, web: WebSite, gamePort: number) => T,
  newest: string,
  ...releases: Release[]
) {
  const web = await WebSite.open(newest, releases);
  const device = new kind(releases[0], web, world.port);
  const site = await serve((...request) => device.respond(...request));
  // One for each: the pages of a browser wait for each other's drawing.
  const browser = await chromium.launch({ executablePath: findChromium(), args: ['--use-angle=swiftshader'] });
  let player: Player | undefined;
  onTestFinished(async () => {
    if (task.result?.state === 'fail') await player?.takesPicture(`failed-${task.id}`);
    await browser.close();
    site.close();
    web.close();
    device.wipe();
    // A page tells of each request that a broken server has failed.
    expect(player?.errors.filter(error => !error.includes('net::ERR_'))).toEqual([]);
  });
  const start = async () => {
    player = await Player.open(browser, site.origin, {}, context => device.prepare(context));
    player.page.on(
      'console',
      m => m.type() === 'warning' && !/settings_0|too large/.test(m.text()) && console.log(task.name.slice(0, 12), m.text().slice(0, 200)),
    );
    return player;
  };
  return { web, device, start };
}

async function winsFirstFight(player: Player, picture: string): Promise<void> {
  await player.taps('创建角色', '出战');
  await player.sees('每秒伤害');
  await player.takesPicture(picture);
  await vi.waitUntil(async () => / 胜利 /.test(await player.screen), {
    timeout: FIGHT_MS,
    interval: 200,
  });
}

const tapsHostButton = (player: Player) => player.page.tap('button');
const filesAmong = (requests: string[]) => requests.filter(path => /\/(static|patches)\//.test(path));

test('no release holds a way to the requests of operators and testers', ({ expect }) => {
  for (const { folder } of [page, app, wx, qq, tt]) {
    const files = readdirSync(folder, { recursive: true, encoding: 'utf8' });
    const code = files
      .filter(file => file.endsWith('.js'))
      .map(file => readFileSync(join(folder, file), 'utf8'));
    // What the two say of their results.
    expect(/OK Buddy|测试充值失败/.test(code.join())).toBe(false);
    expect(files.join()).not.toContain('serverlist_debug');
  }
});

test.concurrent('the page waits for the web site, and a guest wins a fight', async context => {
  const { web, start } = await install(context, Device, '1.1.1', page);
  web.breaks('server_status', 'garbage');
  const player = await start();
  await player.sees('连接错误，请检查您的网络');
  context.expect(player.errors.splice(0)).toEqual(['checkServerAvailable request error status: 200']);
  web.mends();
  await player.taps('确定', '同意并继续', '游客登录');
  await winsFirstFight(player, 'host-browser');
});

test.concurrent('the app fetches what it lacks, takes a patch through all troubles, and keeps it', async context => {
  const { expect } = context;
  const { web, device, start } = await install(context, AndroidApp, '0.1.15', app, newerApp);
  const timesAsked = (name: string) => web.requests.filter(path => path.endsWith(name)).length;
  web.breaks('sound.zip', 'cut');
  const player = await start();
  await vi.waitUntil(() => timesAsked('sound.zip') > 1, { timeout: 60_000 });
  await player.page.goto('about:blank');
  device.isKilled();

  web.breaks('/version', 'down');
  await player.page.goBack({ waitUntil: 'commit' });
  await player.sees(`[检查版本]网络错误，请检查您的网络${RETRYING}`);
  expect([timesAsked('icon.zip'), timesAsked('vista.zip')]).toEqual([1, 1]);
  web.breaks('patches/', 'cut');
  await player.sees(`[下载]文件失效${RETRYING}`);
  device.diskIsFull = true;
  web.mends();
  await player.sees(`[下载]无法创建补丁文件，存储空间不足${RETRYING}`);
  device.diskIsFull = false;

  await player.taps('同意并继续', 'btn_tap_login');
  expect(device.loads).toBe(2);
  await winsFirstFight(player, 'host-native');

  web.requests.length = 0;
  device.isKilled();
  await player.reloads();
  await player.taps('进入游戏');
  await player.sees('安卓玩家');
  // The package itself would have asked for the patch again.
  expect(web.requests.filter(path => !/(status|version)$/.test(path))).toEqual([]);
});

test.concurrent('WeChat updates an older package through all troubles, and fetches nothing twice', async context => {
  const { expect } = context;
  const { web, device, start } = await install(context, MiniGamePhone, '0.0.61', wx, newerWx);
  web.breaks('mini_version', 'garbage');
  const player = await start();
  await player.sees(`[检查版本]服务器错误${RETRYING}`);
  web.breaks('json_0.0.61.zip', 'cut');
  await player.sees(`[下载]下载配置文件失败${RETRYING}`);
  web.breaks('settings_0.0.61.txt', 'down');
  await player.sees(`[下载]下载资源配置文件失败${RETRYING}`);
  web.mends();

  await player.taps('同意并继续');
  await player.sees('btn_capda');
  await player.takesPicture('host-wxgame-login');
  await tapsHostButton(player);
  await winsFirstFight(player, 'host-wxgame');
  expect(device.storage.get('__mini_versions__')).toBe('{"wxgame":{"wx1":"0.0.61"}}');
  expect(device.invitation.query).toMatch(/^tag=quorlend&uid=\d+&name=\w+&act=1&shareId=0$/);

  const startsAgain = async () => {
    web.requests.length = 0;
    await player.reloads();
    await player.taps('进入游戏');
    await player.sees('wx玩家');
    return filesAmong(web.requests).map(path => path.split('/').at(-1));
  };
  expect(await startsAgain()).toEqual([]);
  device.loses('settings.txt');
  expect(await startsAgain()).toEqual(['json_0.0.61.zip', 'settings_0.0.61.txt']);
});

test.concurrent('QQ does without the archive of pictures, file by file', async context => {
  const { web, start } = await install(context, MiniGamePhone, '0.0.60', qq);
  web.breaks('ui_0.0.60.zip', 'cut');
  const player = await start();
  await player.taps('同意并继续');
  await tapsHostButton(player);
  await winsFirstFight(player, 'host-qqgame');
  context.expect(await player.screen).toContain('qq玩家');
});

test.concurrent('Douyin logs its player in unasked', async context => {
  const { start } = await install(context, MiniGamePhone, '0.0.60', tt);
  const player = await start();
  await player.taps('同意并继续');
  await winsFirstFight(player, 'host-ttgame');
});
