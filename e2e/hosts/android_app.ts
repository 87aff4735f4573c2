// The native app as the client expects it: a web view that answers from search paths, and the bridge.
import { rmSync } from 'node:fs';
import type { ServerResponse } from 'node:http';
import { join } from 'node:path';
import type { BrowserContext } from 'playwright-core';
import { Device } from './device';
import { findFile } from './http';
import { overhearLogger } from './logger';
import { digestOf } from './web_site';

/**
 * The order matters: the bridge in the page unpacks the pair by position and joins it into one {
 * msg, args } object.
 */
type Message = [name: string, args: object];
type Args = Record<string, string | undefined>;

/** A text, since the test runner's functions do not import as a page does. */
const listenToLogger = `addEventListener('DOMContentLoaded', async () => {
  for (const { href } of document.querySelectorAll('link[rel=modulepreload]')) {
    (${overhearLogger})(await import(href));
  }
})`;

/** Runs in the page. The app's functions answer at once, its messages later. */
function installBridge(): void {
  // The request is synchronous, so the page stands still until the answer is there and a bridge
  // function can return it as a plain value.
  const ask = (name: string, body = '') => {
    const request = new XMLHttpRequest();
    request.open('POST', `/app/${name}`, false);
    request.send(body);
    return request.responseText;
  };
  // The answer is a JSON list of pairs. They are handed to native.callJs one by one in the order
  // of the list, each as JSON text, and are dropped if the page has no native object at that
  // moment.
  const tell = async (body: string) => {
    const response = await fetch('/app/callNative', { method: 'POST', body });
    for (const [msg, args] of await response.json()) native?.callJs(JSON.stringify({ msg, args }));
  };
  Object.defineProperty(navigator, 'userAgent', { value: 'Mozilla/5.0 (Linux; Android 14; wv)' });
  globalThis.NativeCall = {
    getWritablePath: () => ask('getWritablePath'),
    getPackageVersion: () => '4',
    getSearchPaths: () => ask('getSearchPaths'),
    setSearchPaths: paths => ask('setSearchPaths', paths),
    removeFolder: path => ask('removeFolder', path),
    // A file that is in none of the search paths is answered with an empty text, so it fails here
    // just as one without a certificate does.
    setTrustedCertificates(file) {
      if (!ask('readFile', file).includes('BEGIN CERTIFICATE')) throw new Error(`${file} trusts nobody`);
    },
    callNative(text) {
      // A page that goes takes its unanswered messages with it.
      tell(text).catch(() => {});
      // Says only that the message was taken. Its result comes later through native.callJs.
      return true;
    },
  };
}

export class AndroidApp extends Device {
  /** How often the page was loaded. */
  loads = 0;
  /** What the player does with the next video or payment. */
  outcome = { success: true, reason: '' };
  protected override readonly socket = 'wss://game.example.test:8401';
  /**
   * The order is the priority, since findFile takes the first folder that has the file. A patched
   * folder put before the package therefore overrides it file by file.
   */
  private searchPaths = [this.release.folder];

  /** The process has ended, and with it all that the app was told. */
  isKilled(): void {
    // The disk is left as it is. Unpacked patches survive, but nothing is served from them until
    // the app sets its search paths again.
    this.searchPaths = [this.release.folder];
    this.loads = 0;
  }

  protected override get folders(): readonly string[] {
    return this.searchPaths;
  }

  override async prepare(context: BrowserContext): Promise<void> {
    await super.prepare(context);
    await context.addInitScript(listenToLogger);
    await context.addInitScript(installBridge);
  }

  override async respond(url: URL, response: ServerResponse, body: string): Promise<void> {
    if (url.pathname === '/') this.loads++;
    const run = this.functions[url.pathname];
    // Functions that give nothing, and readFile for a missing file, end in an empty body with
    // status 200, so the page sees an empty text and no failed request.
    if (run) response.end((await run(body)) ?? '');
    else await super.respond(url, response, body);
  }

  private readonly functions: Record<string, ((body: string) => unknown) | undefined> = {
    '/app/getWritablePath': () => `${this.disk}/`,
    '/app/getSearchPaths': () => JSON.stringify(this.searchPaths),
    '/app/setSearchPaths': paths => {
      // Replaces the whole list, so a list without the package's folder takes the package out of
      // reach. It counts from the next file asked for, as the folders are read at every lookup.
      this.searchPaths = JSON.parse(paths);
    },
    '/app/readFile': path => findFile(this.folders, path),
    '/app/removeFolder': path => rmSync(path, { recursive: true, force: true }),
    '/app/callNative': async text => {
      const { msg, args } = JSON.parse(text);
      // A message without an entry in answers gives an empty list, so the page hears nothing back
      // and no error arises.
      return JSON.stringify((await this.answers[msg]?.(args)) ?? []);
    },
  };

  /**
   * The functions read their state when the message comes, so an outcome set by a test counts for
   * the next video or payment without a reload.
   */
  private readonly answers: Record<string, ((args: Args) => Message[] | Promise<Message[]>) | undefined> = {
    MS_GET_CONFIG: () => [['MS_GET_CONFIG', config]],
    MS_GET_LOCALE: () => [['MS_GET_LOCALE', { country: 'CN' }]],
    MS_LOGIN: () => [['loginDone', { success: true, info: appUser }]],
    MS_IS_AD_READY: () => [['adsReady', { success: true }]],
    MS_SHOW_RWD_AD: () => [['finishRwdAds', this.outcome]],
    startPay: () => [['finishPay', this.outcome]],
    MS_PATCH: args => this.patch(args),
  };

  /**
   * The checks run from the network to the disk, and the first that fails decides the code: 2002
   * for a failed download or a status other than 200, 2000 for a wrong digest, then 2005 or 2007
   * for the unpacking. Nothing is written before the digest has matched.
   */
  private async patch({ url = '', dir = '', digest }: Args): Promise<Message[]> {
    const finish = (errcode: number): Message => ['patchFinish', { errcode }];
    const answer = await this.download(url).catch(() => null);
    if (answer?.status !== 200) return [finish(2002)];
    const { content } = answer;
    // A message without a digest ends here too, because undefined equals no digest.
    if (digest !== digestOf(content)) return [finish(2000)];
    try {
      this.unzip(content, join(this.disk, dir));
    } catch {
      // Files unpacked before the failure stay on the disk.
      return [finish(this.diskIsFull ? 2005 : 2007)];
    }
    // Both steps are reported as complete at once: an archive of 500 bytes gives 500 of 500 twice,
    // and then comes the finish with 0.
    const progress = { current: content.length, total: content.length };
    return [['patchProgress', progress], ['patchUnzipProgress', progress], finish(0)];
  }
}

const config = {
  channel: 'vaskor_quorlend',
  subChannel: 'taptap_quorlend',
  resPrefix: 'rel',
  versionCode: 4,
  splitResVer: 1,
  supportFunc: { splitRes: 1, advertise: 1, tapUpdate: 1 },
};

export const appUser = {
  channelUserID: 'u1',
  channelUserName: '安卓玩家',
  token: 'token',
  loginChannel: 'taptap',
};
