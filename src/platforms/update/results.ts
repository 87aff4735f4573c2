// How each step of an update ends: with a code, and a text for the player.
import type { ServerListFile } from '../../core/network/outside';
import { isRecord } from '../../framework/codec';
import { staysInFolder } from './endpoints';
import { isVersion } from './versions';

/** The codes that the client gives itself; all others come from the update server or the native app. */
export enum UpdateError {
  SettingsNotFetched = 3000,
  SettingsNotSaved = 3001,
  ArchiveNotFetched = 3002,
  Server = 9000,
  Timeout = 9001,
  Network = 9002,
}

const texts: Readonly<Record<number, string | undefined>> = {
  1000: '参数错误',
  1001: '找不到版本号信息',
  1002: '请删除当前版本并安装最新版本',
  1003: '版本号错误',
  2000: '文件失效',
  2001: '请求超时',
  2002: '下载失',
  2003: '下载中',
  2004: '文件路径错误',
  2005: '无法创建补丁文件，存储空间不足',
  2006: '无法移除旧的补丁文件',
  2007: '解压补丁文件失败',
  3000: '下载资源配置文件失败',
  3001: '存储资源配置文件失败',
  3002: '下载配置文件失败',
  4000: '无法获取安装权限',
  4001: '无法启动安装器',
  9000: '服务器错误',
  9001: '请求超时',
  9002: '网络错误，请检查您的网络',
};

abstract class OpRet {
  protected abstract readonly prefix: string;
  protected readonly fallback: string = 'Unknown error';

  constructor(public errcode = 0) {}

  isSuccess(): boolean {
    return this.errcode === 0;
  }

  errorMessage(): string {
    return this.prefix + (texts[this.errcode] ?? this.fallback);
  }
}

export type Reply = Readonly<Record<string, unknown>>;

/** The result of a question to the update server. */
export interface ReplyRet extends OpRet {
  /** Takes the fields of a reply without error. False when they cannot be used. */
  read(reply: Reply): boolean;
}

export class CheckVersionRet extends OpRet implements ReplyRet {
  protected readonly prefix = '[检查版本]';
  remoteVersion = '';
  /** The code of the newest Android package. */
  remoteApkVersion = -1;

  read({ version, apkCode }: Reply): boolean {
    if (!isVersion(version)) return false;
    this.remoteVersion = version;
    this.remoteApkVersion = Number.parseInt(String(apkCode), 10) || -1;
    return true;
  }
}

function isServerList(value: unknown): value is ServerListFile {
  return isRecord(value) && typeof value.status === 'number' && Array.isArray(value.servers ?? []);
}

export class MiniGameCheckVersionRet extends CheckVersionRet {
  serverlist: ServerListFile | null = null;

  override read(reply: Reply): boolean {
    if (isServerList(reply.serverlist)) this.serverlist = reply.serverlist;
    return super.read(reply);
  }
}

/** What the app checks a file against. An update server may send none, but nothing else may pass for one. */
function isDigest(value: unknown): value is string | null | undefined {
  return value == null || (typeof value === 'string' && value !== '');
}

export class FetchPatchRet extends OpRet implements ReplyRet {
  protected readonly prefix = '[获取补丁]';
  /** Below the update server's root; empty when there is nothing to fetch. */
  patchUri = '';
  digest: string | undefined;

  read({ patch, digest }: Reply): boolean {
    if (!patch) return true;
    if (!staysInFolder(patch) || !isDigest(digest)) return false;
    this.patchUri = patch;
    this.digest = digest ?? undefined;
    return true;
  }
}

export class DownloadPatchRet extends OpRet {
  protected readonly prefix = '[下载]';
}

export class SplitInfoRet extends OpRet implements ReplyRet {
  protected readonly prefix = '[分包]';
  protected override readonly fallback = 'Unkown error';
  /** By their names. */
  readonly digests = new Map<string, string | undefined>();

  read({ files, digests }: Reply): boolean {
    const known = digests ?? {};
    if (!Array.isArray(files) || !isRecord(known)) return false;
    for (const name of files) {
      const digest = known[name];
      if (!staysInFolder(name) || !isDigest(digest)) return false;
      this.digests.set(name, digest ?? undefined);
    }
    return true;
  }
}

export interface HotUpdateResult {
  success: boolean;
  reason: string;
  /** The client begins anew by itself. */
  restarting?: boolean;
}

export const UP_TO_DATE: HotUpdateResult = { success: true, reason: '' };

export function failure(ret: OpRet): HotUpdateResult {
  return { success: false, reason: ret.errorMessage() };
}
