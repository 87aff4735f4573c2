// Stand-ins for hosts and their sound, for tests.
import { fromUtf8, toUtf8 } from '../framework/codec';
import type { NativeShell } from './host';
import type { HostApi } from './hosts/minigame_api';

export interface FakeShell extends NativeShell {
  /**
   * Not readonly here, unlike in `NativeShell`, so a test can assign another version to play a new
   * installation.
   */
  packageVersion: string;
  /** Bridge texts that were handed to the app. */
  readonly sent: string[];
  /**
   * Paths given to `removeFolder`, in the order of the calls. They are only noted, since this
   * shell holds no files.
   */
  readonly removed: string[];
}

/**
 * The search paths live in a variable of this call, so two shells share nothing, and they can be
 * reached only through the two methods below.
 */
export function createFakeShell(packageVersion = '1'): FakeShell {
  let paths = ['/app/'];
  const sent: string[] = [];
  const removed: string[] = [];
  return {
    packageVersion,
    sent,
    removed,
    writablePath: '/data/',
    // `push` gives the new length, which is at least 1, so every text counts as taken.
    send: text => sent.push(text) > 0,
    // Copied on the way out and on the way in, so a caller that changes its own array does not
    // change the shell's order.
    getSearchPaths: () => [...paths],
    setSearchPaths: next => {
      paths = [...next];
    },
    removeFolder: path => removed.push(path),
  };
}

type Content = string | ArrayBuffer;
type Listener = (data: unknown) => void;

export interface FakeMiniGame {
  /** The host's global object. */
  readonly api: HostApi;
  /** By complete path; folders end in "/" and hold nothing. */
  readonly files: Map<string, Content>;
  /** What the web answers: content, the entries of an archive, or a status. Unknown addresses answer 404. */
  readonly web: Map<string, Content | Record<string, Content> | number>;
  /** Every address that was asked for. */
  readonly requests: string[];
  readonly storage: Map<string, string>;
  /** Calls what the game has registered with the host: "onShow", "onTouchStart", "socket open" and so on. */
  emit(event: string, data?: unknown): void;
}

/**
 * Each name becomes a registering function of `api` and is also the name that `emit` takes. A host
 * event that is not listed here has no function to register with.
 */
const events = [
  'onShow',
  'onHide',
  'onTouchStart',
  'onTouchMove',
  'onTouchEnd',
  'onTouchCancel',
  'onKeyboardInput',
  'onKeyboardComplete',
];

/**
 * Both callbacks are required, because `answering` calls them without testing for them.
 */
interface Answers {
  success(result: object): void;
  fail(failure: { errMsg: string }): void;
}

/** Makes a host function of one that returns its result or throws. */
function answering<T>(work: (options: T) => unknown) {
  // The work must be synchronous: its result is not awaited, so a promise would reach `success` as
  // it is.
  return (options: T & Answers) => {
    // The work itself waits too, not only the answer. The caller's running code ends first, and
    // what it changes in `files` or `web` right after the call is still seen.
    queueMicrotask(() => {
      try {
        options.success((work(options) as object) ?? {});
      } catch (error) {
        options.fail({ errMsg: (error as Error).message });
      }
    });
  };
}

