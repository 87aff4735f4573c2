// The release of each host, from its first script to a won fight. The hosts themselves are our own fakes.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { afterAll, beforeAll, expect, type TestContext, test, vi } from 'vitest';
import { handlers } from '../server/handlers';
import { TestClient } from '../server/testing/client';
import { command, fetchRole, World } from '../server/testing/world';
import { MessageID } from '../src/messages/message_id_pb';
import { findChromium } from '../tools/chromium';
import { AndroidApp, appUser } from './hosts/android_app';
import { Device } from './hosts/device';
import { serve } from './hosts/http';
import { MiniGamePhone } from './hosts/minigame_phone';
import { buildRelease, type Release } from './hosts/releases';
import { WebSite } from './hosts/web_site';
import { Player } from './player';

/**
 * For waits that may last a whole fight, and for the claim after a video.
 */
const FIGHT_MS = 90_000;
/**
 * The common end of the messages when an update step fails. Files missing from the app's own
 * package are reported with another ending.
 */
const RETRYING = ', 检查失败，重试中';

let world: World;
let page: Release, app: Release, newerApp: Release, wx: Release, newerWx: Release, qq: Release, tt: Release;

beforeAll(async () => {
  // The results arrive in the order of the calls, whichever build ends first, so both lists must
  // keep the same order.
  [page, app, newerApp, wx, newerWx, qq, tt] = await Promise.all([
    buildRelease('browser', '1.1.1'),
    buildRelease('native', '0.1.14', '--split'),
    buildRelease('native', '0.1.15'),
    buildRelease('wxgame', '0.0.60'),
    buildRelease('wxgame', '0.0.61'),
    buildRelease('qqgame', '0.0.60'),
    buildRelease('ttgame', '0.0.60'),
  ]);
  // All hosts play in this one world at the same time, so a test must not change anything that the
  // others rely on.
  world = await World.begin(() => performance.now());
});

afterAll(async () => {
  // If a build fails, there is no world to end.
  await world?.end();
});

/** A device with the first of these releases, and an update server that has them all and calls one the newest. */
async function install<T extends Device>(
  { onTestFinished, task }: TestContext,
  kind: new (release: Release, web: WebSite, gamePort: number) => T,
  newest: string,
  ...releases: Release[]
) {
  // The device begins with the first release. Where `newest` is that release's own version, there
  // is nothing to update.
  const web = await WebSite.open(newest, releases);
  const device = new kind(releases[0], web, world.port);
  const site = await serve((...request) => device.respond(...request));
  // One for each: the pages of a browser wait for each other's drawing.
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--use-angle=swiftshader'],
  });
  let player: Player | undefined;
  // The picture needs the open browser, so it comes first. The check of the errors comes last,
  // because a failure there would skip whatever followed it.
  onTestFinished(async () => {
    if (task.result?.state === 'fail') await player?.takesPicture(`failed-${task.id}`);
    await browser.close();
    site.close();
    web.close();
    device.wipe();
    // A page tells of each request that a broken server has failed.
    expect(player?.errors.filter(error => !error.includes('net::ERR_'))).toEqual([]);
  });
  // Starting is left to the test, so that it can break the web site before the first script runs.
  const start = async () => {
    player = await Player.open(browser, site.origin, {}, context => device.prepare(context));
    return player;
  };
  return { web, device, start };
}

/** A tip is gone in a moment, so the page watches for it from before the tap. */
async function tapsAndIsTold(player: Player, button: string, tip: string): Promise<void> {
  await Promise.all([
    player.page.waitForFunction(text => readScreen().includes(text), tip),
    player.taps(button),
  ]);
}

/** Waits as long as a fight may take. */
async function reads(player: Player, text: RegExp): Promise<void> {
  await vi.waitFor(async () => expect(await player.screen).toMatch(text), { timeout: FIGHT_MS });
}

async function winsFirstFight(player: Player, picture: string): Promise<void> {
  await player.taps('创建角色', '出战');
  // The second half of the pattern is for a fight that is won between two looks: 2 / 3 and 3 / 3
  // may both be missed, but the next stage stays.
  await reads(player, /[23] \/ 3|2\.青草原野/);
  await player.takesPicture(picture);
  // Only a victory leads on to the second stage.
  await reads(player, /2\.青草原野/);
}

