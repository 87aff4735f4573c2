import { assetLibrary } from '../engine/library';
import { AssetType, ResourceLoader } from '../engine/loader';
import { DeviceInfo } from '../framework/device';

type File = readonly [path: string, type: AssetType];

/** What every launch asks for, in this order. */
const files: readonly File[] = [
  ['fonts/font', AssetType.Font],
  ['config/all', AssetType.Json],
  ['config/text', AssetType.Json],
  ['icon/beam', AssetType.Texture],
  ['icon/rays', AssetType.Texture],
];
const screenPackages = ['loading', 'basic', 'common', 'login', 'home', 'reward', 'gem', 'equip'];

/** A package's description and its numbered sheets. */
function filesOf(name: string): File[] {
  const found: File[] = [[`ui/${name}`, AssetType.Json]];
  for (let sheet = 0; assetLibrary.find(`ui/${name}/${sheet}`).length > 0; sheet++) {
    found.push([`ui/${name}/${sheet}`, AssetType.Texture]);
  }
  return found;
}

/**
 * Lets files come while the game's code does, so that the launch finds them there. Each promise ends when its file has
 * come or failed. Apps and mini-games have theirs on the device, and may replace them by newer ones first.
 */
export function prefetch(): Promise<unknown>[] {
  if (!DeviceInfo.isBrowser) return [];
  // Whoever needs a file that does not come asks again, and tells.
  return [...files, ...screenPackages.flatMap(filesOf)].map(([path, type]) =>
    ResourceLoader.inst.load(path, type).catch(() => {}),
  );
}
