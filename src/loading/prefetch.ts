import { AssetType, ResourceLoader } from '../engine/loader';
import { DeviceInfo } from '../framework/device';

/** What every launch asks for, in this order. */
const files: readonly [path: string, type: AssetType][] = [
  ['fonts/font', AssetType.Font],
  ['config/all', AssetType.Json],
  ['config/text', AssetType.Json],
  ...['basic', 'common', 'login', 'home'].flatMap((name): [string, AssetType][] => [
    [`ui/${name}`, AssetType.Json],
    [`ui/${name}/0`, AssetType.Texture],
  ]),
];

/**
 * Lets files come while the game's code does, so that the launch finds them there. Each promise ends when its file has
 * come or failed. Apps and mini-games have theirs on the device, and may replace them by newer ones first.
 */
export function prefetch(): Promise<unknown>[] {
  if (!DeviceInfo.isBrowser) return [];
  // Whoever needs a file that does not come asks again, and tells.
  return files.map(([path, type]) => ResourceLoader.inst.load(path, type).catch(() => {}));
}
