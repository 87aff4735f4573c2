/*
 * Puts together the role page and connects it to the equipment and gem managers. `init` attaches
 * the worn slots, the hero panel, the bag lists, the red dots, the gem tab's lock and the buttons.
 * Binding to the two managers then lets the observer methods keep the wear buttons and the gem
 * echo line in step with the models. `init` itself loads nothing for the lists; `onFocus` does
 * that through `BagLists`.
 */
import { refusedInRift } from '../../../battle/rift_ban';
import type { HomePage } from '../../../features/home/home_pages';
import { lockTabUntil } from '../../../features/home/locked_tab';
import { UnlockFuncId } from '../../../features/home/unlock_func_id';
import { ModelBinding, observes } from '../../../framework/binding';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { GemMgr } from '../../../gems_crafting/gem/gem_mgr';
import { GemAdvOpView } from '../../../gems_crafting/gem/workshop/gem_adv_op_view';
import { Leader } from '../../../hero/role/leader';
import { RolePropWnd } from '../../../hero/role/sheet/role_prop_wnd';
import { build } from '../../../kit/packages/binding';
import { UI_bag_com } from '../../../screen_bindings/home';
import { HintType } from '../../../screens/hint/hint_type';
import { onPress } from '../../../screens/press';
import { bindWornSlots } from '../../equip/cells/equip_com';
import { EquipMgr } from '../../equip/equip_mgr';
import { EquipAffixWnd } from '../../equip/windows/equip_affix_wnd';
import { EquipSoldWnd } from '../../equip/windows/equip_sold_wnd';
import { offerBagExpansion } from './bag_expansion';
import { BagLists } from './bag_lists';
import { HeroPanel } from './hero_panel';

/** The role page of the main window: the hero among the pieces that he wears, and below him his bag. */
export class BagCom extends UI_bag_com implements HomePage {
  static override create(): BagCom {
    return build(BagCom.URL, BagCom);
  }

  /**
   * Undefined until `init` has run; the optional call in `onFocus` then skips the lists and still
   * fetches the gems.
   */
  private lists?: BagLists;

  init(): void {
    bindWornSlots(this);
    new HeroPanel(this.m_prop);
    this.lists = new BagLists(this);
    this.m_gem.init();
    this.m_chk_equip.m_red_hint.addHintType(HintType.HtEqUpHint);
    this.m_chk_gem.m_red_hint.addHintTypes(GemMgr.inst.getAllHintTypes());
    lockTabUntil(this.m_chk_gem, UnlockFuncId.GEM, '宝石', '{0}关开启');
    this.connectButtons();
    // One call binds one model, and the observers below watch two.
    for (const model of [EquipMgr.inst, GemMgr.inst]) ModelBinding.bind(this, model);
  }

  async onFocus(): Promise<void> {
    // The loose gems make the red dot of their tab.
    await Promise.all([this.lists?.refresh(), GemMgr.inst.fetchRoleGems()]);
  }

  private connectButtons(): void {
    const screens = ScreenManager.inst;
    onPress(this.m_btn_prop, () => screens.open(RolePropWnd, Leader.inst.playerChar));
    // Passes the index of the bag page in view: 0 for pieces, 1 for gems, 2 for items.
    onPress(this.m_btn_affix, () => screens.open(EquipAffixWnd, this.ctr_bag.selectedIndex));
    onPress(this.m_btn_wear1, () => switchWear(1));
    onPress(this.m_btn_wear2, () => switchWear(2));
    onPress(this.m_btn_equip_sold, () => screens.open(EquipSoldWnd));
    onPress(this.m_btn_add, offerBagExpansion);
    onPress(this.m_btn_gem_add, () => GemMgr.inst.autoChangeGem());
    onPress(this.m_btn_gem_illustrate, () => GemAdvOpView.open());
  }

  /**
   * The selection is derived from the worn set's id, so an id other than 1 or 2 leaves both
   * buttons unselected.
   */
  @observes(() => EquipMgr, 'curWearId')
  protected markWear(wearId: number): void {
    this.m_btn_wear1.selected = wearId === 1;
    this.m_btn_wear2.selected = wearId === 2;
  }

  /**
   * The echo counts hundredths of a percent: 250 is shown as 250 and as 2.50%.
   */
  @observes(() => GemMgr, 'echoVal')
  protected showGemEcho(echo: number): void {
    this.m_gem_echo.text = `宝石增辉：${Math.round(echo)}  基础属性加成：${(echo / 100).toFixed(2)}%`;
  }
}

/**
 * Asks for nothing when the rift ban refuses or when the set is worn already. The tip waits for
 * the manager's answer, because the switch can fail.
 */
async function switchWear(wearId: number): Promise<void> {
  if (refusedInRift() || wearId === EquipMgr.inst.curWearId) return;
  const done = await EquipMgr.inst.switchEquipWear(wearId);
  TipToaster.inst.tip(done ? `已切换至装备方案${wearId}` : '切换失败');
}