/** A mini-game host with a file system and a web in memory. */
export function createFakeMiniGame(): FakeMiniGame {
  // The root folder has to exist from the start, because `write` refuses a path whose folder is
  // absent.
  const files = new Map<string, Content>([['wxfile://usr/', '']]);
  // Keyed by the identity of the buffer, not by its bytes: `unzip` finds the entries only if the
  // file still holds the very object that `fetched` made.
  const archives = new Map<Content, Record<string, Content>>();
  const web: FakeMiniGame['web'] = new Map();
  const requests: string[] = [];
  const storage = new Map<string, string>();
  const listeners = new Map<string, Listener[]>();
  let temps = 0;

  const listen = (event: string, callback: Listener) => {
    // A new array for each registration, so a callback that registers another during `emit` does
    // not lengthen the round in progress.
    listeners.set(event, [...(listeners.get(event) ?? []), callback]);
  };
  const emit = (event: string, data?: unknown) => {
    for (const callback of listeners.get(event) ?? []) callback(data);
  };

  const existing = (path: string): Content => {
    const content = files.get(path) ?? files.get(`${path}/`);
    if (content === undefined) throw new Error(`no such file or directory ${path}`);
    return content;
  };
  /** As on the real hosts, the folder must be there. */
  const write = (path: string, content: Content) => {
    if (path.startsWith('wxfile://usr/')) existing(path.replace(/[^/]+\/?$/, ''));
    files.set(path, content);
  };
  const fetched = (url: string): { statusCode: number; data: Content } => {
    // Noted before the lookup, so addresses that answer 404 are counted as well.
    requests.push(url);
    const answer = web.get(url) ?? 404;
    if (typeof answer === 'number') return { statusCode: answer, data: '' };
    if (typeof answer === 'string' || answer instanceof ArrayBuffer) return { statusCode: 200, data: answer };
    // The single byte means nothing; the buffer is only a key to the entries. `saveFile` passes
    // the same object on, so a moved archive can still be unpacked.
    const archive = new ArrayBuffer(1);
    archives.set(archive, answer);
    return { statusCode: 200, data: archive };
  };

  const fileSystem = {
    access: answering<{ path: string }>(({ path }) => void existing(path)),
    readFile: answering<{ filePath: string; encoding?: string }>(({ filePath, encoding }) => {
      const content = existing(filePath);
      if (encoding)
        return { data: typeof content === 'string' ? content : fromUtf8(new Uint8Array(content)) };
      // `slice()` gives the bytes a buffer of their own, so `.buffer` holds the text and no more:
      // "{}" gives 2 bytes. Binary content is handed out as stored, not copied.
      return { data: typeof content === 'string' ? toUtf8(content).slice().buffer : content };
    }),
    writeFile: answering<{ filePath: string; data: Content }>(({ filePath, data }) => write(filePath, data)),
    unlink: answering<{ filePath: string }>(({ filePath }) => {
      // Makes an absent file fail; `delete` alone would pass over it silently.
      existing(filePath);
      files.delete(filePath);
    }),
    mkdir: answering<{ dirPath: string }>(({ dirPath }) => write(`${dirPath.replace(/\/$/, '')}/`, '')),
    rmdir: answering<{ dirPath: string }>(({ dirPath }) => {
      // Takes the folder's own entry along, since that key ends in "/" too. `dirPath` has to come
      // without a final "/", and an absent folder is no failure.
      for (const path of files.keys()) if (path.startsWith(`${dirPath}/`)) files.delete(path);
    }),
    saveFile: answering<{ tempFilePath: string; filePath: string }>(({ tempFilePath, filePath }) => {
      // Written first: if the target folder is absent this throws and the temporary file stays.
      write(filePath, existing(tempFilePath));
      files.delete(tempFilePath);
    }),
    unzip: answering<{ zipFilePath: string; targetPath: string }>(({ zipFilePath, targetPath }) => {
      const entries = archives.get(existing(zipFilePath));
      if (!entries) throw new Error('not an archive');
      const target = `${targetPath.replace(/\/$/, '')}/`;
      for (const [path, content] of Object.entries(entries)) {
        // Makes the folders on the way: "a/b/c.json" has slashes at 1 and 3, which gives "a/" and
        // "a/b/". Later writes into them then find their folder.
        for (const { index } of path.matchAll(/\//g)) files.set(target + path.slice(0, index + 1), '');
        files.set(target + path, content);
      }
    }),
  };

  const api: HostApi = {
    env: { USER_DATA_PATH: 'wxfile://usr' },
    getFileSystemManager: () => fileSystem,
    getLaunchOptionsSync: () => ({ query: {} }),
    getSystemInfoSync: () => ({
      windowWidth: 360,
      windowHeight: 640,
      screenHeight: 640,
      pixelRatio: 2,
      platform: 'android',
      system: 'Android 14',
      model: 'Fake 1',
      SDKVersion: '3.0.0',
    }),
    login: answering(() => ({ code: 'code' })),
    getSetting: answering(() => ({ authSetting: {} })),
    exitMiniProgram: answering(() => {}),
    createCanvas: () => ({ getContext: () => null }),
    createWebAudioContext: () => new FakeAudioContext(),
    connectSocket: ({ url }: { url: string }) => {
      requests.push(url);
      // Closing reports back at once, within the call. The listeners belong to the host and not to
      // the task, so an emitted socket event reaches every socket that was opened.
      const task: HostApi = { send: () => {}, close: () => emit('socket close') };
      for (const event of ['Open', 'Message', 'Error', 'Close']) {
        task[`on${event}`] = (callback: Listener) => listen(`socket ${event.toLowerCase()}`, callback);
      }
      return task;
    },
    // An absent key reads as '', just like a stored empty text.
    getStorageSync: (key: string) => storage.get(key) ?? '',
    setStorageSync: (key: string, text: string) => void storage.set(key, text),
    removeStorageSync: (key: string) => void storage.delete(key),
    request: answering<{ url: string }>(({ url }) => fetched(url)),
    downloadFile: answering<{ url: string; filePath?: string }>(({ url, filePath }) => {
      const { statusCode, data } = fetched(url);
      const path = filePath ?? `wxfile://tmp/${++temps}`;
      // A bad status writes nothing, yet it still arrives through `success`, so the caller has to
      // look at `statusCode`.
      if (statusCode < 400) write(path, data);
      return { statusCode, tempFilePath: filePath ? undefined : path };
    }),
  };
  for (const event of events) api[event] = (callback: Listener) => listen(event, callback);
  return { api, files, web, requests, storage, emit };
}

export interface FakeSource {
  buffer: { duration: number } | null;
  loop: boolean;
  onended: (() => void) | null;
}

/** Sound without a device: `sounding` holds what plays. Files last as many seconds as they have bytes. */
export class FakeAudioContext {
  readonly sounding = new Set<FakeSource>();
  readonly destination = {};

  constructor(public state: 'running' | 'suspended' = 'running') {}

  async suspend(): Promise<void> {
    this.state = 'suspended';
  }

  async resume(): Promise<void> {
    this.state = 'running';
  }

  createGain() {
    return { gain: { value: 1 }, connect() {}, disconnect() {} };
  }

  createBufferSource() {
    const source = {
      buffer: null,
      loop: false,
      onended: null,
      connect() {},
      disconnect() {},
      // Nothing ends by itself, whatever `loop` and `buffer` say: a source stays in the set until
      // `stop` or `end`. Only `end` calls `onended`.
      start: () => this.sounding.add(source),
      stop: () => this.sounding.delete(source),
    };
    return source;
  }

  async decodeAudioData(bytes: ArrayBuffer, done: (buffer: object) => void, failed: (error: Error) => void) {
    // The callback runs within the call, before the promise is returned: 3 bytes give a duration
    // of 3, none give the error.
    if (bytes.byteLength > 0) done({ duration: bytes.byteLength });
    else failed(new Error('no sound'));
  }

  /** Lets a sound come to its end. */
  end(source: FakeSource): void {
    // Removed before `onended` runs, so the handler no longer finds it sounding and can start it
    // again.
    this.sounding.delete(source);
    source.onended?.();
  }
}
