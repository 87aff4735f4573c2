// The functions of the mini-game hosts, which resemble each other down to their names.
import type { DownloadProgress, MiniGameFiles, MiniGameHost, Socket, TextEditing } from '../host';

/** The global object of a host: `wx`, `qq` or `tt`. */
// biome-ignore lint/suspicious/noExplicitAny: hosts have no common declaration, and versions differ
export type HostApi = Record<string, any>;

/** Calls a function that answers through its options `success` and `fail`, and may report its progress. */
function ask<T>(
  api: HostApi,
  name: string,
  options: object = {},
  onProgress?: (progress: DownloadProgress) => void,
): Promise<T> {
  // Every failure comes out as a rejection, so callers need no try around the call itself.
  return new Promise((resolve, reject) => {
    // Thrown inside the executor, this rejects the promise too: a missing function looks to the
    // caller like one that failed.
    if (typeof api[name] !== 'function') throw new Error(`The host has no ${name}`);
    // Callers get an Error with the host's `errMsg`, or a text such as "login failed" when the
    // host gives none.
    const fail = (failure?: { errMsg?: string }) => reject(new Error(failure?.errMsg ?? `${name} failed`));
    // `success` and `fail` stand after the spread, so that options of the same name cannot replace
    // them and leave the promise unsettled.
    const task = api[name]({ ...options, success: resolve, fail });
    // The task exists only once the call has been made. Where it is missing or cannot report, the
    // promise still settles, merely without progress.
    if (onProgress) task?.onProgressUpdate?.(onProgress);
  });
}

function createFiles(manager: HostApi): MiniGameFiles {
  // Waits for the answer but drops it, so that these calls resolve to nothing. Only `readFile`
  // needs the reply and asks for itself.
  const done = async (name: string, options: object) => {
    await ask(manager, name, options);
  };
  return {
    access: path => done('access', { path }),
    readFile: async (filePath, encoding) =>
      (await ask<{ data: string | ArrayBuffer }>(manager, 'readFile', { filePath, encoding })).data,
    writeFile: (filePath, data, encoding) => done('writeFile', { filePath, data, encoding }),
    unlink: filePath => done('unlink', { filePath }),
    // Makes a single level, so the parent folder must exist already; `rmdir` below takes a folder
    // together with its contents.
    mkdir: dirPath => done('mkdir', { dirPath, recursive: false }),
    rmdir: dirPath => done('rmdir', { dirPath, recursive: true }),
    unzip: (zipFilePath, targetPath) => done('unzip', { zipFilePath, targetPath }),
    saveFile: (tempFilePath, filePath) => done('saveFile', { tempFilePath, filePath }),
  };
}

/** The hosts want a limit for every text. */
const LONGEST_TEXT = 1000;

/** The host has one keyboard: a text that asks for it takes it from the one before. */
function createKeyboard(api: HostApi): MiniGameHost['editText'] {
  // The text that holds the keyboard now, or null. The host's events name no text, so they go to
  // this one.
  let current: TextEditing | null = null;
  const pass = (next: TextEditing | null) => {
    const last = current;
    // Changed before `onEnd` is called: if that callback calls its own `end`, the check there
    // finds another owner and stops, instead of ending the text twice.
    current = next;
    last?.onEnd();
  };
  // Registered once for the whole host, not for each text, so listeners do not pile up. Input that
  // comes while no text is being edited is dropped.
  api.onKeyboardInput?.(({ value }: { value: string }) => current?.onInput(value));
  api.onKeyboardComplete?.(() => pass(null));
  return editing => {
    const end = () => {
      // A text that has lost the keyboard must not hide it from its successor. With A edited and
      // then B, A's `end` does nothing; neither does a second call of B's.
      if (current !== editing) return;
      pass(null);
      api.hideKeyboard?.({});
    };
    // The text before is told of its end here, before the keyboard is asked for again.
    pass(editing);
    // `||` and not `??`, so that a limit of 0 also becomes 1000; a limit of 20 stays 20.
    const field = { defaultValue: editing.value, maxLength: editing.maxLength || LONGEST_TEXT };
    // If the keyboard cannot be shown, the text is ended at once, so its `onEnd` still comes. If
    // another text has taken over by then, nothing happens.
    ask(api, 'showKeyboard', { ...field, multiple: false, confirmHold: false, confirmType: 'done' }).catch(
      end,
    );
    return end;
  };
}

