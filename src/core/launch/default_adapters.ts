// What the game gets where a host has no service of a kind.
import type {
  AdsAdapter,
  HostAnswer,
  PlatformAdapter,
  RecorderAdapter,
  SdkUserInfo,
  ShareAdapter,
  ShareRecord,
} from '../../engine/host';

/**
 * Lets the launch run with no host behind it: init and login end at once, and no user is ever
 * known.
 */
export class DefaultPlatform implements PlatformAdapter {
  userInfo: SdkUserInfo | null = null;
  async init(): Promise<void> {}
  initPermission(): void {}
  async login(): Promise<void> {}
  async getUserInfo(): Promise<SdkUserInfo | null> {
    return null;
  }
  clearUserInfo(): void {}
  reportRoleInfo(): void {}
  async logout(): Promise<boolean> {
    return true;
  }
  async pay(
    _productId: string,
    _price: number,
    _count: number,
    _orderId: string,
    _fields: object,
  ): Promise<HostAnswer | null> {
    // Null, not an answer with success false, so a caller has to check for it before reading
    // fields.
    return null;
  }
}

/**
 * Both requests answer with a failure and a text to show instead of throwing, so callers need no
 * special case for a missing ad service.
 */
class DefaultAdsPlatform implements AdsAdapter {
  async init(): Promise<void> {}
  isAdsOpen(): boolean {
    return false;
  }
  async isAdsReady(): Promise<HostAnswer> {
    return { success: false, reason: '广告还没有准备好' };
  }
  async showRewardAds(): Promise<HostAnswer> {
    return { success: false, reason: '播放广告失败' };
  }
}

export class DefaultSharePlatform implements ShareAdapter {
  async init(): Promise<void> {}
  async enableShareMenu(): Promise<void> {}
  async share(_record: ShareRecord): Promise<unknown> {
    return null;
  }
}

/**
 * Every call resolves to false, so nothing here counts as started, stopped or shared.
 */
class DefaultRecorderPlatform implements RecorderAdapter {
  readonly isRealTimeRecord = false;
  readonly hasRecordToShare = false;
  async startRecord(): Promise<boolean> {
    return false;
  }
  async stopRecord(): Promise<boolean> {
    return false;
  }
  async shareRecord(): Promise<boolean> {
    return false;
  }
}

/** Fills the slots that are empty. */
export function installDefaultAdapters(): void {
  // Only null or undefined is replaced, so an adapter that a host has set earlier stays. The
  // launch steps call these globals without a check, so the slots must be filled before they run.
  globalThis.platform ??= new DefaultPlatform();
  globalThis.adsPlatform ??= new DefaultAdsPlatform();
  globalThis.sharePlatform ??= new DefaultSharePlatform();
  globalThis.recorderPlatform ??= new DefaultRecorderPlatform();
}
