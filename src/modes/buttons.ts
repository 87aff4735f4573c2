// What the buttons of all modes tell: what a battle or a mop-up takes, and whether an arrow leads anywhere.

import { formatStr } from '../core/misc/values';
import { ResType } from '../core/player/res_type';
import { ResourceMgr } from '../core/player/resource_mgr';
import { duration } from '../framework/text';
import type { Button } from '../kit/controls/button';
import type { Loader } from '../kit/pictures/loader';
import type { TextField } from '../kit/text/text';
import type { AdvertInfo } from '../platforms/advert/advert_info';
import type { UI_btn_advert } from '../screen_bindings/basic';

/** The line turns red while the player has less than `price`. */
export function showPrice(button: Button, kind: ResType, price: number, text = String(price)): void {
  const icon = button.child<Loader>('res_icon');
  const line = button.child<TextField>('res');
  const short = button.controller('enough');
  if (icon) icon.url = ResourceMgr.resType2Icon(kind);
  if (line) line.text = text;
  if (short) short.selectedIndex = ResourceMgr.inst.getResource(kind) < price ? 1 : 0;
}

export function offerArrow(arrow: Button, leadsOn: boolean): void {
  arrow.enabled = leadsOn;
  arrow.alpha = leadsOn ? 1 : 0.5;
}

export function showMopTickets(button: Button): void {
  showPrice(button, ResType.T_MOP_TICKET, 1, String(ResourceMgr.inst.getResource(ResType.T_MOP_TICKET)));
}

export function leftToday(rest: number, max: number): string {
  return formatStr('今日剩余：{0}/{1}', rest, max);
}

/** The plays left today, or the time until the next. */
export function showAdvert(button: UI_btn_advert, { restCnt, maxCnt, cd }: AdvertInfo): void {
  button.m_count.text = leftToday(restCnt, maxCnt);
  button.m_cd.text = duration(cd, 'brief');
  button.ctr_cd.selectedIndex = cd > 0 ? 1 : 0;
}
