/*
 * Plugs this package's functions into the hooks through which other code calls them.
 */
import { outside as player } from '../../core/player/outside';
import { setOutside } from '../outside';
import { answers, showExpGain } from './outside';

export { load } from './package';

export function init(): void {
  setOutside(answers);
  player.showExpGain = showExpGain;
}
