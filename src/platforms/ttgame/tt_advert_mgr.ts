import { FunctionMgr } from '../../core/config/function_mgr';
import type { AdsAdapter, HostAnswer } from '../../engine/host';
import { singleton } from '../../framework/singleton';
import { adUnitId, VideoUnit, videoErrors, withoutMusic } from '../minigame/adapters/video_unit';

const NO_UNIT: HostAnswer = { success: false, reason: '广告组件初始化失败' };
const errorTexts = { ...videoErrors, 20002: '不支持banner广告API' };

/** Rewarded videos on Douyin, which has to be asked for each next one. */
export class TTAdvertMgr implements AdsAdapter {
  @singleton static accessor inst: TTAdvertMgr;

  private unit: VideoUnit | null = null;

  async init(): Promise<void> {
    if (this.unit || !adUnitId()) return;
    this.unit = new VideoUnit();
    void this.unit.load();
  }

  isAdsOpen(): boolean {
    return FunctionMgr.inst.isAdvertOpen();
  }

  async isAdsReady(): Promise<HostAnswer> {
    return this.unit?.readiness(errorTexts) ?? NO_UNIT;
  }

  async showRewardAds(): Promise<HostAnswer> {
    const { unit } = this;
    if (!unit) return NO_UNIT;
    const success = (await withoutMusic(() => unit.show())) === true;
    void unit.load();
    return { success, reason: success ? '' : '看完视频广告才有奖励哦' };
  }
}
