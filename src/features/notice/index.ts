import { factory } from '../../kit/packages/factory';
import { UI_notice_item, UI_notice_wnd } from '../../screen_bindings/common';
import { HintNoticeCom } from './hint_notice_com';
import { HintNoticeItemCom } from './hint_notice_item_com';

/** To be called when the common package is bound: its lists of notices then fill themselves. */
export function init(): void {
  factory.register(UI_notice_wnd.URL, HintNoticeCom);
  factory.register(UI_notice_item.URL, HintNoticeItemCom);
}
