// The addresses of the update server, and the folder into which the native app puts what it fetches there.
import { GlobalConfig } from '../../core/config/global_config';
import { build } from '../../framework/build';
import { subTypeOf } from './versions';

export const { HOT_UPDATE_URL_ROOT } = build;
export const NATIVE_VERSION_API_URL = `${HOT_UPDATE_URL_ROOT}version?`;
export const NATIVE_PATCH_API_URL = `${HOT_UPDATE_URL_ROOT}fetch_patch?`;
export const NATIVE_SPLIT_INFO_URL = `${HOT_UPDATE_URL_ROOT}split_info?`;
export const NATIVE_SPLIT_INFO_ROOT = `${HOT_UPDATE_URL_ROOT}static/split_res/`;
export const MINIGAME_VERSION_API_URL = `${HOT_UPDATE_URL_ROOT}mini_version?`;
export const MINIGAME_RES_URL_ROOT = `${HOT_UPDATE_URL_ROOT}static/remote-assets/`;

const NATIVE_LOCAL_CACHED_DIR = 'zvk-remote-assets';

/** Below the app's writable path. */
export function getNativeLocalCacheDir(): string {
  const { resPrefix } = GlobalConfig.inst;
  return NATIVE_LOCAL_CACHED_DIR + (resPrefix === 'test' ? '' : resPrefix);
}

/** Where the update server keeps a file of this mini-game. */
export function miniGameRemoteAddress(path: string): string {
  return `${MINIGAME_RES_URL_ROOT}${build.miniGameType}/${subTypeOf(build.miniGameType)}/${path}`;
}

/** Whether a name from the update server stays below the folder that it is joined to, be it of files or an address. */
export function staysInFolder(path: unknown): path is string {
  if (typeof path !== 'string') return false;
  try {
    // What is asked for with an address has lost its codes, white space and control characters.
    const asked = decodeURIComponent(path).replace(/[^!-\uffff]/g, '');
    return !/(^|[/\\])\.\.([/\\]|$)/.test(asked);
  } catch {
    return false;
  }
}
