/*
 * Checks whom a dispatch reaches when its listeners add, remove or dispose while it runs, and
 * where the errors of failing listeners go.
 */
import { expect, test, vi } from 'vitest';
import { EventDispatcher } from './events';
import { Logger } from './logger';

test('a dispatch reaches those that were there when it began and are still there', () => {
  const hub = new EventDispatcher();
  const calls: string[] = [];
  const last = () => calls.push('last');
  const owner = { disposed: false };
  hub.addEventListener(
    'go',
    function (this: typeof owner, text: string) {
      calls.push(text);
      // The walk still holds the entry of this listener, but removing marked it, so it is skipped.
      hub.removeEventListener('go', last);
      hub.addEventListener('go', () => calls.push('added'));
      // Ends both listeners of this owner: the second is passed over in this dispatch, and neither
      // runs in the next one, which leaves only the added listener.
      this.disposed = true;
    },
    owner,
  );
  hub.addEventListener('go', () => calls.push('of a closed screen'), owner);
  hub.addEventListener('go', last);

  hub.dispatch('go', 'first');
  expect(calls).toEqual(['first']);
  hub.dispatch('go');
  expect(calls).toEqual(['first', 'added']);
});

test('the same listener counts once, and one that fails does not stop the next', async () => {
  const logged = vi.spyOn(Logger, 'error').mockImplementation(() => {});
  const hub = new EventDispatcher();
  const failing = () => {
    throw new Error('now');
  };
  const next = vi.fn();
  hub.addEventListener('go', failing);
  hub.addEventListener('go', () => Promise.reject(new Error('later')));
  hub.addEventListener('go', next);
  // The same callback with the same owner is already in the list, so one call is expected below.
  hub.addEventListener('go', next);

  hub.dispatch('go', 7);
  expect(next.mock.calls).toEqual([[7]]);
  // A rejection is reported from a promise callback, so it is logged only after the running code
  // has yielded.
  await Promise.resolve();
  expect(logged.mock.calls.map(([error]) => String(error))).toEqual(['Error: now', 'Error: later']);

  const onError = vi.fn();
  hub.dispatch('go', 8, onError);
  // Only the thrown error has arrived by now; the rejection reaches onError later.
  expect(onError).toHaveBeenCalledOnce();
  logged.mockRestore();
});
