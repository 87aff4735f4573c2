/*
 * Sets up the screens around the role through one loader. It names three packages with their
 * binding functions, and its callback registers the windows and component classes and prepares the
 * pool of battle text popups. Callers reach it through load alone, and get the loader's promise.
 */
import { textPopupComPool } from '../../battle/views/fighters/popups';
import { areaLoader, registerView } from '../../core/res/screens';
import { factory } from '../../kit/packages/factory';
import { bindUI as bindChar } from '../../screen_bindings/char';
import { bindUI as bindCharacter, UI_chk_character, UI_chk_class } from '../../screen_bindings/character';
import { bindUI as bindTrainer } from '../../screen_bindings/trainer';
import { PreviewRoleWnd } from './preview/preview_role_wnd';
import { RoleCreateBtn } from './role_create_btn';
import { RoleCreateView } from './role_create_view';
import { RoleListBtn } from './role_list_btn';
import { RoleListView } from './role_list_view';
import { RolePropWnd } from './sheet/role_prop_wnd';
import { CareerCom } from './trainer/career_com';
import { CareerItemCom } from './trainer/career_item_com';
import { CareerLevelView } from './trainer/career_level_view';

const loader = areaLoader(
  [
    ['char', bindChar],
    ['character', bindCharacter],
    ['trainer', bindTrainer],
  ],
  () => {
    registerView(RoleListView);
    registerView(RoleCreateView);
    registerView(RolePropWnd);
    registerView(PreviewRoleWnd);
    registerView(CareerLevelView);
    // These two buttons go under the URL of a generated class, while the career components below
    // bring a URL of their own.
    factory.register(UI_chk_character.URL, RoleListBtn);
    factory.register(UI_chk_class.URL, RoleCreateBtn);
    factory.register(CareerCom.URL, CareerCom);
    factory.register(CareerItemCom.URL, CareerItemCom);
    textPopupComPool.init();
  },
);

/** Brings the heroes' figures and the screens around the role. */
export function load(): Promise<boolean> {
  // The loader is made once for the module, so repeated calls run the same one.
  return loader.run();
}
