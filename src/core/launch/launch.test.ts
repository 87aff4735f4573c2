/*
 * Tests the launch at three levels: the whole way against a real server, the step runner with
 * made-up steps, and single steps with their network replaced. Two lists record what the player
 * and the statistics would see: loading texts go to one, milestones to the other. Both are emptied
 * before each test. Most waiting runs on the test clock, so the tests move time on by hand.
 */
import '../../kit/headless';
import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { World } from '../../../server/testing/world';
import { AlertPanelComponent, createAlertPanel } from '../../engine/alert_panel';
import { getComponent } from '../../engine/component';
import { gameLogic } from '../../engine/host';
import { lifecycle } from '../../engine/lifecycle';
import { registerPrefab } from '../../engine/loader';
import { stage } from '../../engine/stage';
import { runFrames, settle } from '../../engine/testing';
import { HomeView } from '../../features/home/home_view';
import { type HttpResult, setHttpTransport } from '../../framework/http';
import { LayerHost } from '../../framework/layers';
import { Logger, LogLevel } from '../../framework/logger';
import { testClock } from '../../framework/testing';
import { Leader } from '../../hero/role/leader';
import { RoleCreateView } from '../../hero/role/role_create_view';
import type { Layer } from '../../kit/objects/layer';
import { HotUpdateMgr } from '../../platforms/update/hot_update_mgr';
import type { WaitPanel } from '../../screens/common/wait_panel';
import { listOf } from '../../testing/server';
import { ended, readTips, screenOf, waitFor } from '../../testing/watching';
import { GlobalConfig } from '../config/global_config';
import { LoginView } from '../login/login_view';
import { PrivacyWnd } from '../login/privacy_wnd';
import { NativeMsgCenter } from '../native/native_msg_center';
import { outside as network } from '../network/outside';
import { SConn } from '../network/sconn';
import { Player } from '../player/player';
import { ResType } from '../player/res_type';
import { ResourceMgr } from '../player/resource_mgr';
import { CheckSvr } from './check_svr';
import { installDefaultAdapters } from './default_adapters';
import { HotUpdate } from './hot_update';
import { LaunchMgr } from './launch_mgr';
import type { LaunchContext, LaunchStep } from './launch_step';
import { NetConfig } from './net_config';

// Vitest moves this above the imports, so the replacement is in place before the launch modules
// load.
vi.mock('../../kit/start', () => ({ startKit: () => {} }));

/**
 * Undefined while the mask layer is empty, which the tests use as the sign that nothing blocks the
 * player.
 */
const mask = () => (LayerHost.inst.mask as Layer).children[0] as WaitPanel | undefined;
const shown: string[] = [];
const milestones: string[] = [];

beforeAll(() => {
  Logger.level = LogLevel.NONE;
  globalThis.orientation_type = 'portrait';
  installDefaultAdapters();
  const logic = gameLogic();
  // Fraction and text are joined into one entry, such as "1.00 加载资源 100%".
  logic.updateLoadingProgress = (fraction, text) => void shown.push(`${fraction} ${text}`);
  logic.updateLoadingHint = text => void shown.push(text);
});

beforeEach(() => {
  shown.length = 0;
  milestones.length = 0;
  // Comes before the new spies; after them it would undo them at once.
  vi.restoreAllMocks();
  // Statistics without this field are dropped. Its spelling must match the one that the launch
  // manager sends.
  vi.spyOn(NativeMsgCenter.inst, 'sdkStatistic').mockImplementation((_type, param) => {
    const { arg } = param as { arg?: { Achivment_name?: string } };
    if (arg?.Achivment_name) milestones.push(arg.Achivment_name);
  });
  // A real restart would tear down the client under test; here it is only counted.
  vi.spyOn(lifecycle, 'restart').mockImplementation(() => {});
});

