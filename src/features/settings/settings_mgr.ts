import { LocalStorageKey } from '../../core/define';
import { Player } from '../../core/player/player';
import { asRecord } from '../../framework/codec';
import { singleton } from '../../framework/singleton';
import { LocalStore } from '../../framework/store';
import { MAX_VOLUM_LEVEL } from '../../screens/audio/consts';
import { SoundMgr } from '../../screens/audio/sound_mgr';

// Each setting with its name in the stored text.
const levels = [
  ['soundLevel', 'slv'],
  ['musicLevel', 'mlv'],
] as const;
const switches = [
  ['vibrate', 'vib'],
  ['autoFight', 'af'],
  ['refuseApplyFriend', 'rafd'],
  ['hideDmgPopup', 'hdp'],
  ['hideNonDmgPopup', 'hndp'],
  ['hideFlyEff', 'HFE'],
  ['hideHitEff', 'HHE'],
  ['hideIndicator', 'HI'],
  ['bigMeasureNum', 'BMN'],
] as const;

/**
 * The settings of the player who is logged in. Changes act at once; `save` makes them last. Those of all players of the
 * device stand in one stored text.
 */
export class SettingsMgr {
  @singleton static accessor inst: SettingsMgr;

  vibrate = true;
  autoFight = false;
  refuseApplyFriend = false;
  hideDmgPopup = false;
  /** Floating numbers of healing and of the skill resource. */
  hideNonDmgPopup = false;
  hideFlyEff = false;
  hideHitEff = false;
  /** The ranges of skills. */
  hideIndicator = false;
  /** Large numbers in short. */
  bigMeasureNum = false;

  /** 0 to 100. */
  get soundLevel(): number {
    return SoundMgr.inst.soundLevel;
  }
  set soundLevel(level: number) {
    SoundMgr.inst.soundLevel = level;
  }

  get musicLevel(): number {
    return SoundMgr.inst.musicLevel;
  }
  set musicLevel(level: number) {
    if (level !== this.musicLevel) SoundMgr.inst.musicLevel = level;
  }

  /** What is missing, or has been spoilt, begins anew. */
  load(): void {
    const own = asRecord(readAll()[String(Player.inst.uid)]);
    const initial = new SettingsMgr();
    for (const [name, key] of levels) this[name] = typeof own[key] === 'number' ? own[key] : MAX_VOLUM_LEVEL;
    for (const [name, key] of switches) this[name] = typeof own[key] === 'boolean' ? own[key] : initial[name];
  }

  save(): void {
    const own = Object.fromEntries([...levels, ...switches].map(([name, key]) => [key, this[name]]));
    const all = { ...readAll(), [String(Player.inst.uid)]: own };
    LocalStore.set(LocalStorageKey.LSK_SETTING_INFO, JSON.stringify(all));
  }
}

function readAll(): Record<string, unknown> {
  return asRecord(LocalStore.getJson(LocalStorageKey.LSK_SETTING_INFO));
}
