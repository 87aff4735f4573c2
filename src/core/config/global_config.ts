import type { Support } from '../../engine/host';
import { build } from '../../framework/build';
import { DeviceInfo } from '../../framework/device';
import { decodeQuery } from '../../framework/http';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { NativeMessage } from '../native/native_message';
import { NativeMsgCenter } from '../native/native_msg_center';
import { type ChannelTraits, traitsOf } from './channels';

/** What the native app tells about itself. */
export interface NativeGameConfig {
  channel?: string;
  subChannel?: string;
  areaChannel?: string;
  tdChannel?: string;
  resPrefix?: string;
  versionCode?: number;
  splitResVer?: number;
  nativeAdsType?: string;
  topMargin?: number | string;
  bottomMargin?: number | string;
  /** Functions of the app by name; those with 1 are there. */
  supportFunc?: Record<string, unknown>;
}

declare global {
  /** The channel that the page itself names. */
  var __channel: string | undefined;
}

function miniGameChannel(): string | null {
  if (DeviceInfo.isWeChat) return 'vaskor_wxgame';
  if (DeviceInfo.isQQ) return 'vaskor_qqgame';
  return DeviceInfo.isDouyin ? 'vaskor_ttgame' : null;
}

function marginsOf(config: NativeGameConfig): Support {
  const whole = (margin: unknown) => Number.parseInt(String(margin), 10) || 0;
  return {
    topMargin: whole(config.topMargin) * 1.5,
    bottomMargin: whole(config.bottomMargin),
    nativeSound: false,
    record: false,
  };
}

/** Settings of the running client: what its channel and its host decide. Filled once, at the start of the launch. */
export class GlobalConfig {
  @singleton static accessor inst: GlobalConfig;

  /** Frames a second by which frame counts of effects and battles are turned into seconds. */
  readonly fps = 60;
  realFps = 60;
  frame = 0;
  /** Shows the codes of failed requests as tips. */
  debug = false;

  locale = 'cn';
  channel = build.channel;
  subChannel = '';
  areaChannel = '';
  /** The channel as the analytics know it. */
  tdChannel = build.channel;
  resPrefix = 'debug';
  apkVersionCode = -1;
  splitResVersion = -1;
  nativeAdsType = 'gromore';

  readonly isSDKLogin = false;
  private versionText = '1.1.1';
  private functions: Record<string, unknown> = {};

  async initGlobalConfig(): Promise<void> {
    const config = DeviceInfo.isNative ? await askApp() : {};
    globalThis.support = marginsOf(config);
    this.fill(config);
    this.channel = miniGameChannel() ?? this.channel;
    this.tdChannel = miniGameChannel() ?? this.tdChannel;
    if (!DeviceInfo.isNative && globalThis.__channel) this.takePageChannel(globalThis.__channel);
    this.subChannel ||= this.traits.subChannel ?? 'unknown';
    Logger.log('channel:', this.channel);
  }

  private fill(config: NativeGameConfig): void {
    this.channel = config.channel || build.channel;
    this.tdChannel = config.tdChannel || build.channel;
    this.subChannel = config.subChannel ?? '';
    this.areaChannel = config.areaChannel ?? '';
    this.resPrefix = config.resPrefix ?? 'debug';
    this.apkVersionCode = config.versionCode ?? -1;
    this.splitResVersion = config.splitResVer ?? -1;
    this.nativeAdsType = config.nativeAdsType ?? 'gromore';
    this.functions = config.supportFunc ?? {};
  }

  private takePageChannel(channel: string): void {
    const { ext } = decodeQuery(globalThis.location?.search ?? '');
    this.channel = channel;
    this.subChannel = channel.includes('gm') ? 'gm' : 'h5';
    if (ext) this.subChannel += `_${ext}`;
  }

  private get traits(): ChannelTraits {
    return traitsOf(this.channel);
  }

  get isSDKLogout(): boolean {
    return this.traits.isSDKLogout ?? false;
  }

  get isMixLogin(): boolean {
    return this.traits.isMixLogin ?? false;
  }

  get isSDKPay(): boolean {
    return this.traits.isSDKPay ?? false;
  }

  get isMultiLan(): boolean {
    return this.traits.isMultiLan ?? false;
  }

  get isTestChannel(): boolean {
    return this.traits.isTestChannel ?? false;
  }

  get isGooglePlayPkg(): boolean {
    return this.subChannel === 'googleplay';
  }

  /** Whether the Android app downloads a part of its files after the installation. */
  get isPkgSplitRes(): boolean {
    return DeviceInfo.isNative && DeviceInfo.isAndroid && this.isFuncSupported('splitRes');
  }

  /** Whether the native app has this function. */
  isFuncSupported(name: string): boolean {
    return Number(this.functions[name]) === 1;
  }

  /** Major, minor and patch number, joined by dots. */
  get version(): string {
    return this.versionText;
  }

  set version(version: string) {
    this.versionText = version;
    Logger.log('GlobalConfig version =', version);
  }
}

async function askApp(): Promise<NativeGameConfig> {
  const { GET_GAME_CONFIG } = NativeMessage;
  return (await NativeMsgCenter.inst.sendAndWaitNativeMessage<NativeGameConfig>(GET_GAME_CONFIG)) ?? {};
}
