/*
 * Ties the packages `home` and `help` to the classes that bring their screens to life. `load` runs
 * the one shared loader, whose callback registers windows as views and smaller components with the
 * factory.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import { factory } from '../../kit/packages/factory';
import { UI_btn_level_txt_com, UI_char_com } from '../../screen_bindings/common';
import { bindUI as bindHelp } from '../../screen_bindings/help';
import { bindUI as bindHome } from '../../screen_bindings/home';
import { BroadcastCom } from './broadcast_com';
import { GiftCodeWnd } from './gift_code_wnd';
import { HelpView } from './help_view';
import { HomeView } from './home_view';
import { MapBtnTextCom } from './map_btn_text_com';
import { ModifyNameWnd } from './modify_name_wnd';
import { RoleCom } from './role_com';
import { ScoreCom } from './score_com';

const loader = areaLoader(
  [
    ['home', bindHome],
    ['help', bindHelp],
  ],
  () => {
    registerView(HomeView);
    registerView(HelpView);
    // Components are registered under the URL of their generated class or their own.
    // `StageBrowser` relies on this: it calls `pageUp` on a title, which only `MapBtnTextCom`
    // offers.
    factory.register(UI_char_com.URL, RoleCom);
    registerView(GiftCodeWnd);
    registerView(ModifyNameWnd);
    factory.register(BroadcastCom.URL, BroadcastCom);
    factory.register(ScoreCom.URL, ScoreCom);
    factory.register(UI_btn_level_txt_com.URL, MapBtnTextCom);
  },
);

/** Brings the main window and the screens around it. */
export function load(): Promise<boolean> {
  return loader.run();
}
