import { TipToaster } from '../../framework/tips';
import type { ActItem } from './act_item';
import { ActivityMgr } from './activity_mgr';

const NOT_FINISHED = 11010;

/** Asks for an item's reward, and tells the player when the server refuses. */
export async function claim({ actId, id }: ActItem): Promise<void> {
  const code = await ActivityMgr.inst.getActItemReward(actId, id);
  if (code !== 0) TipToaster.inst.tip(code === NOT_FINISHED ? '未满足领取条件' : '兑换失败');
}
