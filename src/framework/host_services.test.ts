/*
 * Checks how the device is told from its user agent, the three kinds of result an HTTP request can
 * have, against a local server, and a store whose backend refuses long texts.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterEach, expect, test, vi } from 'vitest';
import { DeviceInfo } from './device';
import { HttpClient } from './http';
import { Logger } from './logger';
import { LocalStore, setStoreBackend } from './store';

// Overrides are shared by the whole module; an empty set lets the real answers through again.
afterEach(() => DeviceInfo.override({}));

test.each([
  ['Mozilla/5.0 (Linux; Android 14; Pixel 8) Mobile Safari/537.36', true, false],
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 17_1 like Mac OS X) Mobile/15E148', false, true],
  ['Mozilla/5.0 (Windows NT 10.0; Win64; x64) Chrome/140.0.0.0', false, false],
  ['iOS 17.1 ios', false, true],
])('the device of "%s"', (userAgent, android, ios) => {
  // Only the user agent is replaced, and the other answers are derived from it. The mobile browser
  // answer also needs a build whose host is neither "native" nor "minigame".
  DeviceInfo.override({ userAgent });
  expect([DeviceInfo.isAndroid, DeviceInfo.isIOS, DeviceInfo.isMobileBrowser]).toEqual([
    android,
    ios,
    android || ios,
  ]);
});

test('every request has an answer', async () => {
  const server = createServer((request, response) => {
    // Any other path is left without a response, so the request to /silent can end only by its
    // limit of 10 ms.
    if (request.url === '/status') response.writeHead(503).end('维护');
  });
  // Port 0 lets the system choose a free port, which is read from the server afterwards.
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve));
  const root = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  expect(await HttpClient.get(`${root}/status`)).toEqual({ kind: 'done', status: 503, text: '维护' });
  expect(await HttpClient.get(`${root}/silent`, {}, 10)).toEqual({ kind: 'timeout' });
  // Closing the server waits for open connections, so these are ended first.
  server.closeAllConnections();
  await new Promise(resolve => server.close(resolve));
  // Nobody listens on the port now, so the connection fails well before the time limit and counts
  // as an error, not a timeout.
  expect(await HttpClient.get(`${root}/status`)).toEqual({ kind: 'error' });
});

test('a store that is full is logged once and keeps what it has', () => {
  const logged = vi.spyOn(Logger, 'warn').mockImplementation(() => {});
  const texts: Record<string, string> = {};
  setStoreBackend({
    getItem: key => texts[key] ?? null,
    setItem: (key, text) => {
      // Both long texts fail here before anything is stored, so "12" is still there to be read
      // below.
      if (text.length > 5) throw new Error('full');
      texts[key] = text;
    },
    removeItem: key => void delete texts[key],
  });
  LocalStore.set('level', 12);
  for (const text of ['far too long', 'longer still']) expect(LocalStore.set('level', text)).toBe(false);
  LocalStore.set('name', '');
  // Short enough to be stored, but not valid JSON, so reading it as JSON gives null.
  LocalStore.set('list', '[1,');
  expect([LocalStore.get('level'), LocalStore.getJson('level')]).toEqual(['12', 12]);
  expect([LocalStore.get('name'), LocalStore.getJson('list'), LocalStore.get('none')]).toEqual([
    null,
    null,
    null,
  ]);
  // Two writes were refused, yet one warning is expected.
  expect(logged).toHaveBeenCalledOnce();
  logged.mockRestore();
});
