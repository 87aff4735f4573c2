/*
 * Checks that a failed font load changes no settings and does not block later loads.
 */
import '../../kit/headless';
import { expect, test, vi } from 'vitest';
import { ResourceLoader } from '../../engine/loader';
import { Logger } from '../../framework/logger';
import { settings } from '../../kit/settings';
import { LanguageMgr } from './language_mgr';

test('a font that cannot be loaded leaves the one before', async () => {
  vi.spyOn(Logger, 'error').mockImplementation(() => {});
  const load = vi.spyOn(ResourceLoader.inst, 'load').mockRejectedValueOnce(new Error('missing'));
  settings.defaultFont = 'before';
  // The failure must not reject the stored promise: loads are chained with `then`, and a rejected
  // link would skip all that follow.
  await LanguageMgr.inst.loadFontByLocale(true);
  expect(settings.defaultFont).toBe('before');

  load.mockResolvedValueOnce({ family: 'font' });
  void LanguageMgr.inst.loadFontByLocale();
  // Queued behind the call above, so waiting here covers both.
  await LanguageMgr.inst.loadFontByLocale(true);
  expect(settings.defaultFont).toBe('font');
  expect(settings.getFontByName('font')).toEqual({ family: 'font' });
});
