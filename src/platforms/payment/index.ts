/*
 * Has `PayMgr` choose its way of paying once the login event fires.
 */
import { Event } from '../../core/define';
import { EventHub } from '../../framework/events';
import { PayMgr } from './pay_mgr';

export function init(): void {
  EventHub.inst.addEventListener(Event.LoginOnceEv, () => PayMgr.inst.init());
}
