// Questions in windows of their own, which answer when they have closed.

import type { Item } from '../../equipment/bag/item';
import { LayerHost } from '../../framework/layers';
import { type Screen, ScreenManager } from '../../framework/screens';
import { isTextId } from '../../framework/text';
import { TipToaster } from '../../framework/tips';
import type { KitObject } from '../../kit/objects/object';
import { UI_confirmMultiRsPanel, UI_confirmRsPanel } from '../../screen_bindings/basic';
import { UI_desc_tips } from '../../screen_bindings/common';
import { UI_exchange_gem_wnd } from '../../screen_bindings/shop';
import { TEXT } from '../config/text';
import { type CostItem, tipsAmountNotEnough } from './shortage';

/** A kind of resource by its number, or the id of a bag item. */
export type Cost = number | string;

/** Opens a window whose last argument is a callback, and gives what it calls back with. */
export function ask<A extends unknown[]>(url: string, closedAnswer: A, ...args: unknown[]): Promise<A> {
  return new Promise(resolve => {
    const answer = (...values: A) => resolve(values);
    // A window that cannot open counts as closed.
    ScreenManager.inst.open(url, ...args, answer).catch(() => resolve(closedAnswer));
  });
}

/** Tells why nobody may log in. The message may be the id of a text. */
export async function alertMaintainMessage(message: string): Promise<void> {
  const text = isTextId(message) ? TEXT(message) : message;
  await TipToaster.inst.alert(text || '目前无法登录', '确定', LayerHost.inst.mask);
}

/** True when the player accepts the price; whether he has enough is for the caller to test. */
export async function confirmRes(
  text: string,
  cost: Cost,
  amount = 0,
  markShortage = false,
): Promise<boolean> {
  const [accepted] = await ask(UI_confirmRsPanel.URL, [false], text, cost, amount, markShortage);
  return accepted;
}

/** Lets the player choose how many to buy; 0 when he cancels or cannot pay. */
async function chooseCount(
  url: string,
  target: CostItem,
  cost: Cost,
  price: number,
  maxCount: number,
  openShopDirect: boolean,
): Promise<number> {
  const cancelled: [affordable: boolean, count: number] = [true, 0];
  const [affordable, count] = await ask(url, cancelled, target, cost, price, maxCount);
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
  return chooseCount(UI_confirmMultiRsPanel.URL, target, cost, price, maxCount, openShopDirect);
}

export function confirmExchangeGemItem(
  target: CostItem,
  cost: Cost,
  price: number,
  maxCount: number,
): Promise<number> {
  return chooseCount(UI_exchange_gem_wnd.URL, target, cost, price, maxCount, true);
}

/** Ends when the window has closed. */
export async function openAndWaitClose(windowClass: { readonly URL: string }): Promise<void> {
  await ask(windowClass.URL, []);
}

/** Explains a bag item, or anything that the window itself can explain, beside the object. */
export async function showDescTipsWnd(what: Item | Cost, anchor: KitObject): Promise<Screen> {
  const described = typeof what === 'object' ? `#cy${what.name}#n\n${what.desc}` : what;
  return ScreenManager.inst.openPopup(UI_desc_tips.URL, described, anchor);
}
