/*
 * Plays the login through its real windows and managers against a game server in the same process,
 * and checks what the player is told, what is stored and which requests arrive. All tests share
 * one server, which keeps its accounts, while the store and the client's singletons are made anew
 * before each test. Calling begin() again within a test stands for opening the client once more on
 * the same device. Log lines and guest passwords are gathered over the whole run for the last
 * test, which therefore has to stay last.
 */
import '../../kit/headless';
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { pushFrame } from '../../../server/link/protocol';
import type { Player as ServerPlayer } from '../../../server/player';
import { TestClient } from '../../../server/testing/client';
import { seededRandom } from '../../../server/testing/random';
import { World } from '../../../server/testing/world';
import { lifecycle } from '../../engine/lifecycle';
import { runFrames, settle } from '../../engine/testing';
import { initRpc as initHomePushes } from '../../features/home/pushes';
import { md5 } from '../../framework/codec';
import { EventHub } from '../../framework/events';
import { Logger, LogLevel } from '../../framework/logger';
import { ScreenManager } from '../../framework/screens';
import { LocalStore, setStoreBackend } from '../../framework/store';
import { storeIn, testClock } from '../../framework/testing';
import { TipToaster } from '../../framework/tips';
import { Career } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import { KickOut_ReasonEnum } from '../../messages/home_pb';
import {
  AccountErrcode,
  FatigueErrcode,
  ServerStatus_StatusEnum as ServerState,
} from '../../messages/login_pb';
import { MessageID } from '../../messages/message_id_pb';
import { bindUI as bindBasic } from '../../screen_bindings/basic';
import { bindUI as bindLogin } from '../../screen_bindings/login';
import { listOf, refuseNext, serverHandlers } from '../../testing/server';
import { ended, readTips, screenOf, waitFor } from '../../testing/watching';
import { useTables } from '../config/testing';
import { Event, LocalStorageKey } from '../define';
import { installDefaultAdapters } from '../launch/default_adapters';
import { endCalls } from '../network/calls';
import { outside as network } from '../network/outside';
import { openNetwork, rpcCall } from '../network/rpc';
import { SConn } from '../network/sconn';
import { breakSockets, mendSockets } from '../network/testing';
import { Player } from '../player/player';
import { loadPackage } from '../res/screens';
import { AccLoginWnd } from './acc_login_wnd';
import { AccRegistWnd } from './acc_regist_wnd';
import { BindInviteCodeWnd } from './bind_invite_code_wnd';
import { FatigueCertiWnd } from './fatigue_certi_wnd';
import { FatigueMgr } from './fatigue_mgr';
import { GameAccount } from './game_account';
import { init } from './index';
import { LoginMgr } from './login_mgr';
import { LoginView } from './login_view';
import { SDKLogin } from './sdk_login';

const context = { success: true, stepIdx: 15 };
/**
 * Taken before a spy can replace the entry, so that a test with its own answer can still pass the
 * request on to the real handler.
 */
const realAccountLogin = serverHandlers[MessageID.C2S_ACCOUNT_LOGIN];

let server: World;
let tips: string[];
let stored: Map<string, string>;
/**
 * Never emptied between tests: the last test searches everything that was logged.
 */
const logged: string[] = [];
const guestPasswords = new Set<string>();

beforeAll(async () => {
  server = await World.begin();
  network.loadServerList = async () => listOf(server);
  installDefaultAdapters();
  useTables();
  await loadPackage('ui/basic');
  await loadPackage('ui/login');
  bindBasic();
  bindLogin();
});

beforeEach(async () => {
  // The consent is stored beforehand, so the tests begin at the login screen.
  stored = new Map([[LocalStorageKey.LSK_AGREE_PRIVACY, 'true']]);
  storeIn(stored);
  Logger.level = LogLevel.ALL;
  for (const level of ['log', 'info', 'warn', 'error'] as const) {
    // Lines are collected instead of printed. Each value becomes a string first, so an object is
    // kept only as its string form.
    vi.spyOn(Logger, level).mockImplementation((...values) => void logged.push(values.map(String).join(' ')));
  }
  // A restart does nothing here; tests count its calls to see that the client would have begun
  // anew.
  vi.spyOn(lifecycle, 'restart').mockImplementation(() => {});
  tips = readTips();
  await begin();
});

