/*
 * Logs the player in with the identity that the host supplies, and retries as the caller wishes.
 * `doLogin` runs the attempts: for "wechat" the key stored at the last login comes first, then the
 * host's own login. Both paths meet in `loginWithInfo`, which asks the game server, follows
 * redirects and stores the key for next time. Inside, 0 means success and any other number is a
 * failure; `doLogin` turns this into true or false.
 */
import type { SdkUserInfo } from '../../engine/host';
import { Logger } from '../../framework/logger';
import { LocalStore } from '../../framework/store';
import { TipToaster } from '../../framework/tips';
import { MessageID } from '../../messages/message_id_pb';
import { GlobalConfig } from '../config/global_config';
import { LocalStorageKey } from '../define';
import { restartGame } from '../misc/game_control';
import { sdkStatisticRegister } from '../native/analytics';
import { rpcCall } from '../network/rpc';
import { Player } from '../player/player';
import { GameAccount } from './game_account';
import { LoginBase } from './login_base';
import type { LoginHandler } from './login_handler';
import { storedGuest } from './tourist_login';

const { LSK_SDK_EXT, LSK_SDK_LOGIN_CHANNEL } = LocalStorageKey;

export interface SdkLoginArgs {
  /** Which of the host's logins: "wechat", "taptap", "mpqq". */
  sdkType?: string;
  /** Asks the player again, though the host still knows him. */
  noCache?: boolean;
}

/**
 * Sent along with each SDK login, so that the server learns of the guest account on this device;
 * undefined when there is none.
 */
function guestRecord() {
  const guest = storedGuest();
  if (!guest) return undefined;
  return {
    Channel: GlobalConfig.inst.channel,
    Account: guest.account,
    Password: guest.password,
    IsTourist: true,
    LoginChannel: 'tessily',
  };
}

/** Services of the host may throw. */
function failed(error: unknown): false {
  Logger.error('Login fail', error);
  return false;
}

/** Logs in with the account that the player has at the host. */
export class SDKLogin extends LoginBase implements LoginHandler {
  /**
   * Remembered by `doLogin` for `loginWithInfo`, which needs it to work out the account type.
   */
  private sdkType = '';

  async enterLogin(): Promise<void> {
    await this.doLogin();
  }

  /** Tries until the host has a player; with `quitOnFail` once. `silent` keeps failures from the player. */
  async doLogin(args: SdkLoginArgs = {}, quitOnFail = false, silent = false): Promise<boolean> {
    const { sdkType = 'wechat', noCache = false } = args;
    this.sdkType = sdkType;
    const first = async () => {
      await platform.init();
      // A refused key is no failure yet: the attempt goes on to the host's login.
      if (sdkType === 'wechat' && (await this.loginWithoutToken())) return true;
      if (noCache) platform.clearUserInfo();
      return this.loginAtHost({ sdkType, noCache });
    };
    const again = async () => {
      await platform.init();
      // Its login code is spent.
      platform.clearUserInfo();
      return this.loginAtHost({ sdkType, noCache });
    };
    // The first round may use the stored key; later rounds run `again`, which skips it. An error
    // counts as a failed attempt, so with `quitOnFail` a throwing host leads to false and not to a
    // rejection.
    for (let attempt = first; !(await attempt().catch(failed)); attempt = again) {
      if (!silent) await TipToaster.inst.alert('登录失败', '确定');
      if (quitOnFail) return false;
    }
    return true;
  }

  /** `doLogin` tells of every failure, or keeps it quiet. */
  protected override tellRefusal(): void {}

  private async loginAtHost(args: SdkLoginArgs): Promise<boolean> {
    await platform.login(args);
    const info = await platform.getUserInfo();
    if (!info) return false;
    GlobalConfig.inst.tdChannel = info.td_channel_id ?? '';
    return (await this.loginWithInfo(info)) === 0;
  }

  /** The server has given a key for the next login. */
  private async loginWithoutToken(): Promise<boolean> {
    const key = LocalStore.get(LSK_SDK_EXT);
    const loginChannel = LocalStore.get(LSK_SDK_LOGIN_CHANNEL);
    if (!key || !loginChannel) return false;
    // The stored key serves as both ids, and the token stays empty, since the host has not been
    // asked.
    const info = { channel_id: key, td_channel_id: key, login_channel: loginChannel, token: '' };
    if ((await this.loginWithInfo(info)) !== 0) {
      Logger.log('[SDKLogin] try login without token fail, do normal login');
      return false;
    }
    GlobalConfig.inst.tdChannel = key;
    // The host did not log in on this path, so its user info is filled in here.
    platform.userInfo = info;
    return true;
  }

  private async loginWithInfo(info: SdkUserInfo): Promise<number> {
    const { login_channel: LoginChannel = '', token: SdkToken = '' } = info;
    const record = {
      Channel: GlobalConfig.inst.channel,
      ChannelID: info.channel_id ?? '',
      SdkToken,
      LoginChannel,
    };
    const arg = { SdkAccount: record, TouristAccount: guestRecord() };
    const { errcode, reply } = await rpcCall(MessageID.C2S_SDK_ACCOUNT_LOGIN, arg, true, false);
    if (!reply) return errcode;
    // The server may answer with another id. It goes into the record and into `info`, so that a
    // repeat after a redirect sends the new one.
    if (reply.ChannelID) {
      record.ChannelID = reply.ChannelID;
      info.channel_id = reply.ChannelID;
    }
    GameAccount.inst.lastAccountLoginArg = record;
    if (reply.IsNewAcc) sdkStatisticRegister(record.ChannelID);
    if (await this.checkServerStatus(reply)) await restartGame();
    // Asks again with the same info after a redirect. Nothing below has run by then, so the key is
    // stored only from the reply that is finally used.
    if (await this.needRedirect(reply)) return this.loginWithInfo(info);
    if (info.age && info.age > 0) GameAccount.inst.sdkAge = info.age;
    // `loginWithoutToken` needs both values; if either is missing, it does not try.
    LocalStore.set(LSK_SDK_EXT, reply.Ext);
    LocalStore.set(LSK_SDK_LOGIN_CHANNEL, LoginChannel);
    const type = GameAccount.sdkTypeToGameAccountType(this.sdkType);
    return this.loginAs(record.ChannelID, type, LoginChannel, reply);
  }

  override async handleSDKProfile(): Promise<void> {
    const info = await platform.getUserInfo();
    const player = Player.inst;
    // Replaces only a name that still counts as a newbie's, so a name that the player chose is
    // kept.
    if (info?.channel_name && player.isNewbieName(player.name))
      void player.modifyName(info.channel_name, true);
    if (info?.channel_avatar) void player.saveHeadUrl(info.channel_avatar);
  }
}
