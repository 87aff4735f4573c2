// A player's way from the login to his hero, against a game server of this process.
import '../../kit/headless';
import { create } from '@bufbuild/protobuf';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { World } from '../../../server/testing/world';
import { Data } from '../../core/config/data';
import { useTables } from '../../core/config/testing';
import { LocalStorageKey } from '../../core/define';
import { installDefaultAdapters } from '../../core/launch/default_adapters';
import * as login from '../../core/login';
import { LoginMgr } from '../../core/login/login_mgr';
import { LoginView } from '../../core/login/login_view';
import { ENDED } from '../../core/network/calls';
import { outside as network } from '../../core/network/outside';
import { SConn } from '../../core/network/sconn';
import { Player } from '../../core/player/player';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { settle } from '../../engine/testing';
import { Logger, LogLevel } from '../../framework/logger';
import { ScreenManager } from '../../framework/screens';
import { LocalStore } from '../../framework/store';
import { MessageID } from '../../messages/message_id_pb';
import { RoleSchema } from '../../messages/role_pb';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';
import { loadScreens } from '../../screens/testing';
import { listOf, refuseNext } from '../../testing/server';
import { readTips, screenOf, waitFor } from '../../testing/watching';
import { BuffMgr } from '../buff/buff_mgr';
import * as skill from '../skill';
import { Career } from './career';
import * as role from './index';
import { Leader } from './leader';
import { RoleCreateView } from './role_create_view';
import { RoleListView } from './role_list_view';

// The way ends before the main window.
vi.mock('../../features/home/home_mgr', () => ({ toggleHomeView: async () => {} }));

/**
 * One server and one account serve the whole run, so the tests depend on their order: the mage
 * made in the first is what the second finds in the list, and the hunter made there is the hero
 * whose skills and career level the next ones check.
 */
let server: World;
let tips: string[];

beforeAll(async () => {
  Logger.level = LogLevel.NONE;
  server = await World.begin();
  // Answers with the world begun just above, in place of a real list of servers.
  network.loadServerList = async () => listOf(server);
  installDefaultAdapters();
  useTables();
  await loadScreens('basic', 'common', 'login');
  LocalStore.set(LocalStorageKey.LSK_AGREE_PRIVACY, 'true');
  for (const area of [login, skill, role]) area.init();
  await SConn.inst.loadNetConfig();
  await SConn.inst.connectServer();
});

beforeEach(() => {
  // Undoes the spies of the test before, such as the one on `Logger.error`.
  vi.restoreAllMocks();
  tips = readTips();
});

// Takes the setup down in reverse: the player leaves, the connection closes, and the server it
// used ends last.
afterAll(async () => {
  Player.inst.logout();
  await SConn.inst.close();
  await server.end();
});

/** Logs the guest of this device in, and leads him to the choice of his role. */
async function logIn(): Promise<{ done: Promise<void> }> {
  // Not awaited yet, because the login waits for the click below; awaiting it here would block the
  // test.
  const entered = LoginMgr.inst.enterLogin({ success: true, stepIdx: 15 });
  (await screenOf(LoginView)).m_btn_tour_login.click();
  await settle(entered);
  // The promise is wrapped in an object because an async function that returned it bare would wait
  // for it. It ends only once a role is chosen, which the caller does after this returns.
  return { done: LoginMgr.inst.onLoginDone() };
}

test('a new player creates his first role, and goes on with it at the next login', async () => {
  const first = await logIn();
  const creation = await screenOf(RoleCreateView);
  // Without a role there is nothing to go back to, so the close button is hidden.
  expect(creation.m_btn_close.visible).toBe(false);
  expect(creation.m_desc.text).toContain('游侠');
  creation.m_list.cellAt(1)?.click();
  expect(creation.m_desc.text).toContain('秘法师');
  const failed = vi.spyOn(Logger, 'error');
  // A new login and a change of name must work, without a logged error, while the player still has
  // no role. The creation screen keeps its choice through both.
  await settle(LoginMgr.inst.simpleRelogin());
  await settle(Player.inst.modifyName('新名字'));
  expect(failed).not.toHaveBeenCalled();
  // The first request for the role is refused. The player sees a tip, and the test gets its hero
  // without clicking a second time.
  refuseNext(MessageID.C2S_SET_AND_FETCH_ROLE_DATA, 1);
  creation.m_btn_enter.click();
  await settle(first.done);
  expect(tips).toEqual(['获取角色数据失败，请重试']);
  const hero = Leader.inst;
  expect(hero).toMatchObject({ career: Career.MAGE, level: 1, clevel: 1 });
  expect(hero.skillBar.slots).toEqual(new Map([[3, 31000]]));
  expect(ResourceMgr.inst.getResource(ResType.T_GOLD)).toBe(1000);

  const second = await logIn();
  const list = await screenOf(RoleListView);
  // The account has briefs for careers not yet played, too; the list shows just the mage and has
  // him selected as the current role.
  expect([list.m_list.itemCount, list.m_list.selectedIndex]).toEqual([1, 0]);
  list.m_btn_create.click();
  const another = await screenOf(RoleCreateView);
  // The mage exists by now, so entering with him gives a tip and leaves the screen open. It has to
  // be closed by its button before the list is used again.
  another.m_list.cellAt(1)?.click();
  another.m_btn_enter.click();
  expect(tips.at(-1)).toBe('已创建过该角色');
  another.m_btn_close.click();
  await waitFor(() => !ScreenManager.inst.getView(RoleCreateView.URL));
  list.m_btn_enter.click();
  await settle(second.done);
  // The second login replaces the `Leader` instance, so a reference kept from before it is stale.
  expect(Leader.inst).not.toBe(hero);
  expect(Leader.inst.career).toBe(Career.MAGE);
  await waitFor(() => !ScreenManager.inst.getView(RoleListView.URL));
});

