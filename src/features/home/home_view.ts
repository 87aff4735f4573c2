import { BattleCom } from '../../battle/views/hud/battle_com';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { insistOn } from '../../core/res/screens';
import { ModelBinding, observes } from '../../framework/binding';
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import type { Button } from '../../kit/controls/button';
import { resultDismissed } from '../../modes/reward/show_result';
import type { RiftCombatCom } from '../../modes/rift/rift_combat_com';
import { UI_map_wnd, UI_rift_skill_wnd, UI_stage_dungeon_choose_wnd } from '../../screen_bindings/common';
import { UI_main_panel } from '../../screen_bindings/home';
import { BATTLE_BG_MUSIC } from '../../screens/audio/consts';
import { SoundMgr } from '../../screens/audio/sound_mgr';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';
import type { RedHintCom } from '../../screens/hint/red_hint_com';
import { setOwnPage } from '../../screens/own_members';
import type { HintNoticeCom } from '../notice/hint_notice_com';
import { homePageKinds } from './home_page_kinds';
import { type HomePage, HomePages, Tab } from './home_pages';
import { lockTabUntil } from './locked_tab';
import { UnlockMgr } from './unlock_mgr';

/** The one view that stays: the player's resources above, the tabs below, and the chosen page between them. */
export class HomeView extends UI_main_panel {
  private readonly pages = new HomePages(homePageKinds, page => this.placePage(page));
  /** Ends when the newest choice of a tab has been followed. */
  private turning: Promise<void> = Promise.resolve();
  /** The page of the chosen tab could not be had, and there was no other tab to go back to. */
  private stranded = false;

  override initUI(): void {
    super.initUI();
    this.leaveTopMargin();
    this.m_gold.bindRes(ResType.T_GOLD);
    this.m_jade.bindRes(ResType.T_JADE);
    this.m_jl.bindRes(ResType.T_JL);
    this.m_coupon.bindRes(ResType.T_COUPON);
    this.m_eng.bindRes(ResType.T_GEM_ENG);
    const tabs: Button[] = [this.m_chk1, this.m_chk2, this.m_chk3, this.m_chk4, this.m_chk5];
    tabs.forEach((tab, index: Tab) => {
      const { hintTypes, func } = homePageKinds[index];
      if (hintTypes) tab.child<RedHintCom>('red_hint')?.addHintTypes(hintTypes(), func);
      if (func) lockTabUntil(tab, func, tab.title);
      else setOwnPage(tab, 'lock', 1);
    });
    HintMgr.inst.addHintListener(HintType.HtEquipFull, this.markFullBag, this);
    this.child<HintNoticeCom>('_notice')?.init();
    this.ctr_page.on('change', this.turn, this);
    this.ctr_combat.on('change', () => {
      if (this.ctr_page.selectedIndex === Tab.Home) this.turn();
    });
    // A tap on the tab that is chosen changes no page.
    this.m_chk3.on('click', () => this.stranded && this.turn());
    this.touchable = false;
  }

  /** Ends when the first page is there. Whoever opens the view lets the player touch it. */
  override async open(): Promise<void> {
    ModelBinding.bind(this, ResourceMgr.inst);
    this.m_boardcast.bind();
    this.m_score.bind();
    await super.open();
    await insistOn(async () => this.disposed || this.pages.show(this.chosenPage));
  }

  /** Broadcasts wait until the player can see them. */
  override setVisible(visible: boolean): void {
    super.setVisible(visible);
    if (visible) this.m_boardcast.bind();
    else this.m_boardcast.unbind();
  }

  /** Ends with the page of the tab, or with nothing when it does not come into view. */
  async turnTo(tab: Tab): Promise<HomePage | null> {
    this.ctr_page.selectedIndex = tab;
    await this.turning;
    const { shown } = this.pages;
    return shown?.kind === tab ? shown.page : null;
  }

  get battleCom(): BattleCom | null {
    return this.children.find(child => child instanceof BattleCom) ?? null;
  }

  getRiftCom(): RiftCombatCom | null {
    return this.battleCom?.m_rift ?? null;
  }

  /** To be called when a battle has begun. Each gets a page of its own. */
  onCombatStart(): void {
    void ScreenManager.inst.close(UI_map_wnd.URL);
    this.pages.drop(Tab.Battle);
    this.ctr_combat.selectedIndex = 1;
    SoundMgr.inst.playBgMusic(BATTLE_BG_MUSIC);
  }

  /** To be called when the battle is over. What it asks the player ends with it. */
  onCombatEnd(): void {
    for (const { URL } of [UI_rift_skill_wnd, UI_stage_dungeon_choose_wnd])
      void ScreenManager.inst.close(URL);
    this.ctr_combat.selectedIndex = 0;
    SoundMgr.inst.stopBgMusic();
    void resultDismissed().then(() => UnlockMgr.inst.showPendingUnlocks());
  }

  /** The screens of some devices are covered at the top. */
  private leaveTopMargin(): void {
    const margin = support.topMargin / 2;
    this.m_top.height += margin;
    this.m_list_holder.height -= margin;
  }

  private get chosenPage(): Tab {
    const tab = this.ctr_page.selectedIndex;
    return tab === Tab.Home && this.ctr_combat.selectedIndex === 1 ? Tab.Battle : tab;
  }

  /** The tab whose page is in view. */
  private get shownTab(): Tab {
    const kind = this.pages.shown?.kind ?? Tab.Home;
    return kind === Tab.Battle ? Tab.Home : kind;
  }

  private turn(): void {
    this.turning = this.followChoice();
  }

  /** Where there is no way on, the tabs go back and the player reads why. */
  private async followChoice(): Promise<void> {
    const chosen = this.chosenPage;
    this.stranded = false;
    if ((await this.pages.show(chosen)) || this.disposed) return;
    this.ctr_page.selectedIndex = this.shownTab;
    this.stranded = this.chosenPage === chosen;
    TipToaster.inst.tip('加载失败，请检查网络');
  }

  /** Pages lie below the bars and everything that floats over them. */
  private placePage(page: HomePage): void {
    if (this.disposed) {
      page.dispose();
      return;
    }
    const holder = this.m_list_holder;
    page.setPosition(holder.x, holder.y);
    page.setSize(holder.width, holder.height);
    page.relations.add(holder, 'whcm');
    this.addChildAt(page, this.childIndex(holder));
  }

  @observes(() => ResourceMgr, 'maxTl')
  protected updateMaxStamina(maximum: number): void {
    this.m_jl.setMaxCnt(maximum);
  }

  private markFullBag(_hint: number, count: number): void {
    setOwnPage(this.m_chk2, 'hint', count > 0 ? 1 : 0);
    this.m_chk2.title = count > 0 ? '装备已满' : '角色';
  }
}
