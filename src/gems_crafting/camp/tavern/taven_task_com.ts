/*
 * Draws one tavern task and claims its reward on a press. bindTask() fills in what is fixed for
 * the task and then binds the cell, after which changes of cnt and st reach showProgress() and
 * showState().
 */
import { ModelBinding, observes } from '../../../framework/binding';
import { ColorMarkup } from '../../../framework/markup';
import { TipToaster } from '../../../framework/tips';
import { fillRewardList } from '../../../modes/reward/reward_lists';
import { UI_tavern_item } from '../../../screen_bindings/camp';
import { setOwnText } from '../../../screens/own_members';
import { onPress } from '../../../screens/press';
import { CampMgr } from '../camp_mgr';
import { Task, TaskSt } from './task';

/** One task with its progress, its rewards and the button that claims them. */
export class TavenTaskCom extends UI_tavern_item {
  private task: Task | null = null;

  override onConstruct(): void {
    super.onConstruct();
    this.m_desc.parser = ColorMarkup.parse;
    onPress(this.m_btn_reward, () => this.claim());
  }

  bindTask(task: Task): void {
    // A cell may be given another task later; without this it would go on following the previous
    // one too.
    ModelBinding.unbindAll(this);
    // Must come before the binding, since showProgress() takes the target from this.task.
    this.task = task;
    this.m_desc.text = task.desc;
    this.m_btn_reward.m_red_hint.removeAllHint();
    this.m_btn_reward.m_red_hint.addHintType(task.hintType);
    fillRewardList(this.m_list_reward, task.rewards);
    ModelBinding.bind(this, task);
  }

  @observes(() => Task, 'cnt')
  protected showProgress(count: number): void {
    this.m_pro.max = this.task?.max ?? 0;
    // Progress beyond the target is cut off: 7 with a target of 5 shows as 5/5.
    this.m_pro.value = Math.min(count, this.m_pro.max);
    setOwnText(this, '_count', `${this.m_pro.value}/${this.m_pro.max}`);
  }

  @observes(() => Task, 'st')
  protected showState(state: TaskSt): void {
    this.ctr_daily.selectedIndex = state;
  }

  private async claim(): Promise<void> {
    // A cell without a task also ends here, as undefined is not FINISHED.
    if (this.task?.st !== TaskSt.FINISHED) TipToaster.inst.tip('未完成委托');
    else if (!(await CampMgr.inst.getTaskRwd(this.task.id))) TipToaster.inst.tip('领取失败');
  }
}
