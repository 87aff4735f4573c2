/*
 * Logs in or registers with a name and a password, of which only the digest goes into the request.
 * Both ways end in `enterWith`, which remembers the account on the device and enters the game. A
 * login may be repeated after a server check or redirect, while a registration is sent once.
 */
import { TipToaster } from '../../framework/tips';
import type { AccountArchives } from '../../messages/login_pb';
import { MessageID } from '../../messages/message_id_pb';
import { GlobalConfig } from '../config/global_config';
import { ENDED } from '../network/calls';
import { rpcCall } from '../network/rpc';
import { GameAccount, GameAccountType } from './game_account';
import { LoginBase } from './login_base';

/** Accounts with a name and a password. The login screen asks for them. */
export class WebLogin extends LoginBase {
  /**
   * True only while a login request is under way; a second login then gets false without a
   * message. `register` does not look at it.
   */
  private asking = false;

  /** A remembered account gives its digest in place of the password. */
  async accountLogin(account: string, password: string, isDigest: boolean): Promise<boolean> {
    if (this.asking) return false;
    const digest = isDigest ? password : GameAccount.inst.md5hashPassword(password);
    const record = { Channel: GlobalConfig.inst.channel, ChannelID: account, Password: digest };
    GameAccount.inst.lastAccountLoginArg = record;
    this.asking = true;
    const { errcode, reply } = await rpcCall(MessageID.C2S_ACCOUNT_LOGIN, record, true, false);
    // Must be cleared before the repeat below, which would otherwise return false at once.
    this.asking = false;
    if (!reply) {
      TipToaster.inst.tip('登录失败');
      // A call that has merely ended says nothing about the password, so the hint to check it is
      // left out.
      if (errcode !== ENDED) TipToaster.inst.tip('请检查账号和密码');
      return false;
    }
    if ((await this.checkServerStatus(reply)) || (await this.needRedirect(reply))) {
      // Passes the digest with `isDigest` true; otherwise it would be hashed a second time and no
      // longer match.
      return this.accountLogin(account, digest, true);
    }
    return this.enterWith(account, digest, reply);
  }

  async register(account: string, password: string): Promise<boolean> {
    const digest = GameAccount.inst.md5hashPassword(password);
    const record = {
      Channel: GlobalConfig.inst.channel,
      ChannelID: account,
      Account: account,
      Password: digest,
    };
    GameAccount.inst.lastAccountLoginArg = record;
    const { reply } = await rpcCall(MessageID.C2S_REGISTER_ACCOUNT, record);
    if (!reply) {
      TipToaster.inst.tip('注册失败');
      return false;
    }
    return this.enterWith(account, digest, reply);
  }

  private async enterWith(account: string, digest: string, reply: AccountArchives): Promise<boolean> {
    // Saved once the server has accepted the account, so it is remembered even if `loginAs` then
    // fails.
    GameAccount.inst.saveToLocalAccount(account, digest);
    return (await this.loginAs(account, GameAccountType.ACC_ACCOUNT, '', reply)) === 0;
  }
}
