import { ask } from '../../core/misc/dialogs';
import { ColorMarkup } from '../../framework/markup';
import { ScreenManager } from '../../framework/screens';
import { UI_func_res_confirm } from '../../screen_bindings/common';
import { Answer } from '../answer';
import { outside, type RewardCell, type RewardItem } from './outside';

/** Asks whether the player wants to give several things for something. What he lacks is only marked. */
export class FuncResConfirmWnd extends UI_func_res_confirm {
  private readonly answer = new Answer<[accepted: boolean]>(false);
  private costs: readonly RewardItem[] = [];

  static async confirm(header: string, title: string, costs: readonly RewardItem[]): Promise<boolean> {
    if (!(await outside.rewards?.load())) return false;
    const [accepted] = await ask<[boolean]>(FuncResConfirmWnd.URL, [false], header, title, costs);
    return accepted;
  }

  override initUI(): void {
    super.initUI();
    this.m_title.parser = ColorMarkup.parse;
    this.m_acceptBtn.on('click', () => this.finish(true));
    this.m_cancelBtn.on('click', () => this.finish(false));
    this.m_list_cost.pool = outside.rewards?.smallRewardItemComPool ?? null;
    this.m_list_cost.renderItem = (index, cell: RewardCell) => {
      cell.fillReward(this.costs[index]);
      cell.setCostMode();
    };
  }

  override async open(
    header: string,
    title: string,
    costs: readonly RewardItem[],
    callback?: (accepted: boolean) => void,
  ): Promise<void> {
    this.answer.promise(callback);
    await super.open(header, title, costs, callback);
    this.costs = costs;
    this.m_header.text = header;
    this.m_title.text = title;
    this.m_list_cost.itemCount = costs.length;
  }

  private finish(accepted: boolean): void {
    this.answer.choose(accepted);
    void ScreenManager.inst.closeView(this);
  }

  override async close(): Promise<void> {
    await super.close();
    this.answer.give();
  }
}
