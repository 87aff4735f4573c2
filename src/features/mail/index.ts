/*
 * Makes the mail screens available and gives the home window its mail button. `init` only stores
 * what the button does; the first press runs the loader, which registers the views together with
 * the reward package.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import { ScreenManager } from '../../framework/screens';
import { factory } from '../../kit/packages/factory';
import { load as loadReward } from '../../modes/reward/package';
import { HintType } from '../../screens/hint/hint_type';
import { homeButtonKinds } from '../home/home_buttons';
import { MailInfoWnd } from './mail_info_wnd';
import { MailItemCom } from './mail_item_com';
import { MailListWnd } from './mail_list_wnd';

const loader = areaLoader([], () => {
  registerView(MailListWnd);
  registerView(MailInfoWnd);
  factory.register(MailItemCom.URL, MailItemCom);
}, [() => loadReward()]);

export function load(): Promise<boolean> {
  return loader.run();
}

export function init(): void {
  homeButtonKinds.btn_mail = {
    // When loading yields false, the mailbox is not opened.
    open: async () => (await load()) && ScreenManager.inst.open(MailListWnd.URL),
    hintTypes: () => [HintType.HtMail],
  };
}
