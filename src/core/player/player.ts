import { lifecycle } from '../../engine/lifecycle';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { IS_RELEASE } from '../../framework/build';
import { clock, msSince } from '../../framework/clock';
import { Logger } from '../../framework/logger';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import { TimerService } from '../../framework/timers';
import { TipToaster } from '../../framework/tips';
import { Leader } from '../../hero/role/leader';
import { RoleMgr } from '../../hero/role/role_mgr';
import type { LoginReply } from '../../messages/login_pb';
import { MessageID } from '../../messages/message_id_pb';
import { AdvertMgr } from '../../platforms/advert/advert_mgr';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { DEFAULT_USER_NAME_PREFIX } from '../define';
import { longToNumber, stringToLong } from '../misc/values';
import { sdkStatisticUserSetOnce } from '../native/analytics';
import { rpcCall } from '../network/rpc';
import { outside } from './outside';
import { readableName } from './player_name';
import { type ResourceAmount, ResourceMgr } from './resource_mgr';

const HEARTBEAT_MS = 1000;
const PING_MS = 5000;
/** So many seconds of sleep, in one or in many naps, leave nothing late enough to be noticed. */
const NAP_S = 5;
/** Accounts from after 8 December 2025, 00:00 at UTC+8, are new players to the analytics. */
const NEW_PLAYERS_SINCE = 1_765_123_200;

/** The player of a client without a server. */
export interface LocalProfile {
  uid: string;
  name: string;
  avatarUrl: string;
  res?: readonly ResourceAmount[];
}

/** Whoever is logged in. */
export class Player extends ObservableModel {
  /** The record holds a new login. */
  static readonly LoginEvt = 'LoginEvt';
  static readonly LogoutEvt = 'LogoutEvt';

  @singleton static accessor inst: Player;

  /** Nothing before the first login. */
  uid: bigint | null = null;
  uidNum = 0;
  @observable accessor name = '';
  level = 0;
  avatarUrl = '';
  /** In yuan. */
  @observable accessor totalRecharge = 0;
  /** When the account was made, in seconds since 1970. */
  createTime = 0;
  /** The server's clock at the last ping, in seconds since 1970. */
  serverTime = 0n;
  /** The reading of the client's clock at that time. */
  private pingedAt = 0;
  /** What the first ping since the login, or since the device's last sleep, has told, and when it was sent. */
  private awakeSince: { readonly serverTime: bigint; readonly sentAt: number } | null = null;
  /** Gets the rewards of adverts without watching them. */
  isAdVip = false;
  /** Whether the account was made by this login; until that has been reported. */
  isNewAcc = false;
  private pinging = false;

  async login(reply: LoginReply): Promise<void> {
    this.update(reply);
    this.describeToAnalytics();
    this.begin();
    await outside.alertNotAdult?.(reply.IsAdult);
  }

  /** What every login tells, also one that only replaces the connection. */
  update(reply: LoginReply): void {
    this.fill(reply);
    this.updateResource(reply.Resources);
    HintMgr.inst.setHints(reply.Hints);
    if (reply.RoleList) RoleMgr.inst.initRoleBriefs(reply.RoleList);
    if (reply.EqOpCnt) EquipMgr.inst.initEquipOpCnt(reply.EqOpCnt);
  }

  loginLocal({ uid, name, avatarUrl, res }: LocalProfile): void {
    this.uid = stringToLong(uid);
    this.uidNum = longToNumber(this.uid);
    this.name = name;
    this.avatarUrl = avatarUrl;
    if (res) this.updateResource(res);
    this.begin();
  }

  logout(): void {
    TimerService.inst.remove(this.beat, this);
    TimerService.inst.remove(this.ping, this);
    lifecycle.offShow(this.pingAnew, this);
    this.dispatch(Player.LogoutEvt);
  }

  /** Starts what ticks while the player is in the game; begun again, it does not tick twice. */
  startHeartBeat(): void {
    // Whoever has logged in has been told everything.
    this.awakeSince = null;
    void this.ping();
    TimerService.inst.add(HEARTBEAT_MS, -1, this.beat, this);
    TimerService.inst.add(PING_MS, -1, this.ping, this);
    lifecycle.onShow(this.pingAnew, this);
  }

