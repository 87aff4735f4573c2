/*
 * Gathers this host's adapters into one object; the instances are looked up when `adapters` is
 * called, not on import.
 */
import type { HostAdapters } from '../../engine/host';
import { WXAdsPlatform } from './wx_ads_platform';
import { WXGameSDK } from './wx_game_sdk';
import { WXRecorder } from './wx_recorder';
import { WXSharePlatform } from './wx_share_platform';

export function adapters(): HostAdapters {
  return {
    platform: WXGameSDK.inst,
    adsPlatform: WXAdsPlatform.inst,
    sharePlatform: WXSharePlatform.inst,
    recorderPlatform: WXRecorder.inst,
  };
}