/** Meanwhile, on another phone: the app's player opens the shop and uses up his free mop-ups. */
async function playElsewhere(): Promise<void> {
  const client = await TestClient.connect(world.port);
  // The same channel and user as the app's player, so the server gives this client his hero.
  const SdkAccount = { ChannelID: appUser.channelUserID, LoginChannel: appUser.loginChannel };
  await client.call(MessageID.C2S_SDK_ACCOUNT_LOGIN, { SdkAccount });
  await client.call(MessageID.C2S_LOGIN, SdkAccount);
  await fetchRole(client);
  await command(client, 'pass 5');
  // Stage 1 can be mopped up because the first fight has been won before. Three calls use up what
  // is free, which leaves the button with the video for the app.
  for (let left = 3; left > 0; left--) await client.call(MessageID.C2S_MOP_STAGE, { StageId: 1 });
  client.cut();
}

async function watchesVideosAndPays(player: Player, device: AndroidApp): Promise<void> {
  // The claim still runs through the real handler and is only counted. The order is answered by
  // the mock, with a fixed number.
  const claims = vi.spyOn(handlers, MessageID.C2S_WATCH_ADS_END);
  const orders = vi.spyOn(handlers, MessageID.C2S_SDK_CREATE_ORDER).mockReturnValue({ CpOrderId: 'order' });
  // The failure comes first: if an unfinished video were claimed too, the count at the end would
  // be 2.
  device.outcome = { success: false, reason: '视频没有看完' };
  await tapsAndIsTold(player, '广告扫荡', '视频没有看完');
  device.outcome = { success: true, reason: '' };
  await player.taps('广告扫荡');
  await vi.waitFor(() => expect(claims).toHaveReturned(), { timeout: FIGHT_MS });
  await player.taps('btn_confirm', 'chk1');

  // The packs are at the end of the shop.
  const { x, y } = await player.sees('每日礼包');
  // The wheel scrolls what lies under the mouse, so the pointer has to be over the shop before it
  // turns.
  await player.page.mouse.move(x, y);
  await player.page.mouse.wheel(0, 10_000);
  device.outcome = { success: false, reason: '支付已取消' };
  await tapsAndIsTold(player, '¥6', '支付已取消');
  device.outcome = { success: true, reason: '' };
  await tapsAndIsTold(player, '¥6', '支付成功');
  // One claim, for the video that was watched to its end, but two orders: an order is made before
  // the host asks for the payment, so the cancelled one counts as well.
  expect([claims.mock.calls.length, orders.mock.calls.length]).toEqual([1, 2]);
}

/**
 * The event goes straight to the host's own button, without the checks and the pointer movement of
 * a real click.
 */
