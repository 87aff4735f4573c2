// What the player reads when he has too little of something, and the way to the shop.
import { BagMgr } from '../../equipment/bag/bag_mgr';
import { UnlockFuncId } from '../../features/home/unlock_func_id';
import { UnlockMgr } from '../../features/home/unlock_mgr';
import { format } from '../../framework/text';
import { TipToaster } from '../../framework/tips';
import type { RewardItem } from '../../modes/reward/reward_item';
import { ResType } from '../player/res_type';
import { ResourceMgr } from '../player/resource_mgr';
import type { Cost } from './dialogs';
import { outside } from './outside';
import { confirm } from './values';

export type CostItem = Pick<RewardItem, 'id' | 'name' | 'isGem' | 'isResource'>;

function tipShortage(name: string): void {
  TipToaster.inst.tip(format('{0}数量不足', name));
}

/** `openShopDirect` opens the shop's window over the present screen, else the way leads to the shop page. */
export function tipsAmountNotEnough(what: Cost | CostItem, openShopDirect = true): void {
  if (typeof what === 'object') {
    if (what.isGem) tipShortage(what.name);
    else tipsAmountNotEnough(what.isResource ? Number(what.id) : what.id, openShopDirect);
  } else if (what === ResType.T_JADE) {
    void confirmJadeNotEnoughAndGotoRecharge(undefined, openShopDirect);
  } else if (what === ResType.T_COUPON) {
    void confirmCouponNotEnoughAndGotoRecharge(undefined, openShopDirect);
  } else if (typeof what === 'number') {
    tipShortage(ResourceMgr.resType2Name(what));
  } else {
    const item = BagMgr.inst.getItem(what);
    if (item) tipShortage(item.name);
  }
}

export async function confirmJadeNotEnoughAndGotoRecharge(
  text = '你的钻石不足！',
  openShopDirect = true,
): Promise<void> {
  if (!(await offerShop(text, '去兑换'))) return;
  if (openShopDirect) await outside.shop?.openJadeWnd();
  else await outside.shop?.focusJadeSection();
}

async function confirmCouponNotEnoughAndGotoRecharge(
  text = '你的辰汐刻印不足！',
  openShopDirect = true,
): Promise<void> {
  if (!(await offerShop(text, '去购买'))) return;
  if (openShopDirect) await outside.shop?.openCouponWnd();
  else await outside.shop?.focusCouponSection();
}

/** Whether the player wants to go there; before the shop opens he is only told what he lacks. */
async function offerShop(text: string, goLabel: string): Promise<boolean> {
  if (UnlockMgr.inst.checkUnlock(UnlockFuncId.SHOP)) return confirm(text, goLabel, '返回');
  TipToaster.inst.tip(text);
  return false;
}
