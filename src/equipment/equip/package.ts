/*
 * Gathers what the equipment screens need into one loader: the bindings of the 'equip' package, a
 * callback that registers the windows, component classes and pools, and the loading of the gem
 * area. The loader is created once, when the module is first imported, and each call of `load`
 * runs that same object.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import * as gem from '../../gems_crafting/gem';
import { factory } from '../../kit/packages/factory';
import { bindUI } from '../../screen_bindings/equip';
import { equipInfoComPool, equipPreviewComPool } from './cards/card_pools';
import { EquipPreviewCom } from './cards/equip_preview_com';
import { EquipCom } from './cells/equip_com';
import { EquipItemCom } from './cells/equip_item_com';
import { equipItemComPool } from './cells/equip_list';
import { EquipAffixWnd } from './windows/equip_affix_wnd';
import { EquipChooseWnd } from './windows/equip_choose_wnd';
import { EquipCmpWnd } from './windows/equip_cmp_wnd';
import { EquipInfoWnd } from './windows/equip_info_wnd';
import { EquipSoldWnd } from './windows/equip_sold_wnd';

/**
 * The gem step is wrapped in an arrow, so `gem.load` is looked up when the step is called and not
 * while the modules are still being imported.
 */
const loader = areaLoader([['equip', bindUI]], () => {
  registerView(EquipInfoWnd);
  registerView(EquipCmpWnd);
  registerView(EquipSoldWnd);
  registerView(EquipAffixWnd);
  registerView(EquipChooseWnd);
  for (const cls of [EquipCom, EquipItemCom, EquipPreviewCom]) factory.register(cls.URL, cls);
  for (const pool of [equipItemComPool, equipInfoComPool, equipPreviewComPool]) pool.init();
}, [() => gem.load()]);

/** Brings the cells, cards and windows that show pieces. The launch does so, and later callers go on at once. */
export function load(): Promise<boolean> {
  return loader.run();
}
