/*
 * Drives loadLogic with promises that the tests settle by hand: one test follows the progress
 * fractions, the other the word that appears when the code is late. Both share the hoisted
 * prefetch mock, and the second imports the module afresh to give it a pending '../main'.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { Deferred } from '../framework/async';
import { loadLogic } from './logic_bundle';

const { code, prefetch } = vi.hoisted(() => ({ code: { come: () => {} }, prefetch: vi.fn() }));
// The import stays pending until a test calls code.come, which exists in its working form only
// once this factory has run.
vi.mock('../main', () => new Promise<object>(resolve => Object.assign(code, { come: () => resolve({}) })));
vi.mock('./prefetch', () => ({ prefetch }));

test('the bar follows the files that come, until the game takes over', async () => {
  const files = [new Deferred(), new Deferred(), new Deferred()];
  prefetch.mockReturnValue(files.map(file => file.promise));
  const shown: number[] = [];
  const loaded = loadLogic(fraction => shown.push(fraction));
  files[1]?.resolve();
  files[0]?.resolve();
  // Three files and the code make four parts, so two files give 1/4 and 2/4.
  await vi.waitFor(() => expect(shown).toEqual([0.25, 0.5]));
  code.come();
  await loaded;
  files[2]?.resolve();
  await files[2]?.promise;
  expect(shown).toEqual([0.25, 0.5]);
});

test('the player may begin anew when only the code does not come', async () => {
  const word = { toggleAttribute: vi.fn() };
  vi.stubGlobal('document', { getElementById: () => word });
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers().unstubAllGlobals());
  vi.resetModules();
  const main = new Deferred<object>();
  vi.doMock('../main', () => main.promise);
  prefetch.mockReturnValue([Promise.resolve()]);
  const loaded = (await import('./logic_bundle')).loadLogic(() => {});
  // The async form lets the files' promises settle first; otherwise the clock would move before
  // the timer is set.
  await vi.advanceTimersByTimeAsync(20_000);
  expect(word.toggleAttribute).toHaveBeenLastCalledWith('hidden', false);
  main.resolve({});
  await loaded;
  expect(word.toggleAttribute).toHaveBeenLastCalledWith('hidden', true);
});
