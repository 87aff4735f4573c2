/*
 * Bundles the login, rewarded-video and screen-recording singletons of the Douyin host into one
 * HostAdapters object.
 */
import type { HostAdapters } from '../../engine/host';
import { TTAdvertMgr } from './tt_advert_mgr';
import { TTGameRecorder } from './tt_game_recorder';
import { TTGameSDK } from './tt_game_sdk';

export function adapters(): HostAdapters {
  return {
    platform: TTGameSDK.inst,
    adsPlatform: TTAdvertMgr.inst,
    recorderPlatform: TTGameRecorder.inst,
  };
}
