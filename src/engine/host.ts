// What the client asks of the place it runs in: a browser page, the native app or a mini-game host.
import type { Container } from 'pixi.js';

/** The one object on which the loading bundle and the logic meet; test every member before calling it. */
export interface GameLogic {
  // Put here by the logic.
  entry?(): void;
  start?(): void;
  update?(seconds: number): void;
  destroy?(): void;
  callJs?(text: string): void;
  onKeyDown?(code: number): boolean;
  onKeyUp?(code: number): void;
  logoutPositive?(): void;
  getLocaleText?(id: number): string;
  // Put here by the loading bundle.
  updateLoadingProgress?(fraction?: number | string, text?: string): void;
  updateLoadingHint?(text: string): void;
  destroyLoading?(): void;
  getLogoNode?(): Container | undefined;
  callNative?(text: string): boolean;
}

export interface SdkUserInfo {
  token?: string;
  login_channel?: string;
  channel_id?: string | null;
  channel_userid?: string | null;
  channel_name?: string;
  channel_avatar?: string;
  channel_username?: string;
  avatar?: string;
  td_channel_id?: string;
  age?: number;
  isWhiteList?: boolean;
}

/** `reason` is shown as a tip when it is not empty. */
export interface HostAnswer {
  success: boolean;
  reason: string;
}

export interface PlatformAdapter {
  /** The last host login; a login with a cached token writes it too. */
  userInfo: SdkUserInfo | null;
  init(): Promise<void>;
  initPermission(): void;
  login(options?: { sdkType?: string; noCache?: boolean }): Promise<void>;
  getUserInfo(): Promise<SdkUserInfo | null>;
  clearUserInfo(): void;
  reportRoleInfo(role: {
    userId: string;
    userName: string;
    level: number;
    serverId: number;
    serverName: string;
    type: 'create' | 'login';
  }): void;
  /** False when the host finishes the logout itself. */
  logout(): Promise<boolean>;
  pay(
    productId: string,
    price: number,
    count: number,
    orderId: string,
    extra: object,
  ): Promise<HostAnswer | null>;
}

export interface AdsAdapter {
  init(): Promise<void>;
  isAdsOpen(): boolean;
  isAdsReady(placement?: string): Promise<HostAnswer>;
  /** Succeeds only when the video was watched to its end. */
  showRewardAds(placement?: string): Promise<HostAnswer>;
}

export interface ShareRecord {
  message: string;
  imgUrl: string;
  query: string;
}

export interface ShareAdapter {
  init(): Promise<void>;
  enableShareMenu(title: string, image: string, query: string): Promise<void>;
  share(record: ShareRecord): Promise<unknown>;
}

export interface RecorderAdapter {
  readonly isRealTimeRecord: boolean;
  readonly hasRecordToShare: boolean;
  startRecord(): Promise<boolean>;
  stopRecord(): Promise<boolean>;
  shareRecord(): Promise<boolean>;
}

/** The services of one host; a slot that is left out keeps its default. */
export interface HostAdapters {
  platform?: PlatformAdapter;
  adsPlatform?: AdsAdapter;
  sharePlatform?: ShareAdapter;
  recorderPlatform?: RecorderAdapter;
}

/** Margins and abilities of the device. */
export interface Support {
  /** Design units that a notch takes at the top. */
  topMargin: number;
  bottomMargin: number;
  nativeSound: boolean;
  record: boolean;
}

declare global {
  var GameLogic: GameLogic | undefined;
  var orientation_type: 'portrait' | 'landscape';
  var support: Support;
  var platform: PlatformAdapter;
  var adsPlatform: AdsAdapter;
  var sharePlatform: ShareAdapter;
  var recorderPlatform: RecorderAdapter;
}

/** The hand-over object, made by whichever side comes first. */
export function gameLogic(): GameLogic {
  globalThis.GameLogic ??= {};
  return globalThis.GameLogic;
}

export type HostKind = 'native' | 'wxgame' | 'qqgame' | 'ttgame';

const adapters = new Map<HostKind, () => HostAdapters>();

export function registerHost(kind: HostKind, create: () => HostAdapters): void {
  adapters.set(kind, create);
}

/** Makes the adapters that are registered for this host; none for an unknown one. */
export function createAdapters(kind: HostKind): HostAdapters {
  return adapters.get(kind)?.() ?? {};
}

/** The native app around the page. */
export interface NativeShell {
  /** Hands a bridge text to the app; false when it did not take it. */
  send(text: string): boolean;
  /** Ends in "/". */
  readonly writablePath: string;
  /** Names the installed package; another one after each installation from a store. */
  readonly packageVersion: string;
  /** Folders in which the app looks for the client's files, first match first. */
  getSearchPaths(): string[];
  setSearchPaths(paths: string[]): void;
  /** Deletes a folder below the writable path with all it holds. */
  removeFolder(path: string): void;
}

/** Complete paths; every operation rejects on failure. */
export interface MiniGameFiles {
  access(path: string): Promise<void>;
  readFile(path: string, encoding?: 'utf8'): Promise<string | ArrayBuffer>;
  writeFile(path: string, data: string | ArrayBuffer, encoding?: string): Promise<void>;
  unlink(path: string): Promise<void>;
  /** Makes one folder, not those above it. */
  mkdir(path: string): Promise<void>;
  /** Deletes a folder with all it holds. */
  rmdir(path: string): Promise<void>;
  unzip(archive: string, folder: string): Promise<void>;
  saveFile(temp: string, path: string): Promise<void>;
}

