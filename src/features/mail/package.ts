/*
 * Registers the mail windows and the class of the mailbox's lines when `load` is called, along
 * with the reward package, whose lists and windows the mails use.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import { factory } from '../../kit/packages/factory';
import { load as loadReward } from '../../modes/reward/package';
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
