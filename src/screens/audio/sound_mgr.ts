import { clamp } from '../../framework/geometry';
import { singleton } from '../../framework/singleton';
import { AudioManager } from './audio_manager';
import { MAX_VOLUM_LEVEL } from './consts';

const THROTTLE_MS = 100;
/** Every blow is heard, however fast they come. */
const BLOW = /_atk|attack|hit/;
const FADE_MS = 1000;

/** The one way to sound and music, at the levels that the player has chosen. */
export class SoundMgr {
  @singleton static accessor inst: SoundMgr;

  private sound = MAX_VOLUM_LEVEL;
  private music = MAX_VOLUM_LEVEL;
  /** Remembered while the music is off, so that it starts when it is turned on. */
  private curBgMusic = '';

  get soundLevel(): number {
    return this.sound;
  }
  set soundLevel(level: number) {
    this.sound = clamp(level, 0, MAX_VOLUM_LEVEL);
    AudioManager.instance.setVolumeControl({ sound: this.soundVolume });
  }

  get musicLevel(): number {
    return this.music;
  }
  set musicLevel(level: number) {
    this.music = clamp(level, 0, MAX_VOLUM_LEVEL);
    this.muteMusic(false);
    this.startBgMusic();
  }

  /** 0 to 1. */
  get soundVolume(): number {
    return this.sound < 1 ? 0 : this.sound / MAX_VOLUM_LEVEL;
  }

  /** 0 to 1; already the lowest level is silence. A track has this volume and is lowered by the level once more. */
  get musicVolume(): number {
    return this.music <= 1 ? 0 : this.music / MAX_VOLUM_LEVEL;
  }

  playSound(name: string, volume = 1): void {
    const ownVolume = clamp(volume, 0, 1);
    if (!name.trim() || ownVolume === 0 || this.soundVolume === 0) return;
    const throttle = BLOW.test(name) ? 0 : THROTTLE_MS;
    void AudioManager.instance.playSound({ name, volume: ownVolume, throttle });
  }

  playSoundAsync(name: string, volume?: number): void {
    this.playSound(name, volume);
  }

  playBgMusic(name: string): void {
    if (!name.trim() || name === this.curBgMusic) return;
    this.curBgMusic = name;
    this.startBgMusic();
  }

  stopBgMusic(fade = true): void {
    this.curBgMusic = '';
    AudioManager.instance.stopMusic(fade ? FADE_MS : 0);
  }

  /** For as long as something else is to be heard, an advert for instance. */
  muteMusic(on: boolean): void {
    AudioManager.instance.setVolumeControl({ music: on ? 0 : this.music / MAX_VOLUM_LEVEL });
  }

  /** To be called when the game ends. Being put aside and taken up again is followed without a word. */
  onBackground(): void {
    AudioManager.instance.pauseAllSounds();
  }

  private startBgMusic(): void {
    if (!this.curBgMusic || this.musicVolume === 0) return;
    void AudioManager.instance.playMusic(this.curBgMusic, this.musicVolume);
  }
}
