import { AudioService } from '../../engine/audio';
import { lifecycle } from '../../engine/lifecycle';
import { LocalStore } from '../../framework/store';
import { LocalStorageKey } from '../define';
import { alert } from './values';

/** Begins the client anew. Await it: nothing that follows shall run while the page loads. */
export function restartGame(): Promise<never> {
  AudioService.inst.stopAll();
  lifecycle.restart();
  return new Promise(() => {});
}

/** Begins the client anew when the player has read why. Await it, as any restart. */
export async function restartBecause(reason: string): Promise<never> {
  await alert(reason, '确定');
  return restartGame();
}

/** Await it, as a restart. */
export function exitGame(): Promise<never> {
  lifecycle.end();
  return new Promise(() => {});
}

/** Leaves the host's account, so that the next start asks for one. Some hosts restart the client by themselves. */
export async function logoutGame(): Promise<void> {
  if (!(await platform.logout())) return;
  const { LSK_SDK_EXT, LSK_SDK_LOGIN_CHANNEL, LSK_SDK_TYPE } = LocalStorageKey;
  for (const key of [LSK_SDK_EXT, LSK_SDK_LOGIN_CHANNEL, LSK_SDK_TYPE]) LocalStore.remove(key);
  await restartGame();
}
