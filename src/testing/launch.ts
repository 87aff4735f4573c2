// The launch of the whole game in Node, as on a device. Tests reach it through index.ts.
import '../engine/headless';
import '../kit/headless';
import { vi } from 'vitest';
import { LanguageMgr } from '../core/config/language_mgr';
import { installDefaultAdapters } from '../core/launch/default_adapters';
import { LaunchMgr } from '../core/launch/launch_mgr';
import { LoginView } from '../core/login/login_view';
import { outside as network } from '../core/network/outside';
import { SConn } from '../core/network/sconn';
import { HomeView } from '../features/home/home_view';
import { LocalStore } from '../framework/store';
import { RoleListView } from '../hero/role/role_list_view';
import { AudioManager } from '../screens/audio/audio_manager';
import { BaseWindow } from '../screens/base_window';
import { listOf } from './server';
import { ended, screenOf } from './watching';

export { logErrorsTo } from '../framework/test_log';

/** Leads the guest whose account the device has `stored` into the main window. */
export async function launch(server: { port: number }, stored: Record<string, string>): Promise<void> {
  for (const [key, text] of Object.entries(stored)) LocalStore.set(key, text);
  globalThis.orientation_type = 'portrait';
  installDefaultAdapters();
  // The kit has its font here already.
  vi.spyOn(LanguageMgr.inst, 'loadFontByLocale').mockResolvedValue();
  // Node plays no sound.
  AudioManager.prototype.playSound = async () => {};
  AudioManager.prototype.playMusic = async () => {};
  network.loadServerList = async () => listOf(server);

  const launched = LaunchMgr.inst.startGame();
  (await screenOf(LoginView)).m_btn_tour_login.click();
  (await screenOf(RoleListView)).m_btn_enter.click();
  await ended(launched);
  // Node draws no picture that could be blurred.
  BaseWindow.backdrop = null;
  await screenOf(HomeView);
}

export function quit(): Promise<void> {
  return SConn.inst.close();
}
