import { openLoaded } from '../../../core/res/screens';
import { UI_jade_wnd } from '../../../screen_bindings/shop';
import { load } from '../package';
import { fillJadeList } from './jade_item_com';

/** Sells diamonds over whatever screen the player has run short in. */
export class JadeWnd extends UI_jade_wnd {
  static async open(): Promise<void> {
    await openLoaded(load, JadeWnd);
  }

  override async open(): Promise<void> {
    fillJadeList(this.m_list_shop);
    await super.open();
  }
}
