/*
 * Leads the player through buying the next bag level: look up its row, ask, check the cost, buy,
 * and report the result. Each failed step before the purchase ends the function without a request.
 */
import { Data } from '../../../core/config/data';
import { TipToaster } from '../../../framework/tips';
import { checkCosts } from '../../../modes/reward/reward_lists';
import { FuncResConfirmWnd } from '../../../screens/common/func_res_confirm_wnd';
import { EquipMgr } from '../../equip/equip_mgr';

/** Offers more places for pieces, and buys them if the player agrees and can pay. */
export async function offerBagExpansion(): Promise<void> {
  const manager = EquipMgr.inst;
  const { curRoleEqBagLv: level, maxRoleEqBagLv: highest, maxRoleEquipCnt: places } = manager;
  const next = Data.bag_level.get(level + 1);
  // A missing row below the highest level gets a tip of its own, since it is the configuration
  // that lacks it.
  if (level >= highest || !next) {
    TipToaster.inst.tip(level >= highest ? '背包已扩展至最大容量' : '配置错误');
    return;
  }
  // The gain is the difference of two table sizes, added to the current places: sizes 100 and 120
  // with 130 places give 130→150.
  const gain = next.size - (Data.bag_level.get(level)?.size ?? 0);
  const question = `是否要扩充装备背包容量？\n${places}→${places + gain}`;
  // The cost is checked after the player agrees.
  if (!(await FuncResConfirmWnd.confirm('背包扩充', question, next.cost)) || !checkCosts(next.cost)) return;
  const done = await manager.extendRoleBagSize();
  TipToaster.inst.tip(done ? `扩充成功！当前装备背包容量为：${manager.maxRoleEquipCnt}` : '扩充失败');
}