afterEach(() => {
  // Done here and not in the test that breaks the sockets, so that they are mended even when that
  // test fails.
  mendSockets();
  // Has to be read now, because the next beforeEach puts an empty device in the place of this map.
  const password = stored.get(LocalStorageKey.LSK_TOURIST_PASSWD);
  if (password) guestPasswords.add(password);
  vi.restoreAllMocks();
});

afterAll(async () => {
  await SConn.inst.close();
  await server.end();
});

/**
 * Closing first makes the next connection a different one, on which the server does not know the
 * player. lose() depends on that.
 */
async function connectAnew(): Promise<void> {
  await SConn.inst.close();
  await SConn.inst.loadNetConfig();
  await SConn.inst.connectServer();
}

/** A client that has just been opened on this device. */
async function begin(): Promise<void> {
  // Logging out and reconnecting come before the singletons are replaced: afterwards the old
  // player could no longer be reached through Player.inst.
  Player.inst.logout();
  await connectAnew();
  // A test may end while a relogin still holds the network closed, so it is opened whatever came
  // before.
  openNetwork();
  EventHub.inst = new EventHub();
  ScreenManager.inst = new ScreenManager();
  Player.inst = new Player();
  GameAccount.inst = new GameAccount();
  LoginMgr.inst = new LoginMgr();
  // Comes last, because it subscribes the current manager to the current hub; called earlier, it
  // would bind the ones that are thrown away.
  init();
}

/**
 * Needs a running enterLogin, whose login screen it waits for.
 */
async function openAccountWindow(): Promise<AccLoginWnd> {
  (await screenOf(LoginView)).m_btn_acc_login.click();
  return screenOf(AccLoginWnd);
}

async function register(name: string, password: string): Promise<void> {
  // Not awaited yet: the login ends only through the clicks below, so waiting here would never
  // finish.
  const login = LoginMgr.inst.enterLogin(context);
  (await openAccountWindow()).m_btn_register.click();
  const window = await screenOf(AccRegistWnd);
  window.m_account.text = name;
  window.m_password.text = password;
  window.m_password2.text = password;
  window.m_btn_confirm.click();
  await ended(login);
}

/**
 * Registers a guest when the device has none stored, and otherwise logs the stored one in.
 */
async function loginAsGuest(): Promise<void> {
  const login = LoginMgr.inst.enterLogin(context);
  (await screenOf(LoginView)).m_btn_tour_login.click();
  await ended(login);
}

describe('an account', () => {
  test('is registered, remembered, and then logs in without its password', async () => {
    await register('小明', 'secret1');
    const { uidNum } = Player.inst;
    expect(uidNum).toBeGreaterThan(0);
    expect(ScreenManager.inst.getView(LoginView.URL)).toBeNull();

    // The store is left as it is, so this is the same device with a new client.
    await begin();
    const login = LoginMgr.inst.enterLogin(context);
    const window = await openAccountWindow();
    // Only the name is filled in. The login below works with an empty password field because the
    // stored digest stands in for it.
    expect([window.m_box_account.text, window.m_password.text]).toEqual(['小明', '']);
    window.m_btn_login.click();
    await ended(login);
    expect(Player.inst.uidNum).toBe(uidNum);
    // The digest is the MD5 of a fixed prefix followed by the password, and it is filed under the
    // channel, here debug.
    const digest = md5('wp_9secret1');
    expect(JSON.parse(stored.get('accountInfo') ?? '')).toEqual({
      debug: { accounts: [{ account: '小明', digest }], recentAccount: '小明' },
    });
  });

  test('with a wrong password is refused, and the player tries again', async () => {
    // The server outlives the test, so this is a name that no other test registers.
    await register('second', 'right');
    await begin();
    const login = LoginMgr.inst.enterLogin(context);
    const window = await openAccountWindow();
    window.m_password.text = 'wrong';
    window.m_btn_login.click();
    await waitFor(() => tips.includes('请检查账号和密码'));
    window.m_password.text = 'right';
    window.m_btn_login.click();
    await ended(login);
    expect(Player.inst.uidNum).toBeGreaterThan(0);
  });

  test('needs a name and two equal passwords of 4 to 8 characters', async () => {
    // Nobody logs in here, so this promise never ends and must not be awaited.
    void LoginMgr.inst.enterLogin(context);
    const accounts = await openAccountWindow();
    accounts.m_btn_login.click();
    accounts.m_box_account.text = 'typed';
    accounts.m_btn_login.click();
    accounts.m_btn_register.click();
    const window = await screenOf(AccRegistWnd);
    // The last two rows miss the range of 4 to 8 on either side: 'bad' has three characters, 'much
    // too long' has thirteen.
    for (const [name, first, second] of [
      [' ', 'good', 'good'],
      ['name', 'good', 'bad'],
      ['name', 'bad', 'bad'],
      ['name', 'much too long', 'much too long'],
    ]) {
      window.m_account.text = name;
      window.m_password.text = first;
      window.m_password2.text = second;
      window.m_btn_confirm.click();
    }
    expect(tips).toEqual([
      '请输入账号',
      '请输入密码',
      '两次输入的密码不一致',
      '密码长度为4到8个字符',
      '密码长度为4到8个字符',
    ]);
  });

  test('window that is closed gives the login buttons back', async () => {
    void LoginMgr.inst.enterLogin(context);
    const window = await openAccountWindow();
    const view = await screenOf(LoginView);
    // The button is hidden while the account window is open. If closing did not bring it back, the
    // player could not open the window a second time.
    expect(view.m_btn_acc_login.visible).toBe(false);
    await settle(ScreenManager.inst.closeView(window));
    expect(view.m_btn_acc_login.visible).toBe(true);
  });
});

