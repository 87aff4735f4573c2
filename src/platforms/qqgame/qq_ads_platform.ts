import { singleton } from '../../framework/singleton';
import { MiniGameAds } from '../minigame/adapters/mini_game_ads';
import { VideoUnit } from '../minigame/adapters/video_unit';

export class QQAdsPlatform extends MiniGameAds {
  @singleton static accessor inst: QQAdsPlatform;

  async init(): Promise<void> {
    this.unit ??= new VideoUnit();
    void this.unit.load();
  }
}
