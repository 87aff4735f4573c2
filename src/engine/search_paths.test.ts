/*
 * Follows the patch folder through restarts, moved paths and package updates, using fake shells
 * that record removed folders. The claiming package is remembered in the module across tests, so
 * each test brings package versions of its own.
 */
import { expect, test } from 'vitest';
import { setStoreBackend } from '../framework/store';
import { createFakeShell } from './fakes';
import { claimPatchFolder, putPatchFolderFirst, restoreSearchPaths } from './search_paths';

test('a patch serves the package that fetched it, wherever the system moves both', () => {
  putPatchFolderFirst(createFakeShell('1'), 'patch');

  const cold = Object.assign(createFakeShell('1'), { writablePath: '/moved/' });
  cold.setSearchPaths(['/moved/app/']);
  // Only the name `patch` is taken from the stored path; the rest comes from the new writable
  // path.
  expect(restoreSearchPaths(cold)).toBe(true);
  expect(cold.getSearchPaths()).toEqual(['/moved/patch/', '/moved/app/']);
  // After the page was loaded anew from there.
  expect(restoreSearchPaths(cold)).toBe(false);
  expect(cold.removed).toEqual([]);
});

test('what another package has fetched is deleted before the folder serves the next one', () => {
  // Split files are fetched before the app has ever looked there.
  claimPatchFolder(createFakeShell('2'), 'patch');

  const updated = createFakeShell('3');
  // The claim belongs to package 2, so for package 3 this returns before touching the search
  // paths.
  expect(restoreSearchPaths(updated)).toBe(false);
  expect(updated.getSearchPaths()).toEqual(['/app/']);
  putPatchFolderFirst(updated, 'patch');
  claimPatchFolder(updated, 'patch');
  expect(updated.removed).toEqual(['/data/patch/']);
});

test('what has been fetched since the start stays, also on a device that keeps no texts', () => {
  setStoreBackend({ getItem: () => null, setItem() {}, removeItem() {} });
  const shell = createFakeShell('4');
  claimPatchFolder(shell, 'patch');
  expect(shell.removed).toEqual(['/data/patch/']);
  putPatchFolderFirst(shell, 'patch');
  // The claim held in memory prevents a second removal, which would delete freshly fetched files.
  expect(shell.removed).toHaveLength(1);
});