test('accounts are kept apart by channel, and passwords of earlier versions give way to digests', () => {
  // The earlier form holds the password itself under pwd. The second channel has no account list
  // at all, which reading has to bear.
  const old = { debug: { accounts: [{ account: 'old', pwd: 'open' }], recentAccount: 'old' }, other: {} };
  LocalStore.set('accountInfo', JSON.stringify(old));
  LocalStore.set('pwd:old', 'open');
  // Reading is what converts the entry: pwd 'open' comes back as the digest of 'wp_9open'.
  expect(GameAccount.inst.getLocalAccounts()).toEqual([{ account: 'old', digest: md5('wp_9open') }]);
  // The converted list must also be written back and the separate pwd:old entry lose its password,
  // or the word would still be found in the store.
  expect([...stored.values()].join()).not.toContain('open');
  // Saving under a known name replaces its digest and adds no second entry.
  GameAccount.inst.saveToLocalAccount('old', 'newer');
  expect(GameAccount.inst.getLocalAccounts()).toEqual([{ account: 'old', digest: 'newer' }]);
});

describe('a guest', () => {
  // Answers the question in the player's place. A second call in the same test changes the answer
  // for the clicks that follow.
  const answers = (accepted: boolean) => vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(accepted);

  test('is registered once', async () => {
    await loginAsGuest();
    const { uidNum } = Player.inst;
    await begin();
    await loginAsGuest();
    expect(Player.inst.uidNum).toBe(uidNum);
  });

  test('whom the server has forgotten begins anew, and is kept after any other failure', async () => {
    await loginAsGuest();
    const { uidNum } = Player.inst;
    const before = new Map(stored);
    await begin();
    // One refusal for each of the three clicks. Code 1 is an ordinary failure and brings only a
    // tip; the first AeNoAccount brings the question, which is declined; the second brings it
    // again, and it is accepted.
    refuseNext(MessageID.C2S_ACCOUNT_LOGIN, 1, AccountErrcode.AeNoAccount, AccountErrcode.AeNoAccount);
    const login = LoginMgr.inst.enterLogin(context);
    const view = await screenOf(LoginView);
    const question = answers(false);
    view.m_btn_tour_login.click();
    // Waiting for touchable as well makes sure that the attempt is over before the next click.
    await waitFor(() => tips.includes('登录失败') && view.touchable);
    expect(question).not.toHaveBeenCalled();
    view.m_btn_tour_login.click();
    await waitFor(() => question.mock.calls.length > 0 && view.touchable);
    // Neither the ordinary failure nor the declined question may touch the stored guest, since his
    // password exists nowhere else on the client.
    expect(stored).toEqual(before);
    answers(true);
    view.m_btn_tour_login.click();
    await ended(login);
    // A higher number shows that a new player was registered and the old one not found again.
    expect(Player.inst.uidNum).toBeGreaterThan(uidNum);
    expect(stored.get(LocalStorageKey.LSK_TOURIST_ACCOUNT)).toBe(GameAccount.inst.accountName);
  });

  test('is asked before he is registered when the device cannot keep him', async () => {
    // Writing and removing both fail, while reading still works, as on a device whose storage is
    // full.
    const full = () => {
      throw new Error('The quota has been exceeded');
    };
    setStoreBackend({ getItem: key => stored.get(key) ?? null, setItem: full, removeItem: full });
    // A spy without an implementation calls through, so the registration still works once the
    // player has agreed.
    const registered = vi.spyOn(serverHandlers, MessageID.C2S_TOURIST_REGISTER_ACCOUNT);
    const login = LoginMgr.inst.enterLogin(context);
    const view = await screenOf(LoginView);
    const question = answers(false);
    // Declining is not remembered: the second click asks again, and up to here no registration has
    // reached the server.
    for (const times of [1, 2]) {
      view.m_btn_tour_login.click();
      await waitFor(() => question.mock.calls.length === times && view.touchable);
    }
    expect(question).toHaveBeenCalledWith(expect.stringContaining('无法保存'), '继续', '取消');
    expect(registered).not.toHaveBeenCalled();
    answers(true);
    view.m_btn_tour_login.click();
    await ended(login);
  });
});

