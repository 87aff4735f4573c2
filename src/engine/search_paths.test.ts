import { expect, test } from 'vitest';
import { createFakeShell } from './fakes';
import { restoreSearchPaths, storeSearchPaths } from './search_paths';

test('a patch serves the package that fetched it and is dropped with the next one', () => {
  const paths = ['/data/patch/', '/app/'];
  storeSearchPaths(createFakeShell('1'), paths);

  const cold = createFakeShell('1');
  expect(restoreSearchPaths(cold)).toBe(true);
  expect(cold.getSearchPaths()).toEqual(paths);
  // After the page was loaded anew from there.
  expect(restoreSearchPaths(cold)).toBe(false);

  const updated = createFakeShell('2');
  expect(restoreSearchPaths(updated)).toBe(false);
  expect(updated.getSearchPaths()).toEqual(['/app/']);
  expect(updated.removed).toEqual(['/data/patch/']);
  expect(restoreSearchPaths(createFakeShell('1'))).toBe(false);
});
