import { FunctionMgr } from '../../core/config/function_mgr';
import { sdkStatisticBehavior } from '../../core/native/analytics';
import { type ArgOf, closeNetwork, rpcCall } from '../../core/network/rpc';
import { Player } from '../../core/player/player';
import type { HostAnswer } from '../../engine/host';
import { Deferred } from '../../framework/async';
import { logError } from '../../framework/callbacks';
import { singleton } from '../../framework/singleton';
import { TipToaster } from '../../framework/tips';
import { BuffMgr } from '../../hero/buff/buff_mgr';
import { Leader } from '../../hero/role/leader';
import type { AdvertInfo as AdvertRecord, WatchAdsReply } from '../../messages/advert_pb';
import { MessageID } from '../../messages/message_id_pb';
import { AdvertInfo } from './advert_info';
import { outside } from './outside';

/** `rdata.Data` holds the encoded reply of the feature whose request was sent. */
export type AdsPlayResult = { succ: true; rdata: WatchAdsReply } | { succ: false; rdata?: undefined };

type PlayRequest = ArgOf<MessageID.C2S_WATCH_ADS_END>;

function fail(tip = ''): AdsPlayResult {
  TipToaster.inst.tip(tip);
  return { succ: false };
}

/** Why this player gets his rewards without a video, if he does. */
function skipNotice(): string | null {
  if (BuffMgr.inst.isSVip()) return '荣耀之证特权，已为您跳过广告。';
  return FunctionMgr.inst.isSkipAdvert() ? '限时开服福利，已为您跳过广告。' : null;
}

async function claim(request: PlayRequest): Promise<AdsPlayResult> {
  const { errcode, reply } = await rpcCall(MessageID.C2S_WATCH_ADS_END, request);
  return reply ? { succ: true, rdata: reply } : fail(`领取失败${errcode}`);
}

/** Rewards for watching a video: keeps the plays left at each advert point, and runs one play at a time. */
export class AdvertMgr {
  @singleton static accessor inst: AdvertMgr;

  /** A point stays the same object across logins, so that screens stay bound to it. */
  private readonly points = new Map<number, AdvertInfo>();
  private playing = false;
  /** Stands from the closing of the connection until the player is logged in again. */
  private onScreen: Deferred | null = null;

  init(records: readonly AdvertRecord[]): void {
    for (const record of records) {
      const point = this.points.get(record.Type) ?? new AdvertInfo(record.Type);
      this.points.set(record.Type, point);
      point.update(record);
    }
  }

  updateAdvertInfo(record: AdvertRecord): void {
    this.points.get(record.Type)?.update(record);
  }

  getAdvertInfo(type: number): AdvertInfo | undefined {
    return this.points.get(type);
  }

  getRestCnt(type: number): number {
    return this.points.get(type)?.restCnt ?? 0;
  }

  onRelogin(): void {
    this.playing = false;
  }

  /** Whether a video is on the screen; the connection is closed meanwhile. */
  get isAdvertisePlaying(): boolean {
    return this.onScreen !== null;
  }

  async assureAdsFinish(): Promise<void> {
    while (this.onScreen) await this.onScreen.promise;
  }

  async isAdsReady(placement = ''): Promise<boolean> {
    if (FunctionMgr.inst.isSkipAdvert() || Player.inst.isAdVip) return true;
    return adsPlatform.isAdsOpen() && (await adsPlatform.isAdsReady(placement)).success;
  }

  /**
   * Plays a video and has the server run `data`, the feature's own encoded request, as its reward. Every failure has
   * shown its tip. Plays left and cool-down are the caller's to check.
   */
  async adsPlay(type: number, data?: Uint8Array | null, placement = ''): Promise<AdsPlayResult> {
    if (!FunctionMgr.inst.isAdvertOpen()) return fail('广告功能未开启');
    if (this.playing) return { succ: false };
    this.playing = true;
    try {
      return await this.play({ Type: type, Data: data ?? undefined }, this.points.get(type), placement);
    } finally {
      this.playing = false;
    }
  }

  private async play(
    request: PlayRequest,
    point: AdvertInfo | undefined,
    placement: string,
  ): Promise<AdsPlayResult> {
    const notice = skipNotice();
    if (notice) {
      TipToaster.inst.tip(notice);
      return claim(request);
    }
    if (!adsPlatform.isAdsOpen()) return fail('未开启广告功能，请下载最新版本');
    const ready = await adsPlatform.isAdsReady(placement);
    if (!ready.success) return fail(ready.reason);
    const { errcode } = await rpcCall(MessageID.C2S_WATCH_ADS_BEGIN, request);
    if (errcode !== 0) return fail(`播放失败，code = ${errcode}`);

    const report = { Ad_Name: point?.name ?? '', level_id: Leader.inst.stage.curStageId };
    const answer = await this.showOffline(placement, report);
    if (!answer?.success) return fail(answer?.reason);
    TipToaster.inst.tip(answer.reason);
    sdkStatisticBehavior('Ad_complete', report);
    return claim(request);
  }

  /** Hosts may cut the connection under a video, so it is closed before, and opened again in every ending. */
  private async showOffline(placement: string, report: object): Promise<HostAnswer | null> {
    await this.assureAdsFinish();
    const onScreen = new Deferred();
    this.onScreen = onScreen;
    try {
      await closeNetwork();
      sdkStatisticBehavior('AdShow_custom', report);
      return await adsPlatform.showRewardAds(placement);
    } catch (error) {
      logError(error);
      return null;
    } finally {
      await outside.loginMgr?.simpleRelogin().catch(logError);
      this.onScreen = null;
      onScreen.resolve();
    }
  }
}
