import type { OnceLoader } from '../../framework/async';
import { packages } from '../../kit/packages/packages';
import { areaLoader } from '../res/screens';

const loader: OnceLoader = areaLoader([['login']]);

/** Brings the login screens, which are gone after the launch. */
export function load(): Promise<boolean> {
  return loader.run();
}

export function unload(): void {
  packages.remove('ui/login');
  loader.reset();
}