// The two tests depend on their order: the second goes on with the player whom the first has
// created and logged in.
describe('a launch against a real server', () => {
  let server: World;

  beforeAll(async () => {
    server = await World.begin();
    // A plain assignment, which restoring the mocks does not undo; later groups set their own
    // list.
    network.loadServerList = async () => listOf(server);
  });

  afterAll(async () => {
    await SConn.inst.close();
    await server.end();
  });

  test('leads through all steps into the main window', async () => {
    // Not awaited yet, because the launch ends only after the clicks below.
    const launch = LaunchMgr.inst.startGame();
    (await screenOf(PrivacyWnd)).m_acceptBtn.click();
    (await screenOf(LoginView)).m_btn_tour_login.click();
    (await screenOf(RoleCreateView)).m_btn_enter.click();
    await ended(launch);

    await screenOf(HomeView);
    expect(milestones[0]).toBe('0-开始加载');
    // Seventeen steps plus the start and the end make 19. The pattern leaves out achievements
    // without a leading number.
    expect(milestones.filter(name => /^\d+-/.test(name))).toHaveLength(19);
    expect(milestones.slice(-2)).toEqual(['17-清理启动器', '18-加载完成']);
    expect(shown).toContain('1.00 加载资源 100%');
  });

  test('lets the player go on there when the server was away', async () => {
    const jade = () => ResourceMgr.inst.getResource(ResType.T_JADE);
    const hero = Leader.inst;
    await ended(Player.inst.execGmCommand('addres 2 200'));
    const before = jade();

    await server.stop();
    // Sent while the server is away, so it is lost and ends with false.
    const lost = Player.inst.modifyName('甲乙');
    await waitFor(mask);
    await runFrames(testClock, 20);
    expect(mask()?.m_hintText).toMatchObject({ visible: true, text: '暂时无法连接服务器，请检查网络' });
    // Asked while the mask is up; it is held until the server is back and then ends with true.
    const asked = Player.inst.modifyName('丙丁');

    await server.start();
    expect([await ended(lost), await ended(asked)]).toEqual([false, true]);
    // Only the second renaming counts: the name is the later one, and 50 jade are paid once, not
    // 100 for two.
    expect([Player.inst.name, before - jade(), Leader.inst]).toEqual(['丙丁', 50, hero]);
    await waitFor(() => !mask());
    await screenOf(HomeView);
    expect(lifecycle.restart).not.toHaveBeenCalled();
  });
});

describe('a step', () => {
  const run: string[] = [];
  // Notes its number and name, then throws the given error or merges the given fields into the
  // context. With no result it passes the context on as a success.
  const step = (name: string, result: Partial<LaunchContext> | Error = {}): LaunchStep => ({
    name,
    async execute(context) {
      run.push(`${context.stepIdx} ${name}`);
      if (result instanceof Error) throw result;
      return { ...context, ...result };
    },
  });

  beforeEach(() => {
    run.length = 0;
  });

  // A returned failure and a thrown error must look the same from outside, so both share one set
  // of expectations.
  test.each([
    ['fails', { success: false }],
    ['throws', new Error('no')],
  ])('that %s ends the launch and tells so', async (_how, result) => {
    const launch = new LaunchMgr([step('one'), step('two', result), step('three')]);
    // The end is awaited through waitLaunch, which proves that a failed launch also releases those
    // who wait.
    void launch.startGame();
    await launch.waitLaunch();
    expect(run).toEqual(['1 one', '2 two']);
    // The closing number is the count of steps plus one, here 3 + 1 = 4, although the third step
    // never ran.
    expect(milestones).toEqual(['0-开始加载', '1-one', '2-two', '4-加载完成']);
    expect(shown).toEqual(['0.00 [two] 失败, 请检查网络，重启游戏后再试']);
    // Hidden so that the loading display below it, which carries the message, can be seen.
    expect(stage.main.visible).toBe(false);
  });

  test('after which the client begins anew ends everything without a word', async () => {
    // Awaits startGame itself: on a restart the manager leaves without settling the promise behind
    // waitLaunch.
    await new LaunchMgr([step('one', { restarting: true }), step('two')]).startGame();
    expect(run).toEqual(['1 one']);
    expect(milestones).toEqual(['0-开始加载', '1-one']);
    expect(shown).toEqual([]);
  });
});

