import { LocalStorageKey } from '../../core/define';
import { Player } from '../../core/player/player';
import { isRecord } from '../../framework/codec';
import { singleton } from '../../framework/singleton';
import { LocalStore } from '../../framework/store';
import { MAX_VOLUM_LEVEL } from '../../screens/audio/consts';
import { SoundMgr } from '../../screens/audio/sound_mgr';

/** What a player begins with. */
const initial = {
  /** 0 to 100. */
  soundLevel: MAX_VOLUM_LEVEL,
  musicLevel: MAX_VOLUM_LEVEL,
  vibrate: true,
  autoFight: false,
  refuseApplyFriend: false,
  hideDmgPopup: false,
  /** Floating numbers of healing and of the skill resource. */
  hideNonDmgPopup: false,
  hideFlyEff: false,
  hideHitEff: false,
  /** The ranges of skills. */
  hideIndicator: false,
  /** Large numbers in short. */
  bigMeasureNum: false,
};
export type Settings = typeof initial;

/** Names in the stored text. */
const SettingKey: Readonly<Record<keyof Settings, string>> = {
  soundLevel: 'slv',
  musicLevel: 'mlv',
  vibrate: 'vib',
  autoFight: 'af',
  refuseApplyFriend: 'rafd',
  hideDmgPopup: 'hdp',
  hideNonDmgPopup: 'hndp',
  hideFlyEff: 'HFE',
  hideHitEff: 'HHE',
  hideIndicator: 'HI',
  bigMeasureNum: 'BMN',
};
const names = Object.keys(initial) as (keyof Settings)[];

type Stored = Record<string, unknown>;

function asRecord(value: unknown): Stored {
  return isRecord(value) ? value : {};
}

/** The class gets an accessor for each setting. */
const Accessors = class {} as unknown as new () => Settings;

/**
 * The settings of the player who is logged in. Changes act at once; `save` makes them last. Those of all players of the
 * device stand in one stored text.
 */
export class SettingsMgr extends Accessors {
  @singleton static accessor inst: SettingsMgr;

  static {
    for (const name of names) {
      Object.defineProperty(SettingsMgr.prototype, name, {
        get(this: SettingsMgr) {
          return this.values[name];
        },
        set(this: SettingsMgr, value: never) {
          this.change(name, value);
        },
      });
    }
  }

  private readonly values: Settings = { ...initial };

  private change<K extends keyof Settings>(name: K, value: Settings[K]): void {
    if (value === this.values[name]) return;
    this.values[name] = value;
    if (name === 'soundLevel') SoundMgr.inst.soundLevel = this.values.soundLevel;
    if (name === 'musicLevel') SoundMgr.inst.musicLevel = this.values.musicLevel;
  }

  /** What is missing, or has been spoilt, begins anew. */
  load(): void {
    const own = asRecord(readAll()[String(Player.inst.uid)]);
    for (const name of names) {
      const value = own[SettingKey[name]];
      this.change(name, typeof value === typeof initial[name] ? (value as never) : initial[name]);
    }
  }

  save(): void {
    const own = Object.fromEntries(names.map(name => [SettingKey[name], this.values[name]]));
    const all = { ...readAll(), [String(Player.inst.uid)]: own };
    LocalStore.set(LocalStorageKey.LSK_SETTING_INFO, JSON.stringify(all));
  }
}

function readAll(): Stored {
  return asRecord(LocalStore.getJson(LocalStorageKey.LSK_SETTING_INFO));
}
