// What a player in the main window sees of a game server that is away for a while.
import '../../kit/headless';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { startServer } from '../../../server/server';
import { lifecycle } from '../../engine/lifecycle';
import { runFrames } from '../../engine/testing';
import { HomeView } from '../../features/home/home_view';
import { LayerHost } from '../../framework/layers';
import { Logger, LogLevel } from '../../framework/logger';
import { ScreenManager } from '../../framework/screens';
import { testClock } from '../../framework/testing';
import { Leader } from '../../hero/role/leader';
import { RoleCreateView } from '../../hero/role/role_create_view';
import type { Layer } from '../../kit/layer';
import type { WaitPanel } from '../../screens/common/wait_panel';
import { LoginView } from '../login/login_view';
import { PrivacyWnd } from '../login/privacy_wnd';
import { ended, listOf, screenOf, waitFor } from '../login/testing';
import { outside as network } from '../network/outside';
import { SConn } from '../network/sconn';
import { Player } from '../player/player';
import { ResType } from '../player/res_type';
import { ResourceMgr } from '../player/resource_mgr';
import { installDefaultAdapters } from './default_adapters';
import { LaunchMgr } from './launch_mgr';

// PrepareLoading still writes its kit settings, but its call of startKit does nothing here.
vi.mock('../../kit/start', () => ({ startKit: () => {} }));
// Sockets take real time.
vi.setConfig({ testTimeout: 60_000 });

/**
 * The first child of the mask layer, or undefined while nothing covers the screen. A function,
 * because the panel comes and goes during the test.
 */
const mask = () => (LayerHost.inst.mask as Layer).children[0] as WaitPanel | undefined;

/**
 * Plays the launch by clicks: accept the privacy terms, log in as a guest, create a role. The
 * launch is awaited only after the clicks, since it cannot end without them.
 */
async function enterMainWindow(): Promise<void> {
  const launch = LaunchMgr.inst.startGame();
  (await screenOf(PrivacyWnd)).m_acceptBtn.click();
  (await screenOf(LoginView)).m_btn_tour_login.click();
  (await screenOf(RoleCreateView)).m_btn_enter.click();
  await ended(launch);
  await screenOf(HomeView);
}

test('a player goes on where he was when the game server comes back', async () => {
  Logger.level = LogLevel.NONE;
  globalThis.orientation_type = 'portrait';
  installDefaultAdapters();
  // Records a restart without carrying it out; the test expects none at its end.
  const restart = vi.spyOn(lifecycle, 'restart').mockImplementation(() => {});
  const folder = mkdtempSync(join(tmpdir(), 'restart-'));
  const server = await startServer({ folder });
  // Set before the launch, because NetConfig puts in its own loader only where there is none.
  network.loadServerList = async () => listOf(server);
  await enterMainWindow();
  const hero = Leader.inst;
  const jade = () => ResourceMgr.inst.getResource(ResType.T_JADE);
  // Has to end before the jade is counted, so that what the command grants stays out of the later
  // difference.
  await ended(Player.inst.execGmCommand('addres 2 200'));
  const before = jade();

  await server.close();
  // Sent while the server is gone, so this request is the one that gets lost.
  const lost = Player.inst.modifyName('甲乙');
  await waitFor(mask);
  await runFrames(testClock, 20);
  expect(mask()?.m_hintText).toMatchObject({ visible: true, text: '正在连接服务器，请稍候…' });
  // Asked while the hint about reconnecting is showing; this request has to wait for the new
  // connection.
  const asked = Player.inst.modifyName('丙丁');

  // The same folder lets the new server find the player's data, and the same port keeps the
  // address in the client's server list good.
  const again = await startServer({ folder, port: server.port });
  // The request caught by the break answers false; the one made during the wait goes through.
  expect([await ended(lost), await ended(asked)]).toEqual([false, true]);
  // The name is that of the second request, jade has fallen by exactly 50, and Leader.inst is the
  // very object from before the outage: the client went on with its state instead of starting
  // anew.
  expect([Player.inst.name, before - jade(), Leader.inst]).toEqual(['丙丁', 50, hero]);
  await waitFor(() => !mask());
  expect(ScreenManager.inst.getView(HomeView.URL)?.isShow()).toBe(true);
  expect(restart).not.toHaveBeenCalled();
  // The client goes first, so that closing the server is not another outage for it.
  await SConn.inst.close();
  await again.close();
});
