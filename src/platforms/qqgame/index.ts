/*
 * Gathers the shared login, advert and share adapters for QQ; unlike the native set, it names no
 * recorder.
 */
import type { HostAdapters } from '../../engine/host';
import { QQAdsPlatform } from './qq_ads_platform';
import { QQGameSDK } from './qq_game_sdk';
import { QQSharePlatform } from './qq_share_platform';

export function adapters(): HostAdapters {
  return {
    platform: QQGameSDK.inst,
    adsPlatform: QQAdsPlatform.inst,
    sharePlatform: QQSharePlatform.inst,
  };
}
