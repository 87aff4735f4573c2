/*
 * Makes the shop's screens ready for use: binds the package, registers windows and cells, and
 * brings the reward package that the cells draw on. All of it hangs on one `loader`, which `load`
 * runs.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import { factory } from '../../kit/packages/factory';
import { load as loadReward } from '../../modes/reward/package';
import { bindUI } from '../../screen_bindings/shop';
import { ExchangeGemWnd } from './exchange/exchange_gem_wnd';
import { ExchangeGiftCom } from './exchange/exchange_gift_com';
import { ExchangeItemCom } from './exchange/exchange_item_com';
import { CouponItemCom } from './recharge/coupon_item_com';
import { CouponWnd } from './recharge/coupon_wnd';
import { JadeItemCom } from './recharge/jade_item_com';
import { JadeWnd } from './recharge/jade_wnd';

const loader = areaLoader([['shop', bindUI]], () => {
  registerView(ExchangeGemWnd);
  registerView(CouponWnd);
  registerView(JadeWnd);
  // Objects made from these URLs get these classes; the list fillers rely on that when they call
  // `setItem` or `bindItem`.
  for (const cell of [ExchangeItemCom, ExchangeGiftCom, JadeItemCom, CouponItemCom]) {
    factory.register(cell.URL, cell);
  }
}, [() => loadReward()]);

/** Brings the cells and windows of the shop. */
export function load(): Promise<boolean> {
  return loader.run();
}
