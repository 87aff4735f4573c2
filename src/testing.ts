// The whole game in Node, for tests of managers and screens: launched as on a device, against a server of this
// process whose time follows the frames. Import it first; a test file enters the game once.
import './kit/headless';
import { afterAll, afterEach, expect, vi } from 'vitest';
import { type Past, World } from '../server/testing/world';
import { LanguageMgr } from './core/config/language_mgr';
import { installDefaultAdapters } from './core/launch/default_adapters';
import { LaunchMgr } from './core/launch/launch_mgr';
import { LoginView } from './core/login/login_view';
import { ended, listOf, screenOf } from './core/login/testing';
import { outside as network } from './core/network/outside';
import { SConn } from './core/network/sconn';
import { Player } from './core/player/player';
import { HomeView } from './features/home/home_view';
import { Logger, LogLevel } from './framework/logger';
import { LocalStore } from './framework/store';
import { testClock } from './framework/testing';
import { RoleListView } from './hero/role/role_list_view';
import { AudioManager } from './screens/audio/audio_manager';
import { BaseWindow } from './screens/base_window';

export { ended, readTips, refuseNext, screenOf, serverHandlers, waitFor } from './core/login/testing';

vi.mock('./kit/start', () => ({ startKit: () => {} }));
// Sockets take real time.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

let world: World | undefined;
const errors: string[] = [];

// Handlers, observers and timers run under a catch: only the log tells that one of them has failed.
Logger.level = LogLevel.NONE;
Logger.error = (...values) => {
  errors.push(values.map(value => (value instanceof Error ? value.stack : String(value))).join(' '));
};

afterEach(() => expect(takeErrors()).toEqual([]));

afterAll(async () => {
  await SConn.inst.close();
  await world?.end();
});

/** The errors logged so far. Those that a test has not taken when it ends make it fail. */
export function takeErrors(): string[] {
  return errors.splice(0);
}

/** Leads a player with that past into the main window, and gives his server. */
export async function enterGame(past: Past = {}): Promise<World> {
  const begun = testClock.now();
  const server = await World.begin(() => testClock.now() - begun);
  world = server;
  for (const [key, text] of Object.entries(await server.newGuest(past))) LocalStore.set(key, text);
  globalThis.orientation_type = 'portrait';
  installDefaultAdapters();
  // The kit has its font here already.
  vi.spyOn(LanguageMgr.inst, 'loadFontByLocale').mockResolvedValue();
  vi.spyOn(LanguageMgr.inst, 'loadRareCharacters').mockResolvedValue();
  // Node plays no sound.
  AudioManager.prototype.playSound = async () => {};
  AudioManager.prototype.playMusic = async () => {};
  network.loadServerList = async () => listOf(server);

  const launch = LaunchMgr.inst.startGame();
  (await screenOf(LoginView)).m_btn_tour_login.click();
  (await screenOf(RoleListView)).m_btn_enter.click();
  await ended(launch);
  // Node draws no picture that could be blurred.
  BaseWindow.backdrop = null;
  await screenOf(HomeView);
  return server;
}

/** Runs developers' commands for the player in the game: "pass 20", "addres 1 5000", "additem BX0003 2". */
export async function give(...commands: string[]): Promise<void> {
  for (const command of commands) await ended(Player.inst.execGmCommand(command));
}
