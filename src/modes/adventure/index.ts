/*
 * Connects the adventure's server pushes and lends its screens to `outside`.
 */
import * as screens from './adventure_screens';
import { outside } from './outside';
import { initRpc } from './pushes';

export { load } from './package';

export function init(): void {
  initRpc();
  outside.screens = screens;
}
