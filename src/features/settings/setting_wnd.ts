import * as login from '../../core/login';
import { PrivacyDetailWnd } from '../../core/login/privacy_detail_wnd';
import { logoutGame, restartGame } from '../../core/misc/game_control';
import { offerLinks } from '../../core/misc/links';
import { confirm } from '../../core/misc/values';
import { TipToaster } from '../../framework/tips';
import type { Slider } from '../../kit/controls/slider';
import { UI_set_wnd } from '../../screen_bindings/common';
import { onPress } from '../../screens/press';
import { SettingsMgr } from './settings_mgr';

/** Every change acts at once, and is kept when the window closes. */
export class SettingWnd extends UI_set_wnd {
  private reading = false;

  override initUI(): void {
    super.initUI();
    this.initLevel(this.m_music_value, 'musicLevel');
    this.initLevel(this.m_sound_value, 'soundLevel');
    this.initSwitches();
    if (!offerLinks(this.m_qq)) this.height = this.m_qq.y;
    onPress(this.m_btn1, () => this.read(PrivacyDetailWnd.openTermsWnd));
    onPress(this.m_btn2, () => this.read(PrivacyDetailWnd.openPrivacyWnd));
    onPress(this.m_btn_logout, () => leave('确定退出当前账号吗？', logoutGame));
    onPress(this.m_btn_restart, () =>
      leave('该操作将重启游戏并进入选择角色界面，不会退出当前账号，确定吗？', restartGame),
    );
  }

  override async close(): Promise<void> {
    await super.close();
    SettingsMgr.inst.save();
  }

  /** One text at a time: the end of the first would take away the package that the second is built from. */
  private async read(open: () => Promise<void>): Promise<void> {
    if (this.reading) return;
    this.reading = true;
    await showText(open).finally(() => {
      this.reading = false;
    });
  }

  private initLevel(slider: Slider, name: 'musicLevel' | 'soundLevel'): void {
    slider.value = SettingsMgr.inst[name];
    slider.on('change', () => {
      SettingsMgr.inst[name] = slider.value;
    });
  }

  private initSwitches(): void {
    const switches = [
      [this.ctr_hide_dmg, 'hideDmgPopup'],
      [this.ctr_hide_non_dmg, 'hideNonDmgPopup'],
      [this.ctr_hide_fly_eff, 'hideFlyEff'],
      [this.ctr_hide_hit_eff, 'hideHitEff'],
      [this.ctr_hide_indicator, 'hideIndicator'],
      [this.ctr_big_measure_num, 'bigMeasureNum'],
    ] as const;
    for (const [controller, name] of switches) {
      controller.selectedIndex = SettingsMgr.inst[name] ? 1 : 0;
      controller.on('change', () => {
        SettingsMgr.inst[name] = controller.selectedIndex === 1;
      });
    }
  }
}

/** The client begins anew without closing the window. */
async function leave(question: string, go: () => Promise<void>): Promise<void> {
  if (!(await confirm(question))) return;
  SettingsMgr.inst.save();
  await go();
}

/** The long texts stand in the package of the login, which is gone after it. */
async function showText(open: () => Promise<void>): Promise<void> {
  if (!(await login.load())) {
    TipToaster.inst.tip('加载失败，请检查网络');
    return;
  }
  await open();
  login.unload();
}
