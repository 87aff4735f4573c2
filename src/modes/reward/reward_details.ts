import * as equip from '../../equipment/equip';
import { EquipCmpWnd } from '../../equipment/equip/equip_cmp_wnd';
import { EquipInfoWnd } from '../../equipment/equip/equip_info_wnd';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { ScreenManager } from '../../framework/screens';
import * as affbook from '../../gems_crafting/affbook';
import { AffixBookInfoWnd } from '../../gems_crafting/affbook/affix_book_info_wnd';
import * as gem from '../../gems_crafting/gem';
import { GemItemInfoWnd } from '../../gems_crafting/gem/gem_item_info_wnd';
import type { KitObject } from '../../kit/objects/object';
import { DescTipsWnd } from '../../screens/common/desc_tips_wnd';
import { ItemInfoWnd } from '../../screens/common/item_info_wnd';
import { EquipHandler, SpEquipHandler } from './handlers/equip_handlers';
import { AffixBookHandler, GemHandler } from './handlers/gem_handlers';
import { ItemHandler, ResHandler } from './handlers/stock_handlers';
import type { RewardItem } from './reward_item';

/** Opens what explains a reward of this kind. The player only looks: nothing can be used from there. */
export async function handleRewardItemClick(item: RewardItem, cell: KitObject): Promise<void> {
  const { handler } = item;
  const screens = ScreenManager.inst;
  if (handler instanceof ResHandler) {
    await screens.open(ItemInfoWnd.URL, handler.kind, item.ownAmount, item.getDesc(), false);
  } else if (handler instanceof ItemHandler) {
    await screens.open(ItemInfoWnd.URL, handler.item, item.ownAmount, item.getDesc(), false);
  } else if (handler instanceof EquipHandler) {
    await compareWithWorn(handler);
  } else if (handler instanceof SpEquipHandler) {
    if (await equip.load()) await screens.open(EquipInfoWnd.URL, 0, handler.getEq());
  } else if (handler instanceof GemHandler) {
    if ((await equip.load()) && (await gem.load())) await screens.open(GemItemInfoWnd.URL, handler.gem, true);
  } else if (handler instanceof AffixBookHandler) {
    if (await affbook.load()) await AffixBookInfoWnd.open(handler.book, true);
  } else if (item.isEquip || item.isGem) {
    await screens.open(ItemInfoWnd.URL, item.getIconUrl(), 0, item.getDesc(), false, item.name, item.rare);
  } else {
    await screens.openPopup(DescTipsWnd.URL, item.getDetail(), cell);
  }
}

async function compareWithWorn(handler: EquipHandler): Promise<void> {
  if (!(await equip.load())) return;
  const piece = handler.getEq();
  const pos = piece.getAutoPos();
  const worn = EquipMgr.inst.pos2Equip(pos);
  if (worn) await ScreenManager.inst.open(EquipCmpWnd.URL, pos, worn, piece);
  else await ScreenManager.inst.open(EquipInfoWnd.URL, pos, piece);
}
