// Folders in which the native app looks for the client's files: a patch's folder stands before the package.
import { LocalStore } from '../framework/store';
import type { NativeShell } from './host';

const pathsKey = 'HotUpdateSearchPaths';
const packageKey = '__search_paths_pkg__';

/** Gives the app these folders, now and at the next starts of the same package. */
export function storeSearchPaths(shell: NativeShell, paths: string[]): void {
  LocalStore.set(pathsKey, JSON.stringify(paths));
  LocalStore.set(packageKey, shell.packageVersion);
  shell.setSearchPaths(paths);
}

function storedPaths(): string[] {
  const stored = LocalStore.getJson(pathsKey);
  return Array.isArray(stored) ? stored.filter(path => typeof path === 'string') : [];
}

/** A patch belongs to the package that fetched it; over another one it would hide newer files. */
function dropPatches(shell: NativeShell, paths: string[]): void {
  for (const path of paths) {
    if (path.startsWith(shell.writablePath) && path !== shell.writablePath) shell.removeFolder(path);
  }
  LocalStore.remove(pathsKey);
  LocalStore.remove(packageKey);
}

/** Gives the app the stored folders. True when they are new to it, so that the page has to be loaded from them. */
export function restoreSearchPaths(shell: NativeShell): boolean {
  const paths = storedPaths();
  if (paths.length === 0) return false;
  if (LocalStore.get(packageKey) !== shell.packageVersion) {
    dropPatches(shell, paths);
    return false;
  }
  const before = JSON.stringify(shell.getSearchPaths());
  shell.setSearchPaths(paths);
  return JSON.stringify(shell.getSearchPaths()) !== before;
}
