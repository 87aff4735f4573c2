// Brings screen packages in and makes their screens known.
import { OnceLoader } from '../../framework/async';
import { Logger } from '../../framework/logger';
import { type Screen, type ScreenClass, ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import type { KitObject } from '../../kit/objects/object';
import { factory } from '../../kit/packages/factory';
import { type Pack, packages } from '../../kit/packages/packages';
import { MaskUtils } from '../../screens/common/mask_utils';
import { restartGame } from '../misc/game_control';

/** Covers the screen while something loads. */
export async function masked<T>(load: () => Promise<T>): Promise<T> {
  await MaskUtils.showFakeLoadingMask(true);
  try {
    return await load();
  } finally {
    await MaskUtils.showFakeLoadingMask(false);
  }
}

/** Loads a screen package, as "ui/home". Answers null, and has logged why, when it does not arrive. */
export async function loadPackage(path: string): Promise<Pack | null> {
  try {
    const pack = await packages.load(path);
    packages.add(pack);
    return pack;
  } catch (error) {
    Logger.error(`${path} cannot be loaded`, error);
    return null;
  }
}

/** Builds a component over as many frames as it needs. */
export async function createObjectAsyncFromURL<T extends KitObject>(
  url: string,
  cls: new () => T,
): Promise<T> {
  const object = await factory.createAsync(url, cls);
  if (!object) throw new Error(`there is no component ${url}`);
  return object;
}

/** From now on the address opens this screen, which is always built from the class's own component. */
export function registerView<T extends KitObject & Screen>(
  viewClass: ScreenClass<T> & (new () => T),
  url = viewClass.URL,
): void {
  ScreenManager.inst.register(url, () => createObjectAsyncFromURL(viewClass.URL, viewClass));
}

/**
 * The `load` of an area: loads first what it builds on, then its packages, each followed by its binder, then does the
 * rest. It succeeds once; after a failure the next call tries again.
 */
export function areaLoader(
  areaPackages: (readonly [name: string, bindUI?: () => void])[],
  then?: () => void | Promise<void>,
  first: (() => Promise<boolean>)[] = [],
): OnceLoader {
  return new OnceLoader(async () => {
    for (const load of first) {
      if (!(await load())) throw new Error('an area that this one builds on cannot be loaded');
    }
    // One mask for all: it would blink between the packages.
    await masked(async () => {
      for (const [name, bindUI] of areaPackages) {
        if (!(await loadPackage(`ui/${name}`)))
          throw new Error(`without "${name}" its screens cannot be built`);
        bindUI?.();
      }
    });
    await then?.();
  });
}

/** Opens a screen once its area has loaded. When that fails, the player reads so. */
export async function openLoaded<S extends Screen>(
  load: () => Promise<boolean>,
  screen: ScreenClass<S>,
  ...args: Parameters<S['open']>
): Promise<void> {
  if (await load()) await ScreenManager.inst.open(screen, ...args);
  else TipToaster.inst.tip('加载失败，请检查网络');
}

const TRIES = 2;

/**
 * For what the player cannot go on without: he is asked to try again until it has loaded. Files that fail again may have
 * gone with their release; then the client begins anew, a page as the newest one. Offline, a page would not come back.
 */
export async function insistOn(load: () => Promise<boolean>): Promise<void> {
  for (let tries = 1; !(await load()); tries++) {
    await TipToaster.inst.alert('加载资源失败，请检查网络后重试', '确定');
    if (tries >= TRIES && globalThis.navigator?.onLine !== false) await restartGame();
  }
}
