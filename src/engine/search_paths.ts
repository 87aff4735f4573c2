// Folders in which the native app looks for the client's files. One below its writable path, which holds what updates
// have brought, stands before the package.
import { LocalStore } from '../framework/store';
import type { NativeShell } from './host';

const pathsKey = 'HotUpdateSearchPaths';
const packageKey = '__search_paths_pkg__';

/** The package that has claimed its folder since the page was loaded. Kept here too, for devices that keep no texts. */
let claimant = '';

const isOfThisPackage = (shell: NativeShell) =>
  (claimant || LocalStore.get(packageKey)) === shell.packageVersion;
const folderOf = (shell: NativeShell, name: string) => `${shell.writablePath}${name}/`;

/**
 * Call it before the folder is filled or looked into: what another package has fetched is deleted, for it would hide
 * newer files.
 */
export function claimPatchFolder(shell: NativeShell, name: string): void {
  const folder = folderOf(shell, name);
  // Where the app looks already lies nothing of another package.
  if (isOfThisPackage(shell) || shell.getSearchPaths().includes(folder)) return;
  shell.removeFolder(folder);
  claimant = shell.packageVersion;
  LocalStore.set(packageKey, claimant);
}

/** Has the app look there first, now and at the next starts of the same package. */
export function putPatchFolderFirst(shell: NativeShell, name: string): void {
  claimPatchFolder(shell, name);
  const paths = [...new Set([folderOf(shell, name), ...shell.getSearchPaths()])];
  LocalStore.set(pathsKey, JSON.stringify(paths));
  shell.setSearchPaths(paths);
}

/** Only its name counts: the system may have moved the writable path. */
function storedFolder(): string | undefined {
  const paths = LocalStore.getJson(pathsKey);
  return Array.isArray(paths) ? /([^/]+)\/$/.exec(String(paths[0]))?.[1] : undefined;
}

/** Does so again at a start. True when the folder is new to the app, so that the page has to be loaded from there. */
export function restoreSearchPaths(shell: NativeShell): boolean {
  const folder = storedFolder();
  if (!folder || !isOfThisPackage(shell)) return false;
  const before = JSON.stringify(shell.getSearchPaths());
  putPatchFolderFirst(shell, folder);
  return JSON.stringify(shell.getSearchPaths()) !== before;
}
