/*
 * Offers one step up for the exploring party and compares an hour's yield on both sides of it. The
 * content follows CampMgr's exploreLevel through the binding made in open, so a raised level turns
 * the window to the next step, or closes it at the highest.
 */
import { formatStr } from '../../../core/misc/values';
import { ModelBinding, observes } from '../../../framework/binding';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { checkCosts, fillCostList, fillRewardList } from '../../../modes/reward/reward_lists';
import { UI_explore_levelup_wnd } from '../../../screen_bindings/camp';
import { onPress } from '../../../screens/press';
import { CampMgr } from '../camp_mgr';
import { explorePrice, exploreYield } from './explore_levels';

/** Raises the level of the exploring party, and shows what an hour brings before and after. */
export class ExploreUpgradeWnd extends UI_explore_levelup_wnd {
  override initUI(): void {
    super.initUI();
    this.closeOnTap(this.m_cancelBtn);
    onPress(this.m_acceptBtn, () => this.levelUp());
  }

  override async open(): Promise<void> {
    ModelBinding.bind(this, CampMgr.inst);
    await super.open();
  }

  /** The highest level may come before or after the answer that has brought it. */
  @observes(() => CampMgr, 'exploreLevel')
  protected showLevel(level: number): void {
    if (CampMgr.inst.isMaxExploreLevel) return void ScreenManager.inst.closeView(this);
    this.m_title.text = formatStr('是否升级到探索等级{0}？', level + 1);
    // At level 4 this is the price of the step to 5, followed by an hour's yield at 4 and at 5.
    fillCostList(this.m_list_cost, explorePrice(level));
    fillRewardList(this.m_list_now, exploreYield(level));
    fillRewardList(this.m_list_new, exploreYield(level + 1));
  }

  private async levelUp(): Promise<void> {
    const camp = CampMgr.inst;
    if (camp.isMaxExploreLevel) return TipToaster.inst.tip('已达到最高探险等级');
    // Worked out before the request: exploreLevel may already have risen when the answer is in,
    // and adding 1 then would name a level too high.
    const next = camp.exploreLevel + 1;
    if (!checkCosts(explorePrice(camp.exploreLevel))) return;
    TipToaster.inst.tip((await camp.exploreLevelUp()) ? `升级成功！当前探险等级${next}` : '升级失败');
  }
}