test('a first login that is lost has failed, whichever of its requests it was', async () => {
  const login = LoginMgr.inst.enterLogin(context);
  const view = await screenOf(LoginView);
  const { C2S_TOURIST_REGISTER_ACCOUNT, C2S_ACCOUNT_LOGIN, C2S_LOGIN } = MessageID;
  // Each round loses a request one step further on. Those before it get their real answers, so the
  // third round passes registration and account login and fails at C2S_LOGIN; the click after the
  // loop meets no loss.
  for (const id of [C2S_TOURIST_REGISTER_ACCOUNT, C2S_ACCOUNT_LOGIN, C2S_LOGIN]) {
    vi.spyOn(serverHandlers, id).mockImplementationOnce(() => endCalls());
    // Emptied in place, because readTips goes on filling this very array.
    tips.length = 0;
    view.m_btn_tour_login.click();
    await waitFor(() => tips.length > 0 && view.touchable);
    expect(tips).toEqual(['登录失败']);
  }
  view.m_btn_tour_login.click();
  await ended(login);
});

test('a stored host login is tried silently before the player is asked', async () => {
  // The stored kind of login is enough to start the attempt; no button is clicked in this test.
  LocalStore.set(LocalStorageKey.LSK_SDK_TYPE, 'taptap');
  const info = { channel_id: 'host user', login_channel: 'tap', token: 'one-time token' };
  vi.spyOn(platform, 'getUserInfo').mockResolvedValue(info);
  await ended(LoginMgr.inst.enterLogin(context));
  expect(GameAccount.inst.accountName).toBe('host user');
  expect(tips).toEqual([]);
});

test('a host login that the server refuses is silent when it was stored, and says so once after a tap', async () => {
  LocalStore.set(LocalStorageKey.LSK_SDK_TYPE, 'taptap');
  vi.spyOn(platform, 'getUserInfo').mockResolvedValue({ channel_id: 'host user', login_channel: 'tap' });
  // The first refusal meets the silent attempt, the second the tap.
  refuseNext(MessageID.C2S_LOGIN, 5, 5);
  const login = LoginMgr.inst.enterLogin(context);
  const view = await screenOf(LoginView);
  const told = () => tips.filter(tip => tip === '登录失败').length;
  expect(told()).toBe(0);
  view.m_btn_tap_login.click();
  await waitFor(() => told() > 0 && view.touchable);
  // onPlayerLogin already tells a refusal through tellRefusal, so a caller that told it too would
  // bring this to two.
  expect(told()).toBe(1);
  view.m_btn_tour_login.click();
  await ended(login);
});

test('a host login that breaks leaves the login screen usable', async () => {
  // Only the first call is rejected; later ones reach the real platform.login again.
  const hostLogin = vi.spyOn(platform, 'login').mockRejectedValueOnce(new Error('no service'));
  const login = LoginMgr.inst.enterLogin(context);
  const view = await screenOf(LoginView);
  view.m_btn_tap_login.click();
  await waitFor(() => hostLogin.mock.calls.length > 0 && view.touchable);
  expect(tips).toEqual(['登录失败']);
  view.m_btn_tour_login.click();
  await ended(login);
});

