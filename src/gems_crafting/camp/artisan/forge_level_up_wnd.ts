/*
 * Shows the price and the hero level for the artisan's next level, and buys it on request.
 * ForgeMgr raises its observable level after a successful request, which redraws the open window
 * through showLevel, so levelUp itself only reports the outcome.
 */
import { formatStr } from '../../../core/misc/values';
import { ModelBinding, observes } from '../../../framework/binding';
import { TipToaster } from '../../../framework/tips';
import { Leader } from '../../../hero/role/leader';
import { checkCosts, fillCostList } from '../../../modes/reward/reward_lists';
import { UI_artisan_levelup_wnd } from '../../../screen_bindings/camp';
import { onPress } from '../../../screens/press';
import { ForgeMgr } from './forge_mgr';

const HIGHEST = '已达最大等级';

/** Raises the artisan's level, for materials and once the hero is far enough. */
export class ForgeLevelUpWnd extends UI_artisan_levelup_wnd {
  override initUI(): void {
    super.initUI();
    this.closeOnTap(this.m_cancelBtn);
    onPress(this.m_acceptBtn, levelUp);
  }

  override async open(): Promise<void> {
    // The binding also brings the first drawing; open fills in nothing itself.
    ModelBinding.bind(this, ForgeMgr.inst);
    await super.open();
  }

  @observes(() => ForgeMgr, 'level')
  protected showLevel(level: number): void {
    const forge = ForgeMgr.inst;
    const next = formatStr('升级到工匠等级{0}\n需要角色等级{1}', level + 1, forge.getLevelupCondition());
    this.ctr_max.selectedIndex = forge.isMaxLevel ? 1 : 0;
    this.m_title.text = forge.isMaxLevel ? HIGHEST : next;
    fillCostList(this.m_list_cost, forge.isMaxLevel ? [] : forge.getLevelUpNeeds());
  }
}

async function levelUp(): Promise<void> {
  const forge = ForgeMgr.inst;
  if (forge.isMaxLevel) return TipToaster.inst.tip(HIGHEST);
  if (Leader.inst.level < forge.getLevelupCondition()) return TipToaster.inst.tip('角色等级不足！');
  if (!checkCosts(forge.getLevelUpNeeds())) return;
  // The level is read after the request has finished, so the tip names the new one.
  TipToaster.inst.tip((await forge.levelUp()) ? `升级成功！当前工匠等级${forge.level}` : '升级失败');
}
