/*
 * Picks the window that explains a tapped reward by the class of its handler, and falls back to
 * the reward's own flags and finally to a plain popup. RewardItemCom calls it on a tap, unless the
 * cell has a callback of its own. Where a window belongs to another area, that area is loaded
 * first, and a failed load ends the tap without opening anything.
 */
import { ItemInfoWnd } from '../../equipment/bag/windows/item_info_wnd';
import * as equip from '../../equipment/equip';
import { showAgainstWorn } from '../../equipment/equip/windows/equip_cmp_wnd';
import { EquipInfoWnd } from '../../equipment/equip/windows/equip_info_wnd';
import { ScreenManager } from '../../framework/screens';
import * as affbook from '../../gems_crafting/affbook';
import { AffixBookInfoWnd } from '../../gems_crafting/affbook/screens/affix_book_info_wnd';
import * as gem from '../../gems_crafting/gem';
import { GemItemInfoWnd } from '../../gems_crafting/gem/catalogue/gem_item_info_wnd';
import type { KitObject } from '../../kit/objects/object';
import { DescTipsWnd } from '../../screens/common/desc_tips_wnd';
import { EquipHandler, SpEquipHandler } from './handlers/equip_handlers';
import { AffixBookHandler, GemHandler } from './handlers/gem_handlers';
import { ItemHandler, ResHandler } from './handlers/stock_handlers';
import type { RewardItem } from './reward_item';

/** Opens what explains a reward of this kind. The player only looks: nothing can be used from there. */
export async function handleRewardItemClick(item: RewardItem, cell: KitObject): Promise<void> {
  const { handler } = item;
  const screens = ScreenManager.inst;
  if (handler instanceof ResHandler) {
    await screens.open(ItemInfoWnd, handler.kind, item.ownAmount, item.getDesc(), false);
  } else if (handler instanceof ItemHandler) {
    await screens.open(ItemInfoWnd, handler.item, item.ownAmount, item.getDesc(), false);
  } else if (handler instanceof EquipHandler) {
    // The load is awaited before getEq() is called, so the piece to compare is only asked for once
    // the area is there.
    if (await equip.load()) await showAgainstWorn(handler.getEq());
  } else if (handler instanceof SpEquipHandler) {
    if (await equip.load()) await EquipInfoWnd.open(null, handler.getEq());
  } else if (handler instanceof GemHandler) {
    // Both areas are needed; when the first fails, the second is not even requested.
    if ((await equip.load()) && (await gem.load())) await GemItemInfoWnd.open(handler.gem);
  } else if (handler instanceof AffixBookHandler) {
    if (await affbook.load()) await AffixBookInfoWnd.open(handler.book, true);
  } else if (item.isEquip || item.isGem) {
    // Equipment or gems whose handler is none of the classes above: no held amount applies, so 0
    // is passed, and picture, name and rarity come from the reward itself.
    await screens.open(ItemInfoWnd, item.getIconUrl(), 0, item.getDesc(), false, item.name, item.rare);
  } else {
    await screens.openPopup(DescTipsWnd, item.getDetail(), cell);
  }
}
