import { AssetType, ResourceLoader } from '../engine/loader';
import { DeviceInfo } from '../framework/device';

/** What every launch asks for, in this order. */
const files: readonly [path: string, type: AssetType][] = [
  ['fonts/font', AssetType.Font],
  ['config/all', AssetType.Json],
  ['config/text', AssetType.Json],
  ...['basic', 'common', 'login', 'home'].flatMap((name): [string, AssetType][] => [
    [`ui/${name}`, AssetType.Json],
    [`ui/${name}`, AssetType.Texture],
  ]),
];

/**
 * Lets files come while the game's code does, so that the launch finds them there. Apps and mini-games have theirs on
 * the device, and may replace them by newer ones first.
 */
export function prefetch(): void {
  if (!DeviceInfo.isBrowser) return;
  // Whoever needs a file that does not come asks again, and tells.
  for (const [path, type] of files) ResourceLoader.inst.load(path, type).catch(() => {});
}