/** Takes over a function that some hosts lack. */
function optional(api: HostApi, name: string) {
  // Bound, because the function is later called as a member of another object and would lose the
  // host as its `this`. An undefined result lets callers test whether the host can do it.
  return typeof api[name] === 'function' ? api[name].bind(api) : undefined;
}

/**
 * Functions that answer once become promises through `ask`, while listeners are handed to the host
 * as they are. What a host may lack is looked up here, once, and is left undefined if absent.
 */
export function createMiniGameHost(api: HostApi): MiniGameHost {
  // Made once, so that each call of `getFileSystemManager` below gives the same object.
  const files = createFiles(api.getFileSystemManager());
  return {
    USER_DATA_PATH: api.env.USER_DATA_PATH,
    onShow: callback => api.onShow(callback),
    onHide: callback => api.onHide(callback),
    getLaunchOptionsSync: () => api.getLaunchOptionsSync(),
    getSystemInfoSync: () => api.getSystemInfoSync(),
    login: () => ask(api, 'login'),
    getUserInfo: () => ask(api, 'getUserInfo'),
    getSetting: () => ask(api, 'getSetting'),
    createUserInfoButton: options => api.createUserInfoButton(options),
    setClipboardData: data => ask(api, 'setClipboardData', { data }),
    editText: createKeyboard(api),
    loadSubpackage:
      api.loadSubpackage && ((name, onProgress) => ask(api, 'loadSubpackage', { name }, onProgress)),
    exitMiniProgram: () => ask(api, 'exitMiniProgram'),
    restartMiniProgram: api.restartMiniProgram && (() => api.restartMiniProgram({})),
    getUpdateManager: optional(api, 'getUpdateManager'),
    showModal: async (title, content, showCancel) =>
      (await ask<{ confirm: boolean }>(api, 'showModal', { title, content, showCancel })).confirm,
    getFileSystemManager: () => files,
    // Without a `filePath` the key is left out altogether, not passed as undefined. The caller
    // then finds the file through `tempFilePath` in the reply.
    downloadFile: (url, filePath, onProgress) =>
      ask(api, 'downloadFile', filePath ? { url, filePath } : { url }, onProgress),
    request: async url => {
      // Any data type but "json" leaves the text as it came.
      const options = { url, responseType: 'text', dataType: 'text' };
      const reply = await ask<{ statusCode: number; data: string }>(api, 'request', options);
      return { status: reply.statusCode, data: reply.data };
    },
    createRewardedVideoAd: unit => api.createRewardedVideoAd(unit),
    showShareMenu: options => api.showShareMenu(options),
    // Resolves on `complete`, which the hosts call after success and failure alike, so the result
    // does not tell whether anything was shared.
    shareAppMessage: record => new Promise(resolve => api.shareAppMessage({ ...record, complete: resolve })),
    onShareAppMessage: provide => api.onShareAppMessage(provide),
    onShareTimeline: optional(api, 'onShareTimeline'),
    getGameRecorder: optional(api, 'getGameRecorder'),
    createGameRecorderShareButton: optional(api, 'createGameRecorderShareButton'),
    getGameRecorderManager: optional(api, 'getGameRecorderManager'),
  };
}

/** A host's socket with the face of a page's. */
export function createHostSocket(api: HostApi, url: string): Socket {
  // Connecting begins here; the handlers of the returned socket may be set afterwards, since they
  // are looked up only when an event arrives.
  const task = api.connectSocket({ url });
  const socket = {
    readyState: 0,
    onopen: null,
    onmessage: null,
    onerror: null,
    onclose: null,
    send: data => task.send({ data }),
    // Leaves `readyState` as it is; it becomes 3 when the host reports the closing.
    close: () => task.close({}),
  } as { -readonly [K in keyof Socket]: Socket[K] };
  // Makes the listener for one kind of event. The state is set before the handler runs, so a
  // handler that reads `readyState` sees the new one: 1 for open, 3 for closed.
  const tell =
    (name: 'onopen' | 'onmessage' | 'onerror' | 'onclose', state: Socket['readyState']) =>
    (event: unknown) => {
      socket.readyState = state;
      (socket[name] as ((event: unknown) => void) | null)?.(event);
    };
  task.onOpen(tell('onopen', 1));
  task.onMessage(tell('onmessage', 1));
  // An error counts as closed at once, but `onclose` is called only when the host reports a
  // closing as well.
  task.onError(tell('onerror', 3));
  task.onClose(tell('onclose', 3));
  return socket as Socket;
}
