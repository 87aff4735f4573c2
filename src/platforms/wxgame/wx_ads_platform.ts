import { miniGameHost } from '../../engine/host';
import { singleton } from '../../framework/singleton';
import { MiniGameAds } from '../minigame/adapters/mini_game_ads';
import { VideoUnit } from '../minigame/adapters/video_unit';
import { compareVersion } from '../update/versions';

/** Versions of the host's base library. */
const FIRST_WITH_VIDEOS = '2.0.4';
const LAST_WITHOUT_ENDING = '2.1.0';

export class WXAdsPlatform extends MiniGameAds {
  @singleton static accessor inst: WXAdsPlatform;

  /** This host loads its videos by itself. */
  async init(): Promise<void> {
    const { SDKVersion } = miniGameHost().getSystemInfoSync();
    if (compareVersion(SDKVersion, FIRST_WITH_VIDEOS) < 0) return;
    this.unit ??= new VideoUnit(compareVersion(SDKVersion, LAST_WITHOUT_ENDING) > 0);
  }
}
