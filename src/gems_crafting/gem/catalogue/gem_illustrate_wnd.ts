/*
 * Lists the catalogue of gem previews, leaving out those that fit only the off hand while a
 * two-handed weapon is worn; a tap opens the preview.
 */
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { EquipPos } from '../../../equipment/equip/positions';
import { UI_gem_illustrate_wnd } from '../../../screen_bindings/gem';
import { fillGemList } from '../cells/gem_item_com';
import { buildCatalogue } from './catalogue';
import { GemItemInfoWnd } from './gem_item_info_wnd';

/** Shows the player which gems there are to be found. */
export class GemIllustrateWnd extends UI_gem_illustrate_wnd {
  override async open(): Promise<void> {
    const weapon = EquipMgr.inst.curWear?.getEquipByPos(EquipPos.MainHand);
    // With no weapon the negation gives true, so an empty main hand counts as a free off hand.
    fillGemList(this.m_list_gem, buildCatalogue(!weapon?.isDoubleHand), GemItemInfoWnd.open);
    await super.open();
  }
}
