/*
 * Gathers the shared instances that serve the native app, namely login with payment, adverts,
 * sharing and the screen recorder, as one set of host adapters.
 */
import type { HostAdapters } from '../../engine/host';
import { PkgAdsPlatform } from './pkg_ads_platform';
import { PkgRecorder } from './pkg_recorder';
import { PkgSDKPlatform } from './pkg_sdk_platform';
import { PkgSharePlatform } from './pkg_share_platform';

export function adapters(): HostAdapters {
  return {
    platform: PkgSDKPlatform.inst,
    adsPlatform: PkgAdsPlatform.inst,
    sharePlatform: PkgSharePlatform.inst,
    recorderPlatform: PkgRecorder.inst,
  };
}
