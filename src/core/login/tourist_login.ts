import { LocalStore } from '../../framework/store';
import { TipToaster } from '../../framework/tips';
import { MessageID } from '../../messages/message_id_pb';
import { GlobalConfig } from '../config/global_config';
import { LocalStorageKey } from '../define';
import { rpcCall } from '../network/rpc';
import { GameAccount, GameAccountType } from './game_account';
import { LoginBase } from './login_base';

const { LSK_TOURIST_ACCOUNT, LSK_TOURIST_PASSWD, LSK_TOURIST_VERSION } = LocalStorageKey;

interface Guest {
  account: string;
  password: string;
}

/** The guest account of this device, whatever its kind. */
export function storedGuest(): Guest | null {
  const account = LocalStore.get(LSK_TOURIST_ACCOUNT);
  const password = LocalStore.get(LSK_TOURIST_PASSWD);
  return account && password ? { account, password } : null;
}

/** Plays without choosing a name: the server makes an account, which the device keeps. */
export class TouristLogin extends LoginBase {
  async doLogin(): Promise<boolean> {
    const stored = LocalStore.get(LSK_TOURIST_VERSION) ? storedGuest() : null;
    const guest = stored ?? (await this.register());
    return guest !== null && this.loginAsGuest(guest);
  }

  private async register(): Promise<Guest | null> {
    const arg = { Channel: GlobalConfig.inst.channel };
    const { errcode, reply } = await rpcCall(MessageID.C2S_TOURIST_REGISTER_ACCOUNT, arg);
    if (!reply) {
      TipToaster.inst.tip(`游客账号注册失败[code=${errcode}]`);
      return null;
    }
    LocalStore.set(LSK_TOURIST_ACCOUNT, reply.Account);
    LocalStore.set(LSK_TOURIST_PASSWD, reply.Password);
    LocalStore.set(LSK_TOURIST_VERSION, 'ok');
    return { account: reply.Account, password: reply.Password };
  }

  private async loginAsGuest(guest: Guest): Promise<boolean> {
    const { account, password } = guest;
    const record = { Channel: GlobalConfig.inst.channel, ChannelID: account, Password: password };
    GameAccount.inst.lastAccountLoginArg = record;
    const { reply } = await rpcCall(MessageID.C2S_ACCOUNT_LOGIN, record, true, false);
    if (!reply) {
      TipToaster.inst.tip('登录失败');
      return false;
    }
    if ((await this.checkServerStatus(reply)) || (await this.needRedirect(reply))) {
      return this.loginAsGuest(guest);
    }
    return (await this.loginAs(account, GameAccountType.ACC_TOURIST, '', reply)) === 0;
  }
}
