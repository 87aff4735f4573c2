/*
 * Shows the rewards of a dungeon floor, the extra ones beside them, the time taken and a line
 * about the time limit. `open` brings up the window, fills both lists and the texts, and then
 * leaves the closing to the count-down of the flow, 10 seconds after the win transition.
 */
import { duration, format } from '../../../framework/text';
import { TipToaster } from '../../../framework/tips';
import { Leader } from '../../../hero/role/leader';
import { UI_dungeon_reward_view } from '../../../screen_bindings/reward';
import type { Dungeon } from '../../stage/dungeons/dungeon';
import type { RewardItem } from '../reward_item';
import { resultOf } from './result_flow';

/** The end of a dungeon floor. */
export class DungeonRewardView extends resultOf(UI_dungeon_reward_view) {
  override initUI(): void {
    super.initUI();
    this.m_btn_lock.on('click', () => TipToaster.inst.tip('解锁#cy霜岚徽章#n获取额外奖励'));
  }

  override async open(
    items: readonly RewardItem[],
    extraItems: readonly RewardItem[],
    finishSec: number,
    dunId: number,
    done?: () => void,
  ): Promise<void> {
    await this.begin(done);
    this.ctr_exp.selectedIndex = extraItems.length > 0 ? 1 : 0;
    this.flow.display(this.m_list_item, items);
    this.flow.display(this.m_list_vip, extraItems);
    this.m_record.text = format('完成时间：{0}', duration(finishSec, 'hms'));
    // When the floor is not found, the hint keeps the text it already has.
    const floor = Leader.inst.dungeon.getDungeon(dunId);
    if (floor) this.m_unlock_hint.text = describeChallenge(floor);
    await this.flow.closeAfter(this.tra_win, 10, '{0}秒后返回');
  }
}

/**
 * A time equal to the limit is already too slow: with a limit of 60, a pass in 60 gets the plain
 * text and one in 59 the text about doubled rewards.
 */
function describeChallenge({ lastPassTime, timeLimit, next }: Dungeon): string {
  if (lastPassTime >= timeLimit) return '挑战完成';
  return next?.newUnlock ? '限时挑战成功，获得双倍奖励，解锁下一层！' : '限时挑战成功，获得双倍奖励！';
}
