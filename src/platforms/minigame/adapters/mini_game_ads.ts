import type { AdsAdapter, HostAnswer } from '../../../engine/host';
import { NOT_READY, type VideoUnit, videoErrors, withoutMusic } from './video_unit';

const NO_UNIT: HostAnswer = { success: false, reason: '广告位id错误' };
const errorTexts = { ...videoErrors, 0: '平台广告次数已达上限' };

/** A video that the host cannot show is loaded anew and tried once more. */
async function watch(unit: VideoUnit): Promise<boolean> {
  return (await unit.show()) ?? ((await unit.load()) && (await unit.show()) === true);
}

/** Rewarded videos as WeChat and QQ have them. */
export abstract class MiniGameAds implements AdsAdapter {
  protected unit: VideoUnit | null = null;

  abstract init(): Promise<void>;

  isAdsOpen(): boolean {
    return true;
  }

  async isAdsReady(): Promise<HostAnswer> {
    return this.unit?.readiness(errorTexts) ?? NO_UNIT;
  }

  async showRewardAds(): Promise<HostAnswer> {
    const { unit } = this;
    if (!unit) return NO_UNIT;
    const success = await withoutMusic(() => watch(unit));
    return { success, reason: success ? '' : NOT_READY };
  }
}
