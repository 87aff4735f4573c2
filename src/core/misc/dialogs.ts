// Questions in windows of their own, which answer when they have closed.

import type { Item } from '../../equipment/bag/item';
import type { ExchangeGemWnd } from '../../features/shop/exchange/exchange_gem_wnd';
import { LayerHost } from '../../framework/layers';
import { type Screen, type ScreenClass, ScreenManager } from '../../framework/screens';
import { isTextId } from '../../framework/text';
import { TipToaster } from '../../framework/tips';
import type { KitObject } from '../../kit/objects/object';
import { UI_exchange_gem_wnd } from '../../screen_bindings/shop';
import { ConfirmResWnd } from '../../screens/common/confirm_res_wnd';
import { DescTipsWnd } from '../../screens/common/desc_tips_wnd';
import { ExchangeItemWnd } from '../../screens/common/exchange_item_wnd';
import { sentText } from '../config/text';
import type { ResType } from '../player/res_type';
import { type CostItem, tipsAmountNotEnough } from './shortage';

/** A kind of resource by its number, or the id of a bag item. */
export type Cost = number | string;

/** A window that calls back with an answer. */
export interface Asking<Q extends unknown[], A extends unknown[]> extends Screen {
  open(...args: [...question: Q, answer: (...values: A) => void]): Promise<unknown>;
}

/** Opens a window whose last argument is a callback, and gives what it calls back with. */
export function ask<Q extends unknown[], A extends unknown[]>(
  window: ScreenClass<Asking<Q, A>>,
  closedAnswer: NoInfer<A>,
  ...question: Q
): Promise<A> {
  return new Promise(resolve => {
    const answer = (...values: A) => resolve(values);
    // A window that cannot open counts as closed.
    ScreenManager.inst.open(window, ...question, answer).catch(() => resolve(closedAnswer));
  });
}

/** Tells why nobody may log in. The message may be the id of a text. */
export async function alertMaintainMessage(message: string): Promise<void> {
  const text = isTextId(message) ? sentText(message) : message;
  await TipToaster.inst.alert(text || '目前无法登录', '确定', LayerHost.inst.mask);
}

/** True when the player accepts the price; whether he has enough is for the caller to test. */
export async function confirmRes(
  text: string,
  cost: Cost,
  amount = 0,
  markShortage = false,
): Promise<boolean> {
  const [accepted] = await ask(ConfirmResWnd, [false], text, cost, amount, markShortage);
  return accepted;
}

/** Lets the player choose how many to buy; 0 when he cancels or cannot pay. */
async function chooseCount(
  window: ScreenClass<ExchangeItemWnd | ExchangeGemWnd>,
  target: CostItem,
  cost: Cost,
  price: number,
  maxCount: number,
  openShopDirect: boolean,
): Promise<number> {
  const [affordable, count] = await ask(window, [true, 0], target, cost, price, maxCount);
  if (affordable) return count;
  if (count > 0) tipsAmountNotEnough(cost, openShopDirect);
  return 0;
}

export function confirmExchangeItem(
  target: CostItem,
  cost: Cost,
  price: number,
  maxCount: number,
  openShopDirect = false,
): Promise<number> {
  return chooseCount(ExchangeItemWnd, target, cost, price, maxCount, openShopDirect);
}

export function confirmExchangeGemItem(
  target: CostItem,
  cost: Cost,
  price: number,
  maxCount: number,
): Promise<number> {
  // The shop's window itself would bring the whole game into the login.
  const window = { URL: UI_exchange_gem_wnd.URL } as ScreenClass<ExchangeGemWnd>;
  return chooseCount(window, target, cost, price, maxCount, true);
}

/** Ends when the window has closed. */
export async function openAndWaitClose(windowClass: ScreenClass<Asking<[], []>>): Promise<void> {
  await ask(windowClass, []);
}

/** Explains a bag item, or anything that the window itself can explain, beside the object. */
export async function showDescTipsWnd(what: Item | ResType | string, anchor: KitObject): Promise<Screen> {
  const described = typeof what === 'object' ? `#cy${what.name}#n\n${what.desc}` : what;
  return ScreenManager.inst.openPopup(DescTipsWnd, described, anchor);
}
