import { build } from './build';

type Facts = Partial<typeof DeviceInfo>;

let miniGameType = '';
let description: string | null = null;
let overrides: Facts = {};

interface MiniGameGlobal {
  getSystemInfoSync?(): { system?: string; platform?: string };
}

/** Mini-game hosts have no navigator but tell their system ("iOS 17.1", "Android 14"). */
function describeDevice(): string {
  if (typeof navigator !== 'undefined' && navigator.userAgent) return navigator.userAgent;
  const { wx, qq, tt } = globalThis as unknown as Record<'wx' | 'qq' | 'tt', MiniGameGlobal | undefined>;
  const info = (tt ?? qq ?? wx)?.getSystemInfoSync?.();
  return `${info?.system ?? ''} ${info?.platform ?? ''}`.trim();
}

/** A tablet of iOS calls itself a desktop computer, but none of those has a touch screen. */
function isTabletInDisguise(): boolean {
  return DeviceInfo.userAgent.includes('Macintosh') && globalThis.navigator?.maxTouchPoints > 1;
}

/** Where the client runs. */
export class DeviceInfo {
  /** In the app shell on Android or iOS. */
  static get isNative(): boolean {
    return overrides.isNative ?? build.host === 'native';
  }

  static get isMiniGame(): boolean {
    return overrides.isMiniGame ?? build.host === 'minigame';
  }

  static get isBrowser(): boolean {
    return overrides.isBrowser ?? !(DeviceInfo.isNative || DeviceInfo.isMiniGame);
  }

  static get isWeChat(): boolean {
    return overrides.isWeChat ?? miniGameType === 'wxgame';
  }

  static get isQQ(): boolean {
    return overrides.isQQ ?? miniGameType === 'qqgame';
  }

  static get isDouyin(): boolean {
    return overrides.isDouyin ?? miniGameType === 'ttgame';
  }

  static get isMobileBrowser(): boolean {
    return overrides.isMobileBrowser ?? (DeviceInfo.isBrowser && (DeviceInfo.isAndroid || DeviceInfo.isIOS));
  }

  /** The device, whatever the client runs in. */
  static get isAndroid(): boolean {
    return overrides.isAndroid ?? /android/i.test(DeviceInfo.userAgent);
  }

  /** The device, whatever the client runs in. */
  static get isIOS(): boolean {
    return (
      overrides.isIOS ?? (/iphone|ipad|ipod|\bios\b/i.test(DeviceInfo.userAgent) || isTabletInDisguise())
    );
  }

  /** Whether the page itself was loaded over https. */
  static get isHttps(): boolean {
    return overrides.isHttps ?? (typeof location !== 'undefined' && location.protocol === 'https:');
  }

  static get userAgent(): string {
    description ??= describeDevice();
    return overrides.userAgent ?? description;
  }

  /** Names the mini-game host: "wxgame", "qqgame" or "ttgame". */
  static markMiniGameType(type: string): void {
    miniGameType = type;
  }

  /** For tests: these answers hold until the next call. */
  static override(values: Facts): void {
    overrides = values;
  }
}
