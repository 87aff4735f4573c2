import { openLoaded } from '../../../core/res/screens';
import { UI_jade_wnd } from '../../../screen_bindings/shop';
import { stock } from '../offer_list';
import { load } from '../package';
import { stockJadeList } from './jade_item_com';

/** Sells diamonds over whatever screen the player has run short in. */
export class JadeWnd extends UI_jade_wnd {
  static async open(): Promise<void> {
    await openLoaded(load, JadeWnd);
  }

  override async open(): Promise<void> {
    stock(stockJadeList(this.m_list_shop));
    await super.open();
  }
}
