/*
 * A popup that upgrades one gem, one level at each press. The press only sends the request; the
 * window is bound to the gem, so a new level that arrives in the model redraws the card, the
 * preview and the costs through showLevel. The costs come from the gem's present level each time,
 * so what is shown and what is checked agree.
 */
import { ModelBinding, observes } from '../../../framework/binding';
import { ColorMarkup } from '../../../framework/markup';
import { TipToaster } from '../../../framework/tips';
import { checkCosts, fillCostList } from '../../../modes/reward/reward_lists';
import { UI_gem_levelup_info } from '../../../screen_bindings/gem';
import { onEveryPress, onPress } from '../../../screens/press';
import { Gem } from '../gem';
import { toRewards } from '../gem_levels';
import { GemMgr } from '../gem_mgr';
import { fillGemCard, toggleGemLock } from './gem_card';

/** Raises a gem level by level, and shows each time what the next one costs and gives. */
export class GemUpgradeWnd extends UI_gem_levelup_info {
  /**
   * An empty gem, so that no method has to deal with null before open has set the real one.
   */
  private gem = new Gem();

  override initUI(): void {
    super.initUI();
    this.m_detail_new.parser = ColorMarkup.parse;
    this.closeOnTap(this.m_btn_cancel);
    onEveryPress(this.m_btn_confirm, () => this.upgrade());
    onPress(this.m_chk_lock, () => toggleGemLock(this.gem));
  }

  override async open(gem: Gem): Promise<void> {
    this.gem = gem;
    ModelBinding.bind(this, gem);
    await super.open(gem);
  }

  private get costs(): string[] {
    return this.gem.isMaxLevel() ? [] : toRewards(this.gem.upgradePrice);
  }

  @observes(() => Gem, 'level')
  protected showLevel(level: number): void {
    const { gem } = this;
    fillGemCard(this, gem);
    this.ctr_max_level.selectedIndex = gem.isMaxLevel() ? 1 : 0;
    // The preview is a separate gem with the id 0: at level 4 it describes level 5. The top level
    // has no next one to describe.
    if (!gem.isMaxLevel()) this.m_detail_new.text = Gem.from(gem.getProtoMsg(level + 1)).descWithEcho;
    fillCostList(this.m_list_cost, this.costs);
  }

  @observes(() => Gem, 'lock')
  protected showLock(lock: boolean): void {
    this.m_chk_lock.ctr_button.selectedIndex = lock ? 1 : 0;
  }

  /**
   * True only when the server has carried out the upgrade; the top level and missing resources end
   * it before any request.
   */
  private async upgrade(): Promise<boolean> {
    if (this.gem.isMaxLevel()) {
      TipToaster.inst.tip('已达到最高等级');
      return false;
    }
    if (!checkCosts(this.costs)) return false;
    const done = await GemMgr.inst.autoUpgradeGem(this.gem);
    TipToaster.inst.tip(done ? '升级成功' : '升级失败');
    return done;
  }
}
