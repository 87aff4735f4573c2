/*
 * Checks the order in which an area of screens loads, how screens are registered and built, and
 * what the player reads after a failed load. Spies on the packages, the mask, the screen manager
 * and the toaster record the calls.
 */
import '../../kit/headless';
import { expect, test, vi } from 'vitest';
import { CombatValRankView } from '../../features/rank/combat_val_rank_view';
import { Logger } from '../../framework/logger';
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import { Component } from '../../kit/objects/component';
import { packages } from '../../kit/packages/packages';
import { addItems } from '../../kit/testing';
import { MaskUtils } from '../../screens/common/mask_utils';
import { areaLoader, createObjectAsyncFromURL, openLoaded, registerView } from './screens';

test('an area is loaded once, in order, and again only after a failure', async () => {
  vi.spyOn(Logger, 'error').mockImplementation(() => {});
  const steps: string[] = [];
  let broken = true;
  const load = vi.spyOn(packages, 'load').mockImplementation(async path => {
    steps.push(path);
    // The failure comes at the second package, when equip is already bound; the mask has to go all
    // the same.
    if (broken && path === 'ui/gem') throw new Error(path);
    return { package: path, id: path, items: {} };
  });
  const mask = vi.spyOn(MaskUtils, 'showFakeLoadingMask');
  mask.mockImplementation(async on => void steps.push(on ? 'mask' : 'unmask'));
  // push answers the new length, so this notes the step and also answers true.
  const first = async () => steps.push('first') > 0;
  const area = areaLoader([['equip', () => steps.push('bind')], ['gem']], () => void steps.push('then'), [
    first,
  ]);

  expect(await Promise.all([area.run(), area.run()])).toEqual([false, false]);
  expect(steps).toEqual(['first', 'mask', 'ui/equip', 'bind', 'ui/gem', 'unmask']);
  broken = false;
  // Calls at the same time share one run. The failed run and this one make two loads of gem in
  // all, and the call after them adds none.
  expect(await Promise.all([area.run(), area.run()])).toEqual([true, true]);
  expect(await area.run()).toBe(true);
  expect(steps.filter(step => step === 'then')).toHaveLength(1);
  expect(steps.filter(step => step === 'ui/gem')).toHaveLength(2);
  load.mockRestore();
  mask.mockRestore();
});

test('a screen is built from its own component under any address', async () => {
  addItems({ panel: { size: [30, 40] } });
  class Panel extends Component {
    static readonly URL = 'ui://test/panel';
  }
  const register = vi.spyOn(ScreenManager.inst, 'register');
  registerView(Panel as never);
  registerView(Panel as never, 'ui://test/other');
  // Each registration holds an address and a function that builds the screen. Only panel has been
  // added as an item, yet the other address yields a Panel too.
  const built = await Promise.all(register.mock.calls.map(([, create]) => create()));
  expect(register.mock.calls.map(([url]) => url)).toEqual(['ui://test/panel', 'ui://test/other']);
  for (const panel of built) expect(panel).toBeInstanceOf(Panel);
  await expect(createObjectAsyncFromURL('ui://test/none', Panel)).rejects.toThrow();
});

test('the player reads that a screen does not open for lack of its files', async () => {
  const tip = vi.spyOn(TipToaster.inst, 'tip').mockImplementation(() => {});
  // The loader answers false, which leads to one tip and not to a rejected promise.
  await openLoaded(async () => false, CombatValRankView);
  expect(tip).toHaveBeenCalledExactlyOnceWith('加载失败，请检查网络');
});
