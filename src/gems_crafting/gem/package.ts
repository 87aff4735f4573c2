/*
 * Makes the gem windows, components and cell pools known to the framework, and offers load as the
 * way to bring them in. The loader is given the gem package with its binding function, the
 * register step and the loading of the reward area.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import { factory } from '../../kit/packages/factory';
import { load as loadReward } from '../../modes/reward';
import { bindUI } from '../../screen_bindings/gem';
import { GemIllustrateWnd } from './catalogue/gem_illustrate_wnd';
import { GemItemInfoWnd } from './catalogue/gem_item_info_wnd';
import { GemEqCom } from './cells/gem_eq_com';
import { GemEqSlotCom } from './cells/gem_eq_slot_com';
import { GemItemCom, gemItemComPool } from './cells/gem_item_com';
import { GemPosCollectCom } from './cells/gem_pos_collect_com';
import { GemAdvComposeCom } from './compose/gem_adv_compose_com';
import { GemComposeOpWnd } from './compose/gem_compose_op_wnd';
import { gemInfoItemComPool } from './detail/gem_info_item_com';
import { GemInfoWnd } from './detail/gem_info_wnd';
import { GemUpgradeWnd } from './detail/gem_upgrade_wnd';
import { GemDisassembleBatchWnd } from './dismantle/gem_disassemble_batch_wnd';
import { GemDisassembleCom } from './dismantle/gem_disassemble_com';
import { GemDisassembleWnd } from './dismantle/gem_disassemble_wnd';
import { GemAdvOpView } from './workshop/gem_adv_op_view';
import { GemSlotOpCom } from './workshop/gem_slot_op_com';
import { GemSlotOpItemCom } from './workshop/gem_slot_op_item_com';

/**
 * Windows go to registerView and components to the factory under their URL, which is how
 * factory.create finds the class for a panel. A new component has to join one of the two lists.
 */
function register(): void {
  registerView(GemInfoWnd);
  registerView(GemUpgradeWnd);
  registerView(GemDisassembleWnd);
  registerView(GemDisassembleBatchWnd);
  registerView(GemIllustrateWnd);
  registerView(GemItemInfoWnd);
  registerView(GemAdvOpView);
  // Registered under an explicit address, the one by which ScreenManager.getView is asked for this
  // window.
  registerView(GemComposeOpWnd, GemComposeOpWnd.ADDRESS);
  const cells = [GemItemCom, GemEqSlotCom, GemEqCom, GemPosCollectCom, GemSlotOpItemCom];
  const pages = [GemSlotOpCom, GemDisassembleCom, GemAdvComposeCom];
  for (const component of [...cells, ...pages]) factory.register(component.URL, component);
  gemItemComPool.init();
  gemInfoItemComPool.init();
}

/**
 * The arrow function puts off loading the rewards until the loader asks for it, instead of
 * starting it on import.
 */
const loader = areaLoader([['gem', bindUI]], register, [() => loadReward()]);

/** Brings the gems' cells and windows, and the reward cells that show their prices. */
export function load(): Promise<boolean> {
  return loader.run();
}
