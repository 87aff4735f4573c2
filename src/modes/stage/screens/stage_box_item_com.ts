/*
 * Draws the box of a stage's challenge and handles the tap on it. `bind` ties the cell to a
 * `StageBoxItem`, whose changes run `update`; a tap then claims the box or opens a popup with its
 * rewards.
 */
import { confirm, formatStr } from '../../../core/misc/values';
import { ModelBinding, observes } from '../../../framework/binding';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { Leader } from '../../../hero/role/leader';
import { UI_stage_reward_item } from '../../../screen_bindings/home';
import { onPress } from '../../../screens/press';
import { RewardTipsWnd } from '../../reward/results/reward_tips_wnd';
import { StageBoxItem } from '../stage_box_item';

/** A star box: a tap claims it when it is earned, and otherwise shows what it holds. */
export class StageBoxItemCom extends UI_stage_reward_item {
  private box: StageBoxItem | undefined;

  override onConstruct(): void {
    super.onConstruct();
    onPress(this, () => this.openBox());
  }

  bind(box: StageBoxItem | undefined): void {
    // The cell can be given another box, so the former one must stop driving it first.
    ModelBinding.unbindAll(this);
    this.box = box;
    ModelBinding.bind(this, box);
  }

  @observes(() => StageBoxItem, 'rewarded', 'passed')
  protected update(): void {
    const { box } = this;
    // The order matters: a box that is both rewarded and passed must read as done, not as
    // claimable.
    if (box?.rewarded) this.show(2, '已完成');
    else if (box?.passed) this.show(1, '可领取');
    else if (box) this.show(0, formatStr('{0}秒内通关', box.standardSec));
  }

  private show(page: number, text: string): void {
    this.ctr_status.selectedIndex = page;
    this.m_desc.text = text;
  }

  private async openBox(): Promise<void> {
    const { box } = this;
    if (box?.claimable) TipToaster.inst.tip((await claim(box)) ? '领取成功' : '领取失败');
    else if (box) await ScreenManager.inst.openPopup(RewardTipsWnd, box.rewardItems, this);
  }

  protected override cleanUp(): void {
    ModelBinding.unbindAll(this);
    super.cleanUp();
  }
}

async function claim({ stageId, star }: StageBoxItem): Promise<boolean> {
  const { stage } = Leader.inst;
  // The question is asked only when several rewards wait. A no does not cancel: it still claims
  // the box that was tapped.
  const all =
    stage.hasMultiClaimableRwds() &&
    (await confirm('有多个挑战奖励可领取，是否全部领取', '全部领取', '只领这个'));
  return all ? stage.getAllStageStarReward() : stage.getStageStarReward(stageId, star);
}
