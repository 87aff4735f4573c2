// The client as a page in the web view of the Android or iOS app.
import { Logger } from '../../framework/logger';
import { host, type NativeShell } from '../host';
import { restoreSearchPaths } from '../search_paths';

/**
 * What the app puts into its web view before the page's scripts run. It answers the page's addresses from the
 * search paths, calls `native.callJs` and `native.callJsSys` with its texts, sends its back key as the page key
 * "GoBack", gives what `window.open` asks for to the system's browser, and ends on `window.close()`.
 */
interface AppFunctions {
  getWritablePath(): string;
  getPackageVersion(): string;
  /** A JSON list. */
  getSearchPaths(): string;
  setSearchPaths(paths: string): void;
  removeFolder(path: string): void;
}

declare global {
  /** The Android app. */
  var NativeCall:
    | (AppFunctions & {
        callNative(text: string): boolean;
        /** Names the file of certificates that the next sockets trust. */
        setTrustedCertificates(file: string): void;
      })
    | undefined;
  /** The iOS app. */
  var AppController: (AppFunctions & { fromJS(text: string): void }) | undefined;
}

function send(text: string): boolean {
  if (globalThis.NativeCall) return globalThis.NativeCall.callNative(text);
  if (globalThis.AppController) {
    globalThis.AppController.fromJS(text);
    return true;
  }
  Logger.error("didn't support platform other than Android or iOS!");
  return false;
}

function createShell(app: AppFunctions | undefined): NativeShell {
  return {
    send,
    writablePath: app?.getWritablePath() ?? '/',
    packageVersion: app?.getPackageVersion() ?? '',
    getSearchPaths: () => (app ? JSON.parse(app.getSearchPaths()) : []),
    setSearchPaths: paths => app?.setSearchPaths(JSON.stringify(paths)),
    removeFolder: path => app?.removeFolder(path),
  };
}

/** Fills `host`. Where a patch is to be used, the page is loaded anew from it and nothing else runs. */
export async function startHost(): Promise<HTMLCanvasElement | undefined> {
  const shell = createShell(globalThis.NativeCall ?? globalThis.AppController);
  const { createSocket } = host;
  host.native = shell;
  host.createSocket = (url, caFile) => {
    if (caFile) globalThis.NativeCall?.setTrustedCertificates(caFile);
    return createSocket(url);
  };
  if (!restoreSearchPaths(shell)) return undefined;
  location.reload();
  return new Promise(() => {});
}
