// The one door to assets: by path, from screen packages ("ui://") and from the web. Failures are logged and answered
// with null. Whoever shows an asset retains it, and releases it afterwards.
import type { Texture } from 'pixi.js';
import { AssetType, ResourceLoader } from '../../engine/loader';
import { Logger } from '../../framework/logger';
import { packages } from '../../kit/packages/packages';
import { ResReleaseWatchDog } from './res_release_watch_dog';

type Progress = (done: number, total: number) => void;

/** Pictures from the web, each loaded for one user, by address. */
const s_crossSiteResource = new Map<string, { assets: Set<object>; users: number }>();

function isHttpRes(address: string): boolean {
  return /^https?:\/\//.test(address);
}

function isPackaged(address: string): boolean {
  return address.startsWith('ui://');
}

export async function getResAsync<T extends object>(
  address: string,
  type?: AssetType,
  onProgress?: Progress,
): Promise<T | null> {
  if (isHttpRes(address)) return getImageCrossSiteAsync(address) as Promise<T | null>;
  if (isPackaged(address)) return packages.texture(address) as T | null;
  // Until the caller retains the asset, nobody may free it.
  ResReleaseWatchDog.inst.lock(address);
  try {
    return await ResourceLoader.inst.load<T>(address, type, onProgress);
  } catch (error) {
    ResReleaseWatchDog.inst.unlock(address);
    Logger.error(`[RES] getResAsync error: ${address}`, error);
    return null;
  }
}

/** The content of a JSON file, which stays loaded. */
export async function getJsonAsync<T extends object>(path: string, onProgress?: Progress): Promise<T | null> {
  const json = await getResAsync<T>(path, AssetType.Json, onProgress);
  if (json) retain(path);
  return json;
}

async function getImageCrossSiteAsync(address: string): Promise<Texture | null> {
  Logger.log(`[getResAsync] loading external image: ${address}`);
  try {
    // The name tells the loader that it is a picture.
    return await ResourceLoader.inst.loadRemote(`${address}${address.includes('?') ? '&' : '?'}file=a.png`);
  } catch (error) {
    Logger.error(`getResAsync error: ${address}`, error);
    return null;
  }
}

/** One more user of an asset that has been loaded; a picture from the web has to be given. */
export function retain(address: string, asset?: object): void {
  if (!address || isPackaged(address)) return;
  if (!isHttpRes(address)) ResReleaseWatchDog.inst.retain(address);
  else if (asset) {
    const remote = s_crossSiteResource.get(address) ?? { assets: new Set(), users: 0 };
    s_crossSiteResource.set(address, remote);
    remote.assets.add(asset);
    remote.users++;
  }
}

/** One user fewer. Answers how many are left; nothing for what is not counted. */
export function release(address: string, type?: AssetType): number | undefined {
  if (!address || isPackaged(address)) return undefined;
  return isHttpRes(address) ? releaseRemote(address) : ResReleaseWatchDog.inst.release(address, type);
}

function releaseRemote(address: string): number {
  const remote = s_crossSiteResource.get(address);
  if (!remote) return 0;
  remote.users--;
  if (remote.users === 0) {
    s_crossSiteResource.delete(address);
    for (const asset of remote.assets) ResourceLoader.inst.release(asset);
  }
  return remote.users;
}

/** For the kit's loaders: brings a picture from outside a package, and holds it until it is given back. */
export async function loadExtenalResFn(
  address: string,
  type: unknown,
  done: (error: string | null, address: string, asset: Texture | null) => void,
): Promise<void> {
  const asset = await getResAsync<Texture>(address, type as AssetType | undefined);
  if (asset) retain(address, asset);
  done(asset ? null : `load ${address} failed`, address, asset);
}

export function freeExtenalResFn(address: string, type: unknown): void {
  release(address, type as AssetType | undefined);
}
