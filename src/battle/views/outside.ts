// What the screens answer when the simulation asks for pictures, sound and settings.
import { HomeView } from '../../features/home/home_view';
import { SettingsMgr } from '../../features/settings/settings_mgr';
import { Color } from '../../framework/geometry';
import { ScreenManager } from '../../framework/screens';
import { Leader } from '../../hero/role/leader';
import { calcPopupNum } from '../../hero/role/numbers';
import { showResult } from '../../modes/reward/show_result';
import { SoundMgr } from '../../screens/audio/sound_mgr';
import type { Outside } from '../outside';
import { waveChange } from './map/wave_change';
import { bringPictures } from './pictures';

const EXP_COLOR = new Color(255, 0, 255);

/**
 * Answers nothing while there is no such view, so callers use `?.` and their calls then do
 * nothing.
 */
const home = () => ScreenManager.inst.getView<HomeView>(HomeView.URL);

/**
 * `hide` and `bigNumbers` are getters, so each access reads the settings anew and a change counts
 * during a battle. An object taken from `hide` keeps the values of that moment.
 */
export const answers: Outside = {
  get hide() {
    const settings = SettingsMgr.inst;
    return {
      flyEff: settings.hideFlyEff,
      hitEff: settings.hideHitEff,
      indicator: settings.hideIndicator,
      dmgPopup: settings.hideDmgPopup,
      nonDmgPopup: settings.hideNonDmgPopup,
    };
  },
  get bigNumbers() {
    return SettingsMgr.inst.bigMeasureNum;
  },
  sound(name) {
    // Sounds of the simulation are dropped while the map is not seen, or when there is no battle
    // view.
    if (home()?.battleCom?.mapCom.isSeen) SoundMgr.inst.playSound(name);
  },
  prepare: bringPictures,
  combatStarted: () => home()?.onCombatStart(),
  combatEnded: () => home()?.onCombatEnd(),
  // With null for the map the change still takes its time and rerolls the map, but shows nothing.
  waveChange: combat => waveChange(combat, home()?.battleCom?.mapCom ?? null),
  showResult,
};

/** Only in a battle: else the numbers would wait for the next one. */
export function showExpGain(gain: number): void {
  // `liveEntity` serves as the sign that the hero is in a battle.
  const hero = Leader.inst.playerChar;
  if (hero.liveEntity) hero.popupMgr.add(`+${calcPopupNum(gain, answers.bigNumbers)}`, EXP_COLOR);
}
