/*
 * Runs `startHost` against stubbed app objects and checks what it leaves in the shared `host`. The
 * stubs are globals, because that is where the code looks for either app. As `startHost` wraps
 * `createSocket` and sets `native`, both are put back after each test; otherwise the wrappers
 * would stack up.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { host } from '../host';
import { startHost } from './native';

const { createSocket } = host;

afterEach(() => {
  vi.unstubAllGlobals();
  Object.assign(host, { createSocket, native: null });
});

function createApp() {
  return {
    getWritablePath: () => '/data/',
    getPackageVersion: () => '7',
    getSearchPaths: () => '["/app/"]',
    setSearchPaths: vi.fn(),
    removeFolder: vi.fn(),
    callNative: vi.fn(() => true),
    fromJS: vi.fn(),
    setTrustedCertificates: vi.fn(),
  };
}

test.each([
  ['NativeCall', 'callNative'],
  ['AppController', 'fromJS'],
] as const)('bridge texts reach the app as %s.%s', async (name, method) => {
  const app = createApp();
  vi.stubGlobal(name, app);
  await startHost();
  expect(host.native?.send('{"msg":"exitGame"}')).toBe(true);
  expect(app[method]).toHaveBeenCalledWith('{"msg":"exitGame"}');
  expect(host.native).toMatchObject({ writablePath: '/data/', packageVersion: '7' });
});

test('the Android app hears of the certificates before the socket opens', async () => {
  const app = createApp();
  const opened: string[] = [];
  host.createSocket = url => {
    opened.push(`${url} ${app.setTrustedCertificates.mock.calls.length}`);
    return {} as never;
  };
  vi.stubGlobal('NativeCall', app);
  await startHost();
  host.createSocket('wss://server', 'res/cacert.pem');
  expect(opened).toEqual(['wss://server 1']);
});

test('without an app nothing is sent', async () => {
  await startHost();
  expect(host.native?.send('{}')).toBe(false);
});
