/*
 * Logs an account in at the game server, explains refusals and reports the player to the host. How
 * the account is found is left to subclasses, which get checks for maintenance and redirection and
 * finish through loginAs. That fills GameAccount and ends in onPlayerLogin, which the login
 * manager also calls by itself on a new connection. The request is therefore built from
 * GameAccount and the configuration alone.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { logError } from '../../framework/callbacks';
import { DeviceInfo } from '../../framework/device';
import { TipToaster } from '../../framework/tips';
import { Career } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import {
  type AccountArchives,
  AccountTypeEnum,
  type LoginArgSchema,
  type LoginReply,
  ServerStatus_StatusEnum as ServerState,
} from '../../messages/login_pb';
import { MessageID } from '../../messages/message_id_pb';
import { MiniGameMgr } from '../../platforms/minigame/mini_game_mgr';
import { GlobalConfig } from '../config/global_config';
import { LanguageMgr } from '../config/language_mgr';
import { TEXT } from '../config/text';
import { ALL_FATIGUE_ERRCODE } from '../define';
import { alertMaintainMessage, openAndWaitClose } from '../misc/dialogs';
import { restartBecause } from '../misc/game_control';
import { sdkStatisticLogin } from '../native/analytics';
import { NativeMessage } from '../native/native_message';
import { NativeMsgCenter } from '../native/native_msg_center';
import { closeNetwork, openNetwork, rpcCall } from '../network/rpc';
import { SConn } from '../network/sconn';
import { Player } from '../player/player';
import { BindInviteCodeWnd } from './bind_invite_code_wnd';
import { FatigueMgr } from './fatigue_mgr';
import { GameAccount, type GameAccountType } from './game_account';
import type { LoginHandler } from './login_handler';

/** Refusals after which only a new start helps. */
const finalRefusals: Readonly<Record<number, string | undefined>> = {
  11000: '服务器维护中',
  90000: '账号被封禁',
  90001: '版本号错误，请更新最新版本',
  90002: '数据已更新，请重新进入游戏',
};

/**
 * GameAccount must be filled before this is called. A negative sdkAge is sent as -1, while an age
 * of 0 is sent as it is.
 */
function loginArg(isRelogin: boolean): MessageInitShape<typeof LoginArgSchema> {
  const config = GlobalConfig.inst;
  const account = GameAccount.inst;
  return {
    Channel: config.channel,
    ChannelID: account.accountName,
    ArchiveID: 1,
    AccountType: DeviceInfo.isIOS ? AccountTypeEnum.Ios : AccountTypeEnum.Android,
    IsTourist: account.isTouristLogin,
    LoginChannel: account.loginChannel,
    Country: LanguageMgr.inst.countryCode,
    SubChannel: config.subChannel,
    AreaChannel: config.areaChannel,
    ClientVer: config.version,
    IsReLogin: isRelogin,
    Age: account.sdkAge >= 0 ? account.sdkAge : -1,
  };
}

/** Somebody has switched roles meanwhile: the requests of this client would change the other one. */
function playsAnotherRole({ RoleList }: LoginReply): boolean {
  const { career } = Leader.inst;
  // Without a role in this client, or without a role list in the reply, nothing counts as
  // switched. A hunter here and a mage in the reply gives true.
  return career !== Career.NONE && RoleList !== undefined && RoleList.CurRoleCareer !== career;
}

/** Not by their Unicode property, which some hosts' engines do not know. */
const emoji = /[\u231a-\u23ff\u2600-\u27bf\u2b00-\u2bff\u{1f000}-\u{1faff}]|\u200d|\u20e3|\ufe0f/gu;

/** Hosts cannot show pictures in names. */
function withoutEmoji(name: string): string {
  // Joiners, keycap marks and variation selectors go as well, so a keycap 1 leaves the plain
  // digit. A name made only of pictures becomes empty.
  return name.replace(emoji, '');
}

