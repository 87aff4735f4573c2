/*
 * Registers the settings window and loads the settings on the login event, since they are stored
 * by the player's uid.
 */
import { Event } from '../../core/define';
import { registerView } from '../../core/res/screens';
import { EventHub } from '../../framework/events';
import { SettingWnd } from './setting_wnd';
import { SettingsMgr } from './settings_mgr';

export function init(): void {
  EventHub.inst.addEventListener(Event.LoginOnceEv, () => SettingsMgr.inst.load());
  registerView(SettingWnd);
}