test('a host that is the only way in is asked again after it has thrown', async () => {
  vi.spyOn(platform, 'login').mockRejectedValueOnce(new Error('no service'));
  vi.spyOn(platform, 'getUserInfo').mockResolvedValue({ channel_id: 'host user', login_channel: 'tap' });
  // The handler is used directly, because the one that LoginMgr chooses depends on the
  // configuration. No screen is clicked: the handler has to ask the host a second time by itself.
  await ended(new SDKLogin().enterLogin());
  expect([GameAccount.inst.accountName, tips]).toEqual(['host user', ['登录失败']]);
});

test('an invitation that was accepted already lets the player in', async () => {
  const accept = { Ok: true, NeedInviteCode: true };
  vi.spyOn(serverHandlers, MessageID.C2S_ACCOUNT_LOGIN).mockImplementationOnce((...args) => {
    // The real handler still has to run, so that the server knows the account on this link. Only
    // its reply is exchanged for one that demands an invitation code.
    realAccountLogin(...args);
    return accept;
  });
  // The first click finds the field empty and sends nothing. The second gets 10002, a wrong code,
  // and the third 10001, already bound, which closes the matter and lets the login go on.
  refuseNext(MessageID.C2S_BIND_INVITE_CODE, 10002, 10001);
  const login = LoginMgr.inst.enterLogin(context);
  (await screenOf(LoginView)).m_btn_tour_login.click();
  const window = await screenOf(BindInviteCodeWnd);
  for (const tip of ['请输入邀请码', '邀请码错误', '已经绑定过邀请码了']) {
    window.m_btn_confirm.click();
    await waitFor(() => tips.includes(tip));
    window.m_id.text = 'code';
  }
  await ended(login);
});

// The codes and texts are those of finalRefusals in the login base and have to be changed together
// with them.
test.each([
  [11000, '服务器维护中'],
  [90000, '账号被封禁'],
  [90001, '版本号错误，请更新最新版本'],
  [90002, '数据已更新，请重新进入游戏'],
])('a login refused with %i tells why and begins anew', async (code, text) => {
  refuseNext(MessageID.C2S_LOGIN, code);
  void LoginMgr.inst.enterLogin(context);
  (await screenOf(LoginView)).m_btn_tour_login.click();
  await waitFor(() => vi.mocked(lifecycle.restart).mock.calls.length > 0);
  // The comparison is exact, so it also fails if the general tip for a failed login has been shown
  // by then.
  expect(tips).toEqual([text]);
});

describe('the server of an account', () => {
  const answerOnce = (reply: object) =>
    vi.spyOn(serverHandlers, MessageID.C2S_ACCOUNT_LOGIN).mockImplementationOnce(() => reply);

  test('under maintenance tells why, and is asked again', async () => {
    // Maintenance holds the login back although Ok is true. The answer is given once, so the next
    // question meets the real handler and the guest gets in with a single click.
    answerOnce({ ServerSt: { Status: ServerState.Maintain, Message: '10:00 开服' }, Ok: true });
    await loginAsGuest();
    expect(tips).toEqual(['10:00 开服']);
  });

  test('may be another one, which is asked in its place', async () => {
    const other = await World.begin();
    const before = await TestClient.connect(other.port);
    await before.call(MessageID.C2S_REGISTER_ACCOUNT, { Account: 'moved', Password: 'away' });
    // Written to the store as this device's guest, so that the click logs in an account which only
    // the other server knows, instead of registering a new one.
    stored.set(LocalStorageKey.LSK_TOURIST_ACCOUNT, 'moved');
    stored.set(LocalStorageKey.LSK_TOURIST_PASSWD, 'away');
    stored.set('________tourist_ver1', 'ok');
    // Both servers use the same handlers in this process, but the redirect is answered only once;
    // the question at the other server gets a real answer.
    answerOnce({ Ok: false, RedirectHost: { Host: '127.0.0.1', Port: other.port } });
    await loginAsGuest();
    expect(GameAccount.inst.accountName).toBe('moved');
    // The redirect lives in SConn, which begin() does not replace. It is cleared, and the shared
    // server connected, before the other one ends.
    SConn.inst.setRedirectServers([]);
    await connectAnew();
    await other.end();
  });
});

