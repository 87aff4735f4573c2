/*
 * Drives the manager with a bare event target in place of the page and counts the requests for
 * full screen.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { DeviceInfo } from '../../framework/device';
import { Orientation, setOrientation } from '../define';
import { FullScreenMgr } from './full_screen_mgr';

afterEach(() => {
  vi.unstubAllGlobals();
  DeviceInfo.override({});
});

test('a phone goes to full screen at the first tap, and again when the player has left it', async () => {
  const page = new EventTarget();
  const request = vi.fn();
  const lock = vi.fn();
  const documentElement = { webkitRequestFullScreen: request };
  // Of the known exit names only the webkit one is present, which selects the webkit request and
  // change event.
  vi.stubGlobal('document', Object.assign(page, { webkitCancelFullScreen: vi.fn(), documentElement }));
  vi.stubGlobal('screen', { orientation: { lock } });
  setOrientation(Orientation.PORTRAIT);
  new FullScreenMgr().start();
  page.dispatchEvent(new Event('click'));
  expect(request).not.toHaveBeenCalled();

  DeviceInfo.override({ isMobileBrowser: true });
  new FullScreenMgr().start();
  // The first click asks, the second is ignored, the change event rearms, and the third asks
  // again: two requests.
  for (const event of ['click', 'click', 'webkitfullscreenchange', 'click']) {
    page.dispatchEvent(new Event(event));
    // The lock follows an await inside the manager, so it needs a turn of the microtask queue.
    await Promise.resolve();
  }
  expect(request).toHaveBeenCalledTimes(2);
  expect(lock).toHaveBeenLastCalledWith('portrait-primary');
});
