/*
 * Puts the reward screens into the shared `outside` record, whose `screens` is null until `init`
 * has run.
 */
import { outside } from './outside';
import * as screens from './reward_screens';

export { load } from './package';

export function init(): void {
  outside.screens = screens;
}