/** What all logins at the game server have in common. */
export abstract class LoginBase implements Omit<LoginHandler, 'enterLogin'> {
  async onPlayerLogin(isRelogin: boolean): Promise<number> {
    const { errcode, reply } = await rpcCall(MessageID.C2S_LOGIN, loginArg(isRelogin), true, false);
    if (!reply) return this.explainRefusal(errcode, isRelogin);
    // Noted before anything else is awaited: relogin compares this number with the current
    // connection and does nothing while they are equal. If the link is replaced during the steps
    // below, the numbers differ and a relogin follows.
    GameAccount.inst.connection = SConn.inst.serial;
    if (isRelogin) {
      // Asked before the update, so that the other role's data is not taken over ahead of the
      // restart.
      if (playsAnotherRole(reply)) await restartBecause('您的账号已切换到其他角色，请重新进入游戏');
      Player.inst.update(reply);
    } else {
      await Player.inst.login(reply);
      sdkStatisticLogin(GameAccount.inst.accountName, Player.inst.name);
    }
    return 0;
  }

  private async explainRefusal(errcode: number, isRelogin: boolean): Promise<number> {
    const forMinors = ALL_FATIGUE_ERRCODE.includes(errcode);
    // True means that another try makes sense, for example after the player has proved who he is.
    // The result of that try is returned, so a refusal can still end in 0.
    if (forMinors && (await FatigueMgr.inst.alertTipsByErrCode(errcode))) {
      return this.onPlayerLogin(isRelogin);
    }
    const reason = finalRefusals[errcode];
    if (reason) await restartBecause(reason);
    // A login that is repeated by itself tells when it gives up.
    if (!isRelogin) this.tellRefusal();
    else if (errcode === 1) TipToaster.inst.tip(TEXT(60155));
    return errcode;
  }

  protected tellRefusal(): void {
    TipToaster.inst.tip(TEXT(60155));
  }

  /** The last part of every login, when the server has accepted the account. */
  protected async loginAs(
    name: string,
    type: GameAccountType,
    loginChannel: string,
    { IsNewAcc, NeedInviteCode }: AccountArchives,
  ): Promise<number> {
    // The account comes first because loginArg reads it. The invitation window must be closed
    // before the login is sent.
    GameAccount.inst.login(name, type, loginChannel);
    Player.inst.isNewAcc = IsNewAcc;
    if (NeedInviteCode) await openAndWaitClose(BindInviteCodeWnd);
    return this.onPlayerLogin(false);
  }

  /** True when the server is closed, after the player has read why. */
  protected async checkServerStatus({ ServerSt }: AccountArchives): Promise<boolean> {
    // An answer without a server status counts as open.
    if (ServerSt?.Status !== ServerState.Maintain) return false;
    await alertMaintainMessage(ServerSt.Message);
    return true;
  }

  /** True when the account lives on another server, which is connected now: ask again there. */
  protected async needRedirect({ Ok, RedirectHost }: AccountArchives): Promise<boolean> {
    // An accepted account stays here even if the answer names another host.
    if (Ok || !RedirectHost) return false;
    const { Host: host, Port: port, WssPort: wssport } = RedirectHost;
    // Requests are held back from here until the new server is connected, so none goes out between
    // the two. If connecting throws, the network stays closed.
    await closeNetwork();
    SConn.inst.setRedirectServers([{ host, port, wsshost: host, wssport }]);
    await SConn.inst.connectServer();
    openNetwork();
    return true;
  }

  onLoginDone(): void {
    const player = Player.inst;
    const role = {
      userId: String(player.uid),
      userName: withoutEmoji(player.name),
      level: player.level,
      serverId: 1,
      serverName: 'commonServer',
    };
    NativeMsgCenter.inst.callNative(NativeMessage.ON_ENTER_GAME, { ...role, type: '' });
    // Creation is reported before the flag is cleared. This method runs again after a relogin,
    // which then reports only a login.
    if (player.isNewAcc) platform.reportRoleInfo({ ...role, type: 'create' });
    player.isNewAcc = false;
    platform.reportRoleInfo({ ...role, type: 'login' });
    // Not awaited: a failure is logged and does not hold the player up.
    if (DeviceInfo.isMiniGame) MiniGameMgr.inst.onLoginDone().catch(logError);
  }

  /**
   * Does nothing unless a subclass has a host profile to take over.
   */
  async handleSDKProfile(): Promise<void> {}
}
