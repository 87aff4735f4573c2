/*
 * Runs `initRpc` and puts the rift's screens into `outside`.
 */
import { outside } from './outside';
import { initRpc } from './pushes';
import * as screens from './rift_screens';

export { load } from './package';

export function init(): void {
  initRpc();
  outside.screens = screens;
}