describe('the server check', () => {
  const context = { success: true, stepIdx: 2 };
  // A string goes out as it is, which lets a case send a body that is not JSON.
  const done = (status: number, reply: unknown): HttpResult => ({
    kind: 'done',
    status,
    text: typeof reply === 'string' ? reply : JSON.stringify(reply),
  });

  beforeAll(() => registerPrefab('prefabs/alertPanel', createAlertPanel));

  beforeEach(() => {
    // The space and the ampersand check that the channel is encoded in the address.
    GlobalConfig.inst.channel = 'a channel&more';
    // Panels of earlier cases must go, since the test takes the first child as its own.
    stage.loading.removeChildren();
  });

  // The cases also fix which text wins: the Chinese message, then the reason when there is only an
  // English message, then a general text.
  test.each<[string, HttpResult, string]>([
    ['a message', done(200, { status: 1, lang2Messages: [{ lang: 'cn', message: '维护中' }] }), '维护中'],
    [
      'a reason',
      done(200, { status: 1, reason: '稍后再来', lang2Messages: [{ lang: 'en', message: 'no' }] }),
      '稍后再来',
    ],
    ['no word', done(200, { status: 1 }), '目前无法登录'],
    ['a bad status', done(503, { status: 0 }), '连接错误，请检查您的网络'],
    ['no JSON', done(200, '<html>'), '连接错误，请检查您的网络'],
    ['a time-out', { kind: 'timeout' }, '连接超时，请检查您的网络'],
    ['an error', { kind: 'error' }, '连接错误，请检查您的网络'],
  ])('that ends with %s shows it and begins anew', async (_what, result, text) => {
    setHttpTransport(async () => result);
    // Not awaited, as the panel has to be confirmed further down first.
    void new CheckSvr().execute(context);
    await runFrames(testClock, 0.1);
    const panel = getComponent(stage.loading.children[0], AlertPanelComponent);
    expect(panel?.title.text).toBe(text);
    // The restart must wait for the player's confirmation, so it is checked before and after.
    expect(lifecycle.restart).not.toHaveBeenCalled();
    panel?.onConfirm();
    await runFrames(testClock, 0.1);
    expect(lifecycle.restart).toHaveBeenCalledOnce();
  });

  test('passes an open server, and leaves test channels alone', async () => {
    const asked: string[] = [];
    setHttpTransport(async url => {
      asked.push(url);
      return done(200, { status: 0 });
    });
    expect(await new CheckSvr().execute(context)).toEqual(context);
    expect(asked[0]).toContain('channel=a%20channel%26more&');
    GlobalConfig.inst.channel = 'debug';
    expect(await new CheckSvr().execute(context)).toEqual(context);
    // Still one request after two checks: the debug channel passes without asking the server.
    expect(asked).toHaveLength(1);
  });
});

describe('connecting', () => {
  const context = { success: true, stepIdx: 12 };

  // A connection left from an earlier test would make the step succeed without connecting.
  beforeEach(() => SConn.inst.close());

  test('to a server that is down tells so after 5 s, and goes on trying', async () => {
    const server = await World.begin();
    network.loadServerList = async () => listOf(server);
    // The server stays in the list but no longer answers.
    await server.stop();
    const step = new NetConfig().execute(context);
    // After 4 s the first text still stands; 2 s more pass the limit of 5 s and change it.
    await runFrames(testClock, 4, 0.1);
    expect(mask()?.m_hintText.text).toBe('正在连接服务器，请稍候…');
    await runFrames(testClock, 2, 0.1);
    expect(mask()?.m_hintText.text).toBe('暂时无法连接服务器，请检查网络');
    await server.start();
    await ended(step);
    expect([shown, mask()]).toEqual([['连接服务器', ''], undefined]);
    await SConn.inst.close();
    await server.end();
  });

  test('during a maintenance tells why, and begins anew', async () => {
    const tips = readTips();
    network.loadServerList = async () => ({ status: 1, message: '维护到10点', servers: [] });
    // Not awaited; the test looks only at the tip and the restart.
    void new NetConfig().execute(context);
    await runFrames(testClock, 0.1);
    expect(tips).toEqual(['维护到10点']);
    expect(lifecycle.restart).toHaveBeenCalledOnce();
  });
});

test('an update that fails is tried again after 5 s', async () => {
  const results = ['没有网络', '没有网络', ''].map(reason => ({ success: !reason, reason }));
  const tries: number[] = [];
  vi.spyOn(HotUpdateMgr.inst, 'hotUpdate').mockImplementation(async () => {
    tries.push(testClock.now());
    return results[tries.length - 1];
  });
  await settle(new HotUpdate().execute({ success: true, stepIdx: 6 }));
  // Three tries leave two gaps. The slice drops the first try, so the index points at the try
  // before each remaining one.
  expect(tries.slice(1).map((time, index) => Math.round((time - tries[index]) / 1000))).toEqual([5, 5]);
  expect(shown.filter(text => text === '0.00 没有网络, 检查失败，重试中')).toHaveLength(2);
});
