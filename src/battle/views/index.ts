import { outside as player } from '../../core/player/outside';
import { homePageKinds, Tab } from '../../features/home/home_pages';
import { setOutside } from '../outside';
import { BattleCom } from './hud/battle_com';
import { answers, showExpGain } from './outside';
import { load } from './package';

export { load };

export function init(): void {
  setOutside(answers);
  player.showExpGain = showExpGain;
  homePageKinds[Tab.Battle] = { load, create: BattleCom.create };
}