  /** `force` takes the host's nickname in place of a name that the player never chose. */
  async modifyName(wanted: string, force = false): Promise<boolean> {
    const name = readableName(wanted);
    if (name === this.name) return false;
    const { errcode } = await rpcCall(MessageID.C2S_MODIFY_NAME, { Name: name, Force: force });
    if (errcode === 0) this.name = name;
    return errcode === 0;
  }

  async saveHeadUrl(url: string): Promise<boolean> {
    if (url === this.avatarUrl) return false;
    const { errcode } = await rpcCall(MessageID.C2S_UPDATE_HEADIMG, { HeadUrl: url });
    if (errcode === 0) this.avatarUrl = url;
    return errcode === 0;
  }

  /** Whether the player still bears a name that nobody chose. */
  isNewbieName(name: string): boolean {
    return name.startsWith(DEFAULT_USER_NAME_PREFIX);
  }

  updateResource(list: readonly ResourceAmount[], reason: string | number = '', notify = false): void {
    ResourceMgr.inst.updateResource(list, reason, notify);
  }

  /** Runs an operator's command on the server. */
  async execGmCommand(text: string): Promise<void> {
    if (IS_RELEASE) return;
    const { errcode } = await rpcCall(MessageID.C2S_GM_COMMAND, { Command: text });
    TipToaster.inst.tip(errcode === 0 ? 'OK Buddy!' : `FAIL Dude...${errcode}`);
  }

  private fill(reply: LoginReply): void {
    this.uid = reply.Uid;
    this.uidNum = longToNumber(reply.Uid);
    this.name = reply.Name;
    this.level = reply.Level;
    this.avatarUrl = reply.HeadUrl.startsWith('http') ? reply.HeadUrl : '';
    this.totalRecharge = longToNumber(reply.TotalRecharge);
    this.createTime = reply.CreateTime;
    Logger.log('loginReply--', String(reply.Uid));
  }

  private describeToAnalytics(): void {
    sdkStatisticUserSetOnce({
      register_situation: this.createTime > NEW_PLAYERS_SINCE ? '新玩家' : '老玩家',
    });
    sdkStatisticUserSetOnce({ Character_uid: String(this.uid) });
    sdkStatisticUserSetOnce({ Character_nickname: this.name });
  }

  private begin(): void {
    this.dispatch(Player.LoginEvt, undefined, error => {
      Logger.error('Player.LoginEvt dispatch error occur!', error);
    });
    this.startHeartBeat();
  }

  private beat(): void {
    Leader.inst.gameTime++;
  }

  /** The device may have slept, and its player taps at once. An answer that is still on its way tells the old time. */
  private pingAnew(): void {
    this.pinging = false;
    void this.ping();
  }

  private async ping(): Promise<void> {
    // The connection is closed during an advert. While it is down, one ping waits for it, not hundreds.
    if (this.pinging || AdvertMgr.inst.isAdvertisePlaying) return;
    this.pinging = true;
    const sentAt = clock.now();
    const { reply } = await rpcCall(MessageID.C2S_PING, null, false, false);
    this.pinging = false;
    if (!reply) return;
    this.watchForSleep(reply.ServerTime, sentAt);
    // It tells whole seconds, and may have been long on its way: a clock that agrees with it goes on without a jump.
    const ahead = this.serverNow - longToNumber(reply.ServerTime);
    const agrees = ahead >= 0 && ahead <= 1 + (clock.now() - sentAt) / 1000;
    this.serverTime = reply.ServerTime;
    this.pingedAt = clock.now() - (agrees ? 1000 * ahead : 0);
  }

  /**
   * While the device sleeps, the clock of a page stands still, and with it all that the client counts by it. Awake, no more
   * time lies between two answers, however late they are, than has passed since the first one was asked for.
   */
  private watchForSleep(serverTime: bigint, sentAt: number): void {
    this.awakeSince ??= { serverTime, sentAt };
    const awakeFor = msSince(this.awakeSince.sentAt) / 1000;
    if (longToNumber(serverTime - this.awakeSince.serverTime) - awakeFor <= NAP_S) return;
    this.awakeSince = { serverTime, sentAt };
    void Leader.inst.onWake();
  }

  /** The server's clock now, in seconds since 1970. Until the first ping the device's has to do. */
  get serverNow(): number {
    if (this.serverTime === 0n) return clock.date() / 1000;
    return Number(this.serverTime) + (clock.now() - this.pingedAt) / 1000;
  }
}
