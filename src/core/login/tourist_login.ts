/*
 * Lets a player in with an account that the server makes up and the device stores. `doLogin` uses
 * the stored guest if there is one, and otherwise registers a new guest, stores it and logs in
 * with it. When the server no longer knows the guest, the player may start over, which leads back
 * to registration. `storedGuest` also serves the SDK login, which sends the guest along.
 */
import { LocalStore } from '../../framework/store';
import { TipToaster } from '../../framework/tips';
import { AccountErrcode } from '../../messages/login_pb';
import { MessageID } from '../../messages/message_id_pb';
import { GlobalConfig } from '../config/global_config';
import { LocalStorageKey } from '../define';
import { confirm } from '../misc/values';
import { ENDED } from '../network/calls';
import { rpcCall } from '../network/rpc';
import { GameAccount, GameAccountType } from './game_account';
import { LoginBase } from './login_base';

const { LSK_TOURIST_ACCOUNT, LSK_TOURIST_PASSWD, LSK_TOURIST_VERSION } = LocalStorageKey;
/** Holds a text for a moment only, to try whether there is room. */
const ROOM_KEY = 'room';

interface Guest {
  account: string;
  password: string;
}

/** The guest account of this device, whatever its kind. */
export function storedGuest(): Guest | null {
  // Both parts are needed; an account without its password counts as no guest.
  const account = LocalStore.get(LSK_TOURIST_ACCOUNT);
  const password = LocalStore.get(LSK_TOURIST_PASSWD);
  return account && password ? { account, password } : null;
}

function keep({ account, password }: Guest): void {
  LocalStore.set(LSK_TOURIST_ACCOUNT, account);
  LocalStore.set(LSK_TOURIST_PASSWD, password);
  // `doLogin` accepts a stored guest only with this mark, while `storedGuest` returns it without
  // looking at the mark.
  LocalStore.set(LSK_TOURIST_VERSION, 'ok');
}

/** False when the device will have forgotten a guest once the game is closed. */
function canKeep(): boolean {
  // A trial text of 200 characters, so that a store with only a little room left fails here and
  // not when the guest is written.
  const longerThanAnyGuest = ' '.repeat(200);
  const kept = LocalStore.set(ROOM_KEY, longerThanAnyGuest);
  LocalStore.remove(ROOM_KEY);
  return kept;
}

/** Plays without choosing a name: the server makes an account, which the device keeps. */
export class TouristLogin extends LoginBase {
  async doLogin(): Promise<boolean> {
    const stored = LocalStore.get(LSK_TOURIST_VERSION) ? storedGuest() : null;
    return stored ? this.loginAsGuest(stored) : this.beginAnew();
  }

  private async beginAnew(): Promise<boolean> {
    const question = '此设备无法保存游客账号，关闭游戏后将无法找回角色。\n是否继续？';
    // The question comes only when the trial has failed, and before registration, so a player who
    // declines leaves no unused account on the server.
    if (!canKeep() && !(await confirm(question, '继续'))) return false;
    const guest = await this.register();
    if (!guest) return false;
    // Stored before the login, so that if the login fails, the next `doLogin` finds this guest and
    // does not register another.
    keep(guest);
    return this.loginAsGuest(guest);
  }

  private async register(): Promise<Guest | null> {
    const arg = { Channel: GlobalConfig.inst.channel };
    const { errcode, reply } = await rpcCall(MessageID.C2S_TOURIST_REGISTER_ACCOUNT, arg, true, false);
    if (!reply) {
      TipToaster.inst.tip(errcode === ENDED ? '登录失败' : `游客账号注册失败[code=${errcode}]`);
      return null;
    }
    return { account: reply.Account, password: reply.Password };
  }

  private async loginAsGuest(guest: Guest): Promise<boolean> {
    const { account, password } = guest;
    const record = { Channel: GlobalConfig.inst.channel, ChannelID: account, Password: password };
    GameAccount.inst.lastAccountLoginArg = record;
    const { errcode, reply } = await rpcCall(MessageID.C2S_ACCOUNT_LOGIN, record, true, false);
    // After any other failure the account may still be there.
    if (errcode === AccountErrcode.AeNoAccount) {
      // The old guest stays stored until a new one has been registered; declining, or a failed
      // registration, changes nothing on the device.
      return (await confirm('服务器上已没有你的游客账号。\n是否重新开始？', '重新开始')) && this.beginAnew();
    }
    if (!reply) {
      TipToaster.inst.tip('登录失败');
      return false;
    }
    if ((await this.checkServerStatus(reply)) || (await this.needRedirect(reply))) {
      // Repeats the whole request with the same guest, since the reply at hand is not used after
      // either check says true.
      return this.loginAsGuest(guest);
    }
    // `loginAs` gives a code, of which only 0 is a success.
    return (await this.loginAs(account, GameAccountType.ACC_TOURIST, '', reply)) === 0;
  }
}
