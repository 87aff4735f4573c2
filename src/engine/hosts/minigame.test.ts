/*
 * Starts the mini-game host on a fake one and checks that the client's general interfaces, such as
 * `host`, the store, HTTP, the loader chain and the pointer target, reach it. A test puts content
 * into the fake or emits an event, then looks at what comes out on the client's side. All tests
 * share one fake, started once before them, so files, requests and listeners pile up from test to
 * test.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { HttpClient } from '../../framework/http';
import { LocalStore } from '../../framework/store';
import { loaderChain } from '../chain';
import { createFakeMiniGame } from '../fakes';
import { host } from '../host';

// PixiJS asks for it while it is imported.
vi.stubGlobal('navigator', { userAgent: '' });

const game = createFakeMiniGame();

beforeAll(async () => {
  // Imported here and not at the top, because static imports run before the `navigator` stub is
  // set.
  const { startMiniGame } = await import('./minigame');
  startMiniGame(game.api);
});

test('files, store and web requests go through the host', async () => {
  game.files.set('res/a.json', '{}');
  // 123 and 125 are the bytes of "{" and "}": without an encoding the text comes as binary.
  expect(new Uint8Array(await host.readFile('res/a.json'))).toEqual(new Uint8Array([123, 125]));
  await expect(host.readFile('res/b.json')).rejects.toThrow('no such file');

  LocalStore.set('volume', 5);
  expect(game.storage.get('volume')).toBe('5');
  // The fake answers '' for an absent key, which has to come out as null.
  expect(LocalStore.get('absent')).toBeNull();

  game.web.set('https://server/status', 'open');
  expect(await HttpClient.get('https://server/status')).toEqual({ kind: 'done', status: 200, text: 'open' });
  // A 404 is still an answer of the server, so the kind is "done".
  expect(await HttpClient.get('https://server/none')).toMatchObject({ kind: 'done', status: 404 });
});

test('the keyboard serves one text at a time', () => {
  const [first, second] = [1, 2].map(() => ({ value: '', maxLength: 0, onInput: vi.fn(), onEnd: vi.fn() }));
  // The fake has no keyboard function of its own.
  game.api.showKeyboard = () => {};
  const endFirst = host.miniGame?.editText(first);
  host.miniGame?.editText(second);
  // Called only after the second text has taken over. It must neither end the second, which still
  // gets its input, nor call the first's `onEnd` twice.
  endFirst?.();
  game.emit('onKeyboardInput', { value: '甲' });
  game.emit('onKeyboardComplete');
  expect([first.onInput.mock.calls, second.onInput.mock.calls]).toEqual([[], [['甲']]]);
  expect([first.onEnd.mock.calls.length, second.onEnd.mock.calls.length]).toEqual([1, 1]);
});

test('a file on the web is fetched before it is read, one of the device is not', async () => {
  game.web.set('https://server/a.json', '[1]');
  game.files.set('wxfile://usr/b.json', '[2]');
  const load = (url: string) => loaderChain.run({ type: 'json', url, rawUrl: url, states: {} });
  expect(await load('https://server/a.json')).toHaveProperty('byteLength', 3);
  // Taken as a number before the second load, so an equal length afterwards proves that no web
  // request was made.
  const { length } = game.requests;
  expect(await load('wxfile://usr/b.json')).toHaveProperty('byteLength', 3);
  expect(game.requests).toHaveLength(length);
  await expect(load('https://server/none.json')).rejects.toThrow('none.json');
});

test('sockets have the face of a page socket', () => {
  const socket = host.createSocket('wss://server');
  const heard: unknown[] = [];
  socket.onopen = () => heard.push(socket.readyState);
  socket.onmessage = event => heard.push(event.data);
  socket.onclose = () => heard.push(socket.readyState);
  game.emit('socket open');
  game.emit('socket message', { data: 'hello' });
  // The fake emits "socket close" within this call, so `onclose` has already noted state 3 when
  // the list is compared.
  socket.close();
  expect(heard).toEqual([1, 'hello', 3]);
});

test('touches arrive in design units', async () => {
  const { setPointerTarget } = await import('../stage');
  const touches: unknown[] = [];
  // One function for all four calls keeps them in a single list, in order of arrival.
  const note = (...values: unknown[]) => touches.push(values);
  setPointerTarget({ begin: note, move: note, end: note, cancel: note });
  game.emit('onTouchStart', { changedTouches: [{ identifier: 7, clientX: 10, clientY: 20 }] });
  game.emit('onTouchEnd', { changedTouches: [{ identifier: 7, clientX: 10, clientY: 20 }] });
  expect(touches).toEqual([
    [7, 10, 20, undefined],
    [7, undefined],
  ]);
});
