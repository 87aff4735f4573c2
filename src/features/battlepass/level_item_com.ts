/*
 * Fills one row of a track's list with the three rewards of a level and turns taps into claims.
 * bindData points a pooled cell at a track and level and observes the reward models, whose status
 * changes then set the pages. A tap on a waiting reward is passed on to the row, which claims the
 * whole level through the track; a tap on another reward explains what it lacks or shows its
 * details.
 */
import { formatStr } from '../../core/misc/values';
import { ModelBinding, observes } from '../../framework/binding';
import { ObjectPool } from '../../framework/pool';
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import { build } from '../../kit/packages/binding';
import { handleRewardItemClick } from '../../modes/reward/reward_details';
import type { RewardItem } from '../../modes/reward/reward_item';
import type { RewardItemCom } from '../../modes/reward/reward_item_com';
import { UI_level_reward_item } from '../../screen_bindings/battlepass';
import { DescTipsWnd } from '../../screens/common/desc_tips_wnd';
import { onPress } from '../../screens/press';
import type { BattlePass } from './battle_pass';
import { BattlePassMgr } from './battle_pass_mgr';
import { BpLevelData, BpRwdStatus, Tier } from './bp_level_data';

/** Why the player cannot have it yet. */
function noteOn({ status, tier, level }: BpLevelData): string {
  if (status === BpRwdStatus.UNFINISHED) return formatStr('#cr需要战令等级{0}级#n', level);
  // Waiting and claimed rewards need no note, and the empty text sends a tap on a claimed one to
  // the item's details.
  if (status !== BpRwdStatus.LOCKED) return '';
  return tier === Tier.Advanced ? '#co激活高级战令后解锁#n' : '#ce33c64激活典藏战令后解锁#n';
}

/** The three rewards of one level. A tap claims all of them that wait. */
export class LevelItemCom extends UI_level_reward_item {
  static override create(): LevelItemCom {
    return build(LevelItemCom.URL, LevelItemCom);
  }

  private track: BattlePass | null = null;
  private level = 0;

  override onConstruct(): void {
    super.onConstruct();
    onPress(this, () => this.claim());
  }

  bindData(track: BattlePass, level: number): void {
    // A reused cell may still observe the level it showed before, whose changes would go on
    // redrawing this row.
    ModelBinding.unbindAll(this);
    this.track = track;
    this.level = level;
    this.m_title.title = String(level);
    const cells = [this.m_item1, this.m_item2, this.m_item3];
    for (const data of this.rewards) {
      // The tiers are numbered 0 to 2 and so serve as indexes of the cells.
      const cell = cells[data.tier];
      cell.visible = data.reward !== '';
      if (cell.visible) cell.fillReward(data.reward);
      cell.enableOnClick(true, item => void this.onRewardTapped(data, item, cell));
      ModelBinding.bind(this, data);
    }
  }

  private get rewards(): readonly BpLevelData[] {
    // Level 1 is levels[0]. Before bindData there is no track, and the result is empty.
    return this.track?.levels[this.level - 1] ?? [];
  }

  @observes(() => BpLevelData, 'status')
  protected showStatus(): void {
    // A change of one status sets the pages of all tiers anew from the current rewards.
    const controllers = [this.ctr_status1, this.ctr_status2, this.ctr_status3];
    for (const { tier, status } of this.rewards) controllers[tier].selectedIndex = status;
  }

  private async onRewardTapped(data: BpLevelData, item: RewardItem, cell: RewardItemCom): Promise<void> {
    const note = noteOn(data);
    // Clicking the row sends the claim through the same press handler, and the level's other
    // waiting rewards come with it.
    if (data.canGetReward) this.click();
    else if (note) await ScreenManager.inst.openPopup(DescTipsWnd, `${item.getDetail()}\n\n${note}`, cell);
    else await handleRewardItemClick(item, cell);
  }

  private async claim(): Promise<void> {
    // An unlocked tier without a reward does not count, so a level with nothing to give sends no
    // request.
    if (this.rewards.some(data => data.canGetReward)) {
      if (!(await this.track?.getReward(this.level))) TipToaster.inst.tip('领取失败');
    } else if (this.level > BattlePassMgr.inst.level) {
      // At pass level 5 a tap on level 8 ends here; a reached level with nothing left to claim
      // stays silent.
      TipToaster.inst.tip('战令等级不足');
    }
  }

  resetOnReturnToPool(): boolean {
    // An idle cell in the pool must not go on following the rewards it last showed.
    ModelBinding.unbindAll(this);
    return true;
  }
}

export const levelItemComPool = new ObjectPool(10, LevelItemCom.create);
