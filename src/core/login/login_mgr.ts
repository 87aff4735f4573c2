import { toggleHomeView } from '../../features/home/home_mgr';
import { Lock } from '../../framework/async';
import { callSafely, logError } from '../../framework/callbacks';
import { DeviceInfo } from '../../framework/device';
import { EventHub } from '../../framework/events';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { TimerService } from '../../framework/timers';
import { Leader } from '../../hero/role/leader';
import { chooseRole } from '../../hero/role/role_choice';
import { RoleMgr } from '../../hero/role/role_mgr';
import type { Version } from '../../messages/home_pb';
import { AdvertMgr } from '../../platforms/advert/advert_mgr';
import { GlobalConfig } from '../config/global_config';
import { Event, GAME_TYPE, GameType } from '../define';
import type { LaunchContext } from '../launch/launch_step';
import { exitGame, restartBecause, restartGame } from '../misc/game_control';
import { alert } from '../misc/values';
import { sdkStatisticBehavior } from '../native/analytics';
import { NativeMessage } from '../native/native_message';
import { NativeMsgCenter } from '../native/native_msg_center';
import { ENDED } from '../network/calls';
import { outside as network } from '../network/outside';
import { closeNetwork, openNetwork } from '../network/rpc';
import { SConn } from '../network/sconn';
import { Player } from '../player/player';
import { GameAccount } from './game_account';
import { LocalLogin } from './local_login';
import type { LoginHandler } from './login_handler';
import { MixLogin } from './mix_login';
import { PrivacyWnd } from './privacy_wnd';
import { SDKLogin } from './sdk_login';

const RETRY_MS = 1000;
const MAX_REFUSALS = 3;

function chooseHandler(): LoginHandler {
  if (GAME_TYPE === GameType.STANDALONE) return new LocalLogin();
  const { isSDKLogin, isMixLogin } = GlobalConfig.inst;
  return isMixLogin && !isSDKLogin ? new MixLogin() : new SDKLogin();
}

/** Leads the player into the game, and back into it when the connection had to be replaced. */
export class LoginMgr {
  @singleton static accessor inst: LoginMgr;

  /** The server has put the player out: he does not come back by himself. */
  notAutoRelogin = false;
  private readonly handler = chooseHandler();
  /** Two logins at once would close each other's connection. */
  private readonly relogins = new Lock();
  /** The number of the launch step that the login belongs to. */
  private stepIdx = 0;

  /** Ends when the player is logged in. */
  async enterLogin({ stepIdx }: LaunchContext): Promise<void> {
    if (!(await PrivacyWnd.confirmPrivacy())) await exitGame();
    Logger.log('[LoginMgr] entering login', stepIdx);
    this.stepIdx = stepIdx;
    await this.handler.enterLogin();
    Logger.log('[LoginMgr] login done');
    EventHub.inst.dispatch(Event.LoginOnceEv);
  }

  /** Lets him choose his role and opens the home screen. */
  async onLoginDone(): Promise<void> {
    await this.handler.handleSDKProfile().catch(logError);
    this.reportPlayer();
    this.reportMilestone('1-选择角色');
    const career = await chooseRole();
    this.reportMilestone('2-加载角色数据');
    while (!(await RoleMgr.inst.fetchRoleInfo(career))) await alert('获取角色数据失败，请重试', '确定');
    await toggleHomeView(true);
    if (DeviceInfo.isIOS) NativeMsgCenter.inst.callNative(NativeMessage.LOGIN_GAME_CENTER);
  }

  /** The host's services may fail; the player goes on. */
  private reportPlayer(): void {
    callSafely(logError, this.handler.onLoginDone, this.handler);
  }

  private reportMilestone(milestone: string): void {
    sdkStatisticBehavior('Achievement', { Achivment_name: `${this.stepIdx}.${milestone}` });
  }

  /** The connection is a new one, on which the server does not know the player. */
  async relogin(): Promise<void> {
    if (Player.inst.uid === null) return;
    await this.relogins.run(async () => {
      const loggedIn = SConn.inst.serial === GameAccount.inst.connection;
      if (this.notAutoRelogin || loggedIn) return;
      Player.inst.logout();
      // Nothing may be awaited before this: it stops the requests that have waited for the connection.
      if (!(await this.loginAgain())) return;
      Player.inst.startHeartBeat();
      AdvertMgr.inst.onRelogin();
      void Leader.inst.onRelogin();
    });
  }

  /** After an advert, during which the connection was closed. */
  async simpleRelogin(): Promise<void> {
    if (await this.relogins.run(() => this.loginAgain())) void Leader.inst.onRelogin();
  }

  /** Requests wait until the server knows the player again. False when it has put him out meanwhile. */
  private async loginAgain(): Promise<boolean> {
    await closeNetwork();
    let refusals = 0;
    while (!this.notAutoRelogin) {
      await SConn.inst.connectServer();
      const code = await this.handler.onPlayerLogin(true);
      if (this.notAutoRelogin) break;
      if (code === 0) {
        this.reportPlayer();
        openNetwork();
        return true;
      }
      if (code !== ENDED) refusals++;
      if (refusals === MAX_REFUSALS) await restartBecause('登录失败');
      // Until the next answer.
      network.netMask?.show();
      await TimerService.inst.waitTime(RETRY_MS);
    }
    return false;
  }

  /** Takes the version that the server runs; false when it is newer than this client. */
  checkVersion(version: Version | undefined): boolean {
    const own = GlobalConfig.inst.version.split('.').map(Number);
    if (!version || own.length !== 3) return true;
    const [major, minor, patch] = own;
    const { V1, V2, V3 } = version;
    if (V1 > major) {
      void alert('发现新版本，重启更新').then(restartGame);
      return false;
    }
    if (V1 === major && (V2 > minor || (V2 === minor && V3 > patch))) return false;
    if (DeviceInfo.isIOS) NativeMsgCenter.inst.callNative(NativeMessage.APPSTORE_CHECK_VERSION);
    return true;
  }
}
