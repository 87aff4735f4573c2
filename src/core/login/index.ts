/*
 * Connects the login windows and managers to the rest of the client. init makes the login manager
 * answer the relogin event, hands the player module its notice for minors, and registers the
 * views.
 */
import { EventHub } from '../../framework/events';
import { Event } from '../define';
import { outside as player } from '../player/outside';
import { registerView } from '../res/screens';
import { AccLoginWnd } from './acc_login_wnd';
import { AccRegistWnd } from './acc_regist_wnd';
import { BindInviteCodeWnd } from './bind_invite_code_wnd';
import { FatigueCertiWnd } from './fatigue_certi_wnd';
import { FatigueMgr } from './fatigue_mgr';
import { LoginMgr } from './login_mgr';
import { LoginView } from './login_view';
import { PrivacyDetailWnd } from './privacy_detail_wnd';
import { PrivacyWnd } from './privacy_wnd';
import { RatingHelpWnd } from './rating_help_wnd';

export { load, unload } from './package';

export function init(): void {
  const manager = LoginMgr.inst;
  // relogin is handed over unbound, so the manager goes along as its this. Whoever replaces the
  // hub or the manager has to call init again.
  EventHub.inst.addEventListener(Event.ReLoginEv, manager.relogin, manager);
  player.alertNotAdult = isAdult => FatigueMgr.inst.alertNotAdult(isAdult);
  registerView(LoginView);
  registerView(AccLoginWnd);
  registerView(AccRegistWnd);
  registerView(FatigueCertiWnd);
  registerView(RatingHelpWnd);
  registerView(BindInviteCodeWnd);
  registerView(PrivacyWnd);
  registerView(PrivacyDetailWnd);
}
