import { LoginMgr } from '../../core/login/login_mgr';
import { registerRpcHandler } from '../../core/network/rpc';
import { MessageID } from '../../messages/message_id_pb';
import { AdvertMgr } from './advert_mgr';
import { outside } from './outside';

export function init(): void {
  registerRpcHandler(MessageID.S2C_SYNC_ADVERT_INFO, record => AdvertMgr.inst.updateAdvertInfo(record));
  outside.loginMgr = LoginMgr.inst;
}