test('a link that breaks again and again neither stops the login nor loses or doubles a request', async () => {
  // The seed is fixed, so each run draws the same sequence of limits. With random() below 1 they
  // range from 20 to 319 bytes.
  const random = seededRandom(1);
  // Always more than the two sides need to find each other.
  const bytes = () => 20 + Math.floor(random() * 300);
  breakSockets(() => ({ sent: bytes(), received: bytes() }));
  await ended(connectAnew());
  await loginAsGuest();
  const done = vi.spyOn(serverHandlers, MessageID.C2S_MODIFY_NAME).mockReturnValue({});
  const codes: number[] = [];
  // Ten rounds of five requests at once, so that a break can hit several open requests together.
  while (codes.length < 50) {
    const answers = Array.from({ length: 5 }, () => rpcCall(MessageID.C2S_MODIFY_NAME, { Name: '名字' }));
    for (const { errcode } of await ended(Promise.all(answers))) codes.push(errcode);
  }
  expect(new Set(codes)).toEqual(new Set([0]));
  // Every call was answered with 0, and the handler ran exactly as often as there were answers: a
  // lost request would lower this count, a repeated one raise it.
  expect(done).toHaveBeenCalledTimes(codes.length);
});

describe('a new connection', () => {
  // Notes in which order the requests reach the server and when the hero takes up the game again.
  const order: string[] = [];

  beforeEach(async () => {
    await loginAsGuest();
    order.length = 0;
    for (const id of [MessageID.C2S_LOGIN, MessageID.C2S_MODIFY_NAME]) {
      // The handler is fetched before the spy takes its place; looked up inside the spy, it would
      // call itself without end.
      const answer = serverHandlers[id];
      vi.spyOn(serverHandlers, id).mockImplementation((...args) => {
        order.push(MessageID[id]);
        return answer(...args);
      });
    }
    vi.spyOn(Leader.inst, 'onRelogin').mockImplementation(async () => void order.push('hero'));
  });

  // Replaces the connection and announces it. The dispatch is not awaited, so the relogin is still
  // under way when this returns.
  async function lose(): Promise<void> {
    await connectAnew();
    EventHub.inst.dispatch(Event.ReLoginEv);
  }

  test('logs the player in again, once, before any other request', async () => {
    await lose();
    // The lock lets the second relogin run only after the first, and it then finds the current
    // connection already logged in and returns.
    EventHub.inst.dispatch(Event.ReLoginEv);
    // Sent while the network is closed for the relogin, so it has to wait until the player is
    // known again.
    await ended(rpcCall(MessageID.C2S_MODIFY_NAME, { Name: '新名字' }));
    expect(order).toEqual(['C2S_LOGIN', 'hero', 'C2S_MODIFY_NAME']);
    const { gameTime } = Leader.inst;
    await runFrames(testClock, 2);
    // The game goes on after the relogin: two seconds of frames add two to its time.
    expect(Leader.inst.gameTime).toBe(gameTime + 2);
  });

  test('that breaks during the login is followed by another try', async () => {
    await lose();
    await waitFor(() => order.length === 1);
    // The answer to the first login is lost. That gives ENDED, which does not count as a refusal,
    // so the manager pauses and tries again.
    endCalls();
    await waitFor(() => order.includes('hero'));
    expect(order).toEqual(['C2S_LOGIN', 'C2S_LOGIN', 'hero']);
  });

  test('begins the game anew when another role has been played meanwhile', async () => {
    Leader.inst.career = Career.HUNTER;
    const login = serverHandlers[MessageID.C2S_LOGIN];
    // This client plays a hunter, and the server answers that a mage is being played now.
    vi.mocked(login).mockReturnValueOnce({ RoleList: { CurRoleCareer: Career.MAGE } });
    await lose();
    await waitFor(() => vi.mocked(lifecycle.restart).mock.calls.length > 0);
    // The order is empty because the one-time answer replaces the handler that takes notes, and
    // because the hero must not go on with the other role.
    expect([order, tips]).toEqual([[], ['您的账号已切换到其他角色，请重新进入游戏']]);
  });

  test('on which the server refuses the player ends after three tries', async () => {
    // As many refusals as MAX_REFUSALS allows. Code 5 shows no tip of its own during a relogin, so
    // the single tip comes with the restart.
    refuseNext(MessageID.C2S_LOGIN, 5, 5, 5);
    await lose();
    await waitFor(() => vi.mocked(lifecycle.restart).mock.calls.length > 0);
    expect(tips).toEqual(['登录失败']);
  });

  test('on which the server puts the player out is the last one', async () => {
    // The client must be listening for the push, or it would see only a broken link and try again.
    initHomePushes();
    const login = vi.mocked(serverHandlers[MessageID.C2S_LOGIN]).mockImplementation(player => {
      // The push leaves before the link is closed, so the reason arrives while the client still
      // waits for its login to be answered.
      (player as ServerPlayer).link.send(
        pushFrame(MessageID.S2C_KICK_OUT, { Reason: KickOut_ReasonEnum.Forbid }),
      );
      (player as ServerPlayer).link.close();
      return {};
    });
    await lose();
    await waitFor(() => tips.length > 0);
    // With a pause of one second between tries, five seconds would leave room for several more
    // logins.
    await runFrames(testClock, 5);
    expect([login.mock.calls.length, tips]).toEqual([1, ['该账号已被封禁！']]);
  });

  test('does nothing for a player whom the server has put out', async () => {
    // Set on the manager of this test alone; the next begin() makes a new one.
    LoginMgr.inst.notAutoRelogin = true;
    await lose();
    // Leaves time for a request that must not come.
    await runFrames(testClock, 0.5);
    expect(order).toEqual([]);
  });
});