export interface DownloadProgress {
  /** 0 to 100. */
  progress: number;
  totalBytesWritten: number;
  totalBytesExpectedToWrite: number;
}

export interface MiniGameSystemInfo {
  windowWidth: number;
  windowHeight: number;
  screenHeight: number;
  pixelRatio: number;
  safeArea?: { left?: number; top?: number };
  navbarPosition?: { marginTop?: number };
  platform: string;
  model: string;
  SDKVersion: string;
}

export interface RewardedVideo {
  load(): Promise<void>;
  show(): Promise<void>;
  onLoad(callback: () => void): void;
  onError(callback: (error: { errCode: number }) => void): void;
  onClose(callback: (result?: { isEnded?: boolean }) => void): void;
}

/** What a host passes on from the link that has opened the game. */
export interface LaunchOptions {
  query?: Record<string, string>;
}

export interface TextEditing {
  readonly value: string;
  /** 0: no limit. */
  readonly maxLength: number;
  onInput(value: string): void;
  onEnd(): void;
}

/** What the player allows a game to know of him. */
export interface HostUser {
  userInfo?: { nickName?: string; avatarUrl?: string };
}

export interface GameRecorder {
  on(event: 'stop', callback: () => void): void;
  start(options: object): Promise<unknown>;
  stop(): Promise<unknown>;
}

export interface RecorderShareButton {
  style: object;
  share: { timeRange: number[][] };
  onTap(callback: () => void): void;
  show(): void;
  hide(): void;
}

export interface RecorderManager {
  onStart(callback: () => void): void;
  onStop(callback: (result: { videoPath: string }) => void): void;
  start(options: { duration: number }): void;
  stop(): void;
}

/** The functions of a mini-game host, with promises in place of its pairs of callbacks. */
export interface MiniGameHost {
  /** Without "/" at the end. */
  readonly USER_DATA_PATH: string;
  onShow(callback: (options?: LaunchOptions) => void): void;
  onHide(callback: () => void): void;
  /** May throw. */
  getLaunchOptionsSync(): LaunchOptions;
  getSystemInfoSync(): MiniGameSystemInfo;
  login(): Promise<{ code?: string; anonymousCode?: string }>;
  /** QQ only. */
  getUserInfo(): Promise<HostUser>;
  getSetting(): Promise<{ authSetting: Record<string, boolean> }>;
  /** WeChat and QQ. */
  createUserInfoButton(options: object): {
    onTap(callback: (result: HostUser) => void): void;
    destroy(): void;
  };
  setClipboardData(text: string): Promise<void>;
  /** Shows the host's keyboard until the player puts it away. Gives the way to end sooner. */
  editText(editing: TextEditing): () => void;
  /** WeChat only. */
  loadSubpackage?(name: string, onProgress: (progress: DownloadProgress) => void): Promise<void>;
  exitMiniProgram(): Promise<void>;
  restartMiniProgram?(): void;
  getUpdateManager?(): {
    onCheckForUpdate(callback: (result: { hasUpdate: boolean }) => void): void;
    onUpdateReady(callback: () => void): void;
    onUpdateFailed(callback: () => void): void;
    applyUpdate(): void;
  };
  /** Answers whether the player confirmed. */
  showModal(title: string, content: string, showCancel: boolean): Promise<boolean>;
  getFileSystemManager(): MiniGameFiles;
  downloadFile(
    url: string,
    filePath?: string,
    onProgress?: (progress: DownloadProgress) => void,
  ): Promise<{ statusCode: number; tempFilePath?: string }>;
  request(url: string): Promise<{ status: number; data: string }>;
  createRewardedVideoAd(unit: { adUnitId: string }): RewardedVideo;
  showShareMenu(options: object): void;
  /** Ends whatever the outcome. */
  shareAppMessage(record: object): Promise<void>;
  onShareAppMessage(provide: () => object): void;
  /** WeChat only. */
  onShareTimeline?(provide: () => object): void;
  /** WeChat only. */
  getGameRecorder?(): GameRecorder;
  /** WeChat only. */
  createGameRecorderShareButton?(options: object): RecorderShareButton;
  /** Douyin only. */
  getGameRecorderManager?(): RecorderManager;
}

/** What every host's sockets have in common with those of a page. */
export type Socket = Pick<
  WebSocket,
  'readyState' | 'onopen' | 'onmessage' | 'onerror' | 'onclose' | 'send' | 'close'
>;

function createSocket(url: string): Socket {
  const socket = new WebSocket(url);
  socket.binaryType = 'arraybuffer';
  return socket;
}

async function readFile(address: string): Promise<ArrayBuffer> {
  const response = await fetch(address);
  if (!response.ok) throw new Error(`${address}: ${response.status}`);
  return response.arrayBuffer();
}

export interface Host {
  /** Binary messages arrive as ArrayBuffer. `caFile` names the trusted certificates; only the Android app reads it. */
  createSocket(url: string, caFile?: string): Socket;
  /** Reads a file by its address, as "res/config/all.json"; rejects when there is none. */
  readFile(address: string): Promise<ArrayBuffer>;
  /** Set in the native app only. */
  native: NativeShell | null;
  /** Set on mini-game hosts only. */
  miniGame: MiniGameHost | null;
}

/** A browser page until the start-up of another host fills it. */
export const host: Host = { createSocket, readFile, native: null, miniGame: null };

/** For what runs on mini-game hosts only. */
export function miniGameHost(): MiniGameHost {
  if (!host.miniGame) throw new Error('This is no mini-game host');
  return host.miniGame;
}
