/*
 * Shows a header, a title and a list of costs and waits for yes or no. `confirm` is the way in: it
 * loads the reward package, opens the window through `ask` and unpacks the answer. Inside, `open`
 * registers the callback and fills the controls, and the buttons finish the answer.
 */
import { ask } from '../../core/misc/dialogs';
import { ColorMarkup } from '../../framework/markup';
import * as reward from '../../modes/reward';
import type { Reward } from '../../modes/reward/reward_center';
import { fillCostList } from '../../modes/reward/reward_lists';
import { UI_func_res_confirm } from '../../screen_bindings/common';
import { Answer } from '../answer';

/** Asks whether the player wants to give several things for something. What he lacks is only marked. */
export class FuncResConfirmWnd extends UI_func_res_confirm {
  /**
   * Closing the window without a choice counts as a no.
   */
  private readonly answer = new Answer<[accepted: boolean]>(this, false);

  static async confirm(header: string, title: string, costs: readonly Reward[]): Promise<boolean> {
    // If loading fails, no window opens and the caller gets the same false as for a refusal.
    if (!(await reward.load())) return false;
    const [accepted] = await ask(FuncResConfirmWnd, [false], header, title, costs);
    return accepted;
  }

  override initUI(): void {
    super.initUI();
    this.m_title.parser = ColorMarkup.parse;
    this.m_acceptBtn.on('click', () => this.answer.finish(true));
    this.m_cancelBtn.on('click', () => this.answer.finish(false));
  }

  override async open(
    header: string,
    title: string,
    costs: readonly Reward[],
    callback?: (accepted: boolean) => void,
  ): Promise<void> {
    this.answer.promise(callback);
    await super.open(header, title, costs, callback);
    this.m_header.text = header;
    this.m_title.text = title;
    // Comes after the package has been loaded by `confirm`; opening the window directly skips that
    // step.
    fillCostList(this.m_list_cost, costs);
  }
}