describe('the rules for minors', () => {
  // Each row holds the code, a part of the expected text and the number of restarts. The refusals
  // that shut the player out restart the client, those about payment only inform him, and an
  // unknown code does nothing.
  test.each([
    [FatigueErrcode.FeUnderAge, '本时段将无法为未成年人用户提供', 1],
    [FatigueErrcode.FeOverOnlineTime, '本时段将无法为未成年人用户提供', 1],
    [FatigueErrcode.FeNotLoginTimePeriod, '本时段将无法为未成年人用户提供', 1],
    [FatigueErrcode.FePayOver50, '8周岁以上未满16周岁', 0],
    [FatigueErrcode.FeMonthPayOver200, '8周岁以上未满16周岁', 0],
    [FatigueErrcode.FePayOver100, '16周岁以上未满18周岁', 0],
    [FatigueErrcode.FeMonthPayOver400, '16周岁以上未满18周岁', 0],
    [FatigueErrcode.FeNotRealNameNoPay, '未完成实名认证', 0],
    [FatigueErrcode.FeUnder8YNoPay, '未满8周岁', 0],
    [12345, undefined, 0],
  ])('explain the refusal %i', async (code, part, restarts) => {
    void FatigueMgr.inst.alertTipsByErrCode(code);
    await runFrames(testClock, 0.1);
    expect(tips).toEqual(part ? [expect.stringContaining(part)] : []);
    expect(lifecycle.restart).toHaveBeenCalledTimes(restarts);
  });

  test('ask who the player is, and then let him in', async () => {
    // Refuses only the first login; after the identity is accepted, the same login is sent again
    // and goes through.
    refuseNext(MessageID.C2S_LOGIN, FatigueErrcode.FeNotRealName);
    const login = LoginMgr.inst.enterLogin(context);
    (await screenOf(LoginView)).m_btn_tour_login.click();
    const window = await screenOf(FatigueCertiWnd);
    // In turn: a number of blanks counts as empty, a name with Latin letters and a digit is
    // refused, and a Chinese name with a middle dot is accepted.
    for (const [id, name] of [
      [' ', '张三'],
      ['110101', 'Zhang 3'],
      ['110101', '阿凡提·买买提'],
    ]) {
      window.m_id.text = id;
      window.m_name.text = name;
      window.m_btn_confirm.click();
      await runFrames(testClock, 1 / 60);
    }
    await ended(login);
    expect(tips).toEqual(['身份证号码和姓名都不能为空！', '请输入正确的姓名！', '验证成功！']);
  });
});

test('no password, digest, key or identity card has ever been logged', () => {
  // A secret that a test above begins to use has to be added here; only the passwords of guests
  // are gathered by themselves.
  const secrets = ['secret1', md5('wp_9secret1'), 'one-time token', '110101', ...guestPasswords];
  const lines = logged.join('\n');
  // Comparing the list, and not a mere yes or no, names the secret that was found.
  expect(secrets.filter(secret => lines.includes(secret))).toEqual([]);
  // Without a gathered password the check above would pass for guests without having looked for
  // anything.
  expect(guestPasswords.size).toBeGreaterThan(0);
});