const tapsHostButton = (player: Player) => player.page.locator('button:visible').dispatchEvent('click');
const filesAmong = (requests: string[]) => requests.filter(path => /\/wx1\//.test(path));

test('no release holds a way to the requests of operators and testers, or what old engines cannot read', () => {
  for (const { folder } of [page, app, wx, qq, tt]) {
    const files = readdirSync(folder, { recursive: true, encoding: 'utf8' });
    const scripts = files.filter(file => file.endsWith('.js'));
    // A message counts as handed on when a comma or a closing bracket follows its name, as in
    // `call(MessageID.C2S_GM_COMMAND, data)`. A definition with an equals sign or a colon does not
    // match.
    const code = scripts.map(file => readFileSync(join(folder, file), 'utf8')).join();
    // The list of all messages still names the two; nothing may hand them to a call.
    expect(code.match(/\.C2S_(GM_COMMAND|TEST_RECHARGE)[,)]|testFunctionUnlock/g)).toBeNull();
    // Unicode properties, looks behind, static blocks.
    expect(code.match(/\\p\{|\(\?<[=!]|\bstatic ?\{/g)).toBeNull();
    expect(files.join()).not.toContain('serverlist_debug');
  }
});

test.concurrent('the page waits for the web site, and a guest wins a fight', async context => {
  const { web, start } = await install(context, Device, '1.1.1', page);
  // The answer arrives with status 200 but cannot be understood, which is what the logged error
  // below tells.
  web.breaks('server_status', 'garbage');
  const player = await start();
  await player.sees('连接错误，请检查您的网络');
  // Taking the error out of the list also keeps the check at the end of the test from finding it.
  expect(player.errors.splice(0)).toEqual(['checkServerAvailable request error status: 200']);
  web.mends();
  await player.taps('确定', '同意并继续', '游客登录');
  await winsFirstFight(player, 'host-browser');
});

test.concurrent('the app fetches what it lacks, takes a patch through all troubles, and keeps it', async context => {
  const { web, device, start } = await install(context, AndroidApp, '0.1.15', app, newerApp);
  const timesAsked = (name: string) => web.requests.filter(path => path.endsWith(name)).length;
  web.breaks('sound.zip', 'cut');
  const player = await start();
  await player.sees('[下载]文件失效, 更新失败，重试中');
  // A second request proves that the app tries again by itself. Only then is it killed in the
  // middle of its downloads.
  await vi.waitUntil(() => timesAsked('sound.zip') > 1, { timeout: 60_000 });
  await player.page.goto('about:blank');
  device.isKilled();

  web.breaks('/version', 'down');
  // Going back starts the app anew. It waits only for the navigation to begin, as the page is
  // expected to meet trouble while it loads.
  await player.page.goBack({ waitUntil: 'commit' });
  await player.sees(`[检查版本]网络错误，请检查您的网络${RETRYING}`);
  // Both archives had arrived before the kill and were kept: one request each over two starts.
  expect([timesAsked('icon.zip'), timesAsked('vista.zip')]).toEqual([1, 1]);
  web.breaks('patches/', 'cut');
  await player.sees(`[下载]文件失效${RETRYING}`);
  // The disk has to be full before the web site recovers, or the patch might be stored before the
  // shortage is noticed.
  device.diskIsFull = true;
  web.mends();
  await player.sees(`[下载]无法创建补丁文件，存储空间不足${RETRYING}`);
  device.diskIsFull = false;

  await player.taps('btn_tap_login');
  expect(device.loads).toBe(2);
  await winsFirstFight(player, 'host-native');

  await player.page.goto('about:blank');
  device.isKilled();
  // Emptied while the app is closed, so that the list holds the requests of the next start alone.
  web.requests.length = 0;
  await playElsewhere();
  await player.page.goBack({ waitUntil: 'commit' });
  await player.taps('进入游戏');
  await player.sees('安卓玩家');
  // The package itself would have asked for the patch again.
  expect(web.requests.filter(path => !/(status|version)$/.test(path))).toEqual([]);
  await watchesVideosAndPays(player, device);
});

test.concurrent('WeChat updates an older package through all troubles, and fetches nothing twice', async context => {
  const { web, device, start } = await install(context, MiniGamePhone, '0.0.61', wx, newerWx);
  // The troubles follow the steps of the update: version, archive, list of settings. Each message
  // is awaited before the next trouble is set, so every step is seen to fail and to be tried
  // again.
  web.breaks('mini_version', 'garbage');
  const player = await start();
  await player.sees(`[检查版本]服务器错误${RETRYING}`);
  web.breaks('json_0.0.61.zip', 'cut');
  await player.sees(`[下载]下载配置文件失败${RETRYING}`);
  web.breaks('settings_0.0.61.txt', 'down');
  await player.sees(`[下载]下载资源配置文件失败${RETRYING}`);
  web.mends();

  await player.taps('同意并继续');
  await tapsHostButton(player);
  await winsFirstFight(player, 'host-wxgame');
  expect(device.storage.get('__mini_versions__')).toBe('{"wxgame":{"wx1":"0.0.61"}}');
  expect(device.invitation.query).toMatch(/^tag=quorlend&uid=\d+&name=\w+&act=1&shareId=0$/);

  const startsAgain = async () => {
    // Emptied before the reload, or downloads of the earlier start would count as fetched twice.
    web.requests.length = 0;
    await player.reloads();
    await player.taps('进入游戏');
    await player.sees('wx玩家');
    return filesAmong(web.requests).map(path => path.split('/').at(-1));
  };
  expect(await startsAgain()).toEqual([]);
  // Without its list of settings the phone fetches that list and the JSON archive again, but not
  // the pictures, which it still has.
  device.loses('settings.txt');
  expect(await startsAgain()).toEqual(['json_0.0.61.zip', 'settings_0.0.61.txt']);
});

test.concurrent('QQ does without the archive of pictures, file by file', async context => {
  const { web, start } = await install(context, MiniGamePhone, '0.0.60', qq);
  // This is never mended, so the fight has to be won without the archive.
  web.breaks('ui_0.0.60.zip', 'cut');
  const player = await start();
  await player.taps('同意并继续');
  await tapsHostButton(player);
  await winsFirstFight(player, 'host-qqgame');
  expect(await player.screen).toContain('qq玩家');
});

test.concurrent('Douyin logs its player in unasked, and lends him its keyboard', async context => {
  const { start } = await install(context, MiniGamePhone, '0.0.60', tt);
  // Unlike on WeChat and QQ, no host button is tapped between the consent and the first hero.
  const player = await start();
  await player.taps('同意并继续');
  await winsFirstFight(player, 'host-ttgame');
  await player.taps('兑换码');
  await player.types('id', 'SPRING');
  // The word has to show in the game's own screen, so it has come through from the host's
  // keyboard.
  await player.sees('SPRING');
});
