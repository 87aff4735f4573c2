/*
 * Registers the advert push and hands the advert models the login they need to reconnect after a
 * video.
 */
import { LoginMgr } from '../../core/login/login_mgr';
import { outside } from './outside';
import { initRpc } from './pushes';

export function init(): void {
  initRpc();
  outside.loginMgr = LoginMgr.inst;
}
