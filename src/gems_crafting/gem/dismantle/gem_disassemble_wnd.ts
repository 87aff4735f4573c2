/*
 * A popup that shows one gem with its returns and, on confirmation, sends the request to dismantle
 * it. The same request serves both outcomes; whether the gem has been upgraded decides the page,
 * the returns and the checks before it. A failure leaves the window open, success closes it, and
 * callers of the static open wait for that closing.
 */
import { ask } from '../../../core/misc/dialogs';
import { confirm } from '../../../core/misc/values';
import { EPIC } from '../../../equipment/equip/rarities';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { fillRewardList } from '../../../modes/reward/reward_lists';
import { UI_gem_sold_info } from '../../../screen_bindings/gem';
import { Answer } from '../../../screens/answer';
import { setOwnPage } from '../../../screens/own_members';
import { onPress } from '../../../screens/press';
import { fillGemCard } from '../detail/gem_card';
import type { Gem } from '../gem';
import { toRewards } from '../gem_levels';
import { GemMgr } from '../gem_mgr';

/** One gem with what it returns: an upgraded one goes back to its first level, any other is destroyed. */
export class GemDisassembleWnd extends UI_gem_sold_info {
  /** Ends when the window has closed. */
  static async open(gem: Gem): Promise<void> {
    await ask(GemDisassembleWnd, [], gem);
  }

  private readonly answer = new Answer<[]>(this);

  override initUI(): void {
    super.initUI();
    this.m_chk_lock.visible = false;
    this.closeOnTap(this.m_btn_cancel);
  }

  override async open(gem: Gem, onClosed?: () => void): Promise<void> {
    this.answer.promise(onClosed);
    this.ctr_type.selectedIndex = 1;
    // A gem found at level 1 and now at level 4 gets page 0; one still at the level where it was
    // found gets page 1.
    setOwnPage(this, '_destroys', gem.isUpgraded ? 0 : 1);
    fillGemCard(this, gem, gem.desc);
    fillRewardList(this.m_list_reward, toRewards(gem.disassembleReturn).reverse());
    // Bound here and not in initUI, because the handler needs the gem of this opening.
    onPress(this.m_btn_sold, () => this.dismantle(gem));
    await super.open(gem, onClosed);
  }

  private async dismantle(gem: Gem): Promise<void> {
    if (gem.wearPos > 0) return TipToaster.inst.tip('回退前请先卸下宝石');
    // Only a gem that would be destroyed needs these checks; an upgraded one survives, so neither
    // its lock nor its rarity stops it.
    if (!gem.isUpgraded) {
      if (gem.lock) return TipToaster.inst.tip('宝石已锁定');
      if (gem.rare >= EPIC && !(await confirm('宝石分解将摧毁宝石，确认分解？'))) return;
    }
    if (!(await GemMgr.inst.disassemble(gem))) return TipToaster.inst.tip('操作失败');
    TipToaster.inst.tip('回退成功');
    await ScreenManager.inst.closeView(this);
  }
}