test('a role of another career can be begun from the list', async () => {
  const { done } = await logIn();
  (await screenOf(RoleListView)).m_btn_create.click();
  // No cell is clicked: the screen preselects the first career not yet played, which is the hunter
  // now that the mage exists.
  (await screenOf(RoleCreateView)).m_btn_enter.click();
  await settle(done);
  expect(Leader.inst.career).toBe(Career.HUNTER);
  await waitFor(() => !ScreenManager.inst.getView(RoleListView.URL));
});

test('skills that open together are told of once and take a slot each', async () => {
  // Moves the unlock of skill 22000 to level 4, so that it opens together with 23000 once the hero
  // has risen from level 1 to 4.
  Object.assign(Data.skill.get(22000) ?? {}, { unlock: 4 });
  skill.init();
  await settle(Player.inst.execGmCommand('addres 100 600'));
  await waitFor(() => tips.includes('已设置爆裂箭到技能栏'));
  expect(Leader.inst.level).toBe(4);
  // Both unlock tips come before both slot tips, and none is repeated. Skill 21000 sat in slot 3
  // already, so the new ones take slots 4 and 5.
  expect(tips.filter(tip => /技能/.test(tip))).toEqual([
    '解锁技能：散射',
    '解锁技能：爆裂箭',
    '已设置散射到技能栏',
    '已设置爆裂箭到技能栏',
  ]);
  expect([...Leader.inst.skillBar.slots]).toEqual([
    [3, 21000],
    [4, 22000],
    [5, 23000],
  ]);
});

test('a skill that has opened on another device leaves the bar as it was filled there, also after a lost answer', async () => {
  // Plays the part of the other device: the record now has level 6 and skill 23000 in slot 6,
  // while this client still has it in slot 5. The hunter must exist by now, or the change would go
  // to a throwaway object.
  await server.edit(Player.inst.uidNum, account => {
    Object.assign(account.roles[Career.HUNTER] ?? {}, { level: 6, skills: { 3: 21000, 6: 23000 } });
    return account;
  });
  // The next request for the role is cut off as well, and the hero must still arrive.
  refuseNext(MessageID.C2S_SET_AND_FETCH_ROLE_DATA, ENDED);
  await waitFor(() => tips.includes('已设置疾风步到技能栏'));
  // Slots 3 and 6 stay as the record has them, and the newly opened 24000 takes slot 4, the lowest
  // free one. The old local places of 22000 and 23000 are gone.
  expect(Object.fromEntries(Leader.inst.skillBar.slots)).toEqual({ 3: 21000, 4: 24000, 6: 23000 });
});

test('the career level rises, and its red dot shows while there is gold for the next one', async () => {
  const shown = () => HintMgr.inst.getHint(HintType.HtCareerLevel);
  expect(shown()).toBe(1);
  expect(await settle(Leader.inst.cLevelUp())).toBe(true);
  expect(Leader.inst.clevel).toBe(2);
  // From career level 2 the next step needs 80 gold: with 79 the dot is off, with exactly 80 it is
  // on.
  for (const [gold, dots] of [
    [79, 0],
    [80, 1],
  ]) {
    Player.inst.updateResource([{ Type: ResType.T_GOLD, Amount: gold }]);
    expect(shown()).toBe(dots);
  }
});

test('an area that cannot read its part of the record keeps nobody out of the game', () => {
  // Makes one area fail while the hero is filled; `initWithProto` must not pass the error on, and
  // must still take over the combat id.
  vi.spyOn(BuffMgr.inst, 'init').mockImplementation(() => {
    throw new Error('odd record');
  });
  Leader.inst.initWithProto(create(RoleSchema, { CombatId: 7 }));
  expect(Leader.inst.combatId).toBe(7);
});
