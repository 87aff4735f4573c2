import { GlobalConfig } from '../../core/config/global_config';
import { APP_ORIENTATION, Orientation } from '../../core/define';
import { Player } from '../../core/player/player';
import { type LaunchOptions, miniGameHost } from '../../engine/host';
import { lifecycle } from '../../engine/lifecycle';
import { view } from '../../engine/stage';
import { EventHub } from '../../framework/events';
import { encodeQuery } from '../../framework/http';
import { singleton } from '../../framework/singleton';
import { TipToaster } from '../../framework/tips';
import { HostEvent } from './host_events';
import { topMarginOf } from './margins';

/** Marks a link that a player of this game has shared. */
const OWN_TAG = 'quorlend';

export interface Rectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** The host's units for one design unit. */
const hostScale = () => view.scaleX / view.pixelRatio;

/** What the game needs of a mini-game host besides its adapters: the screen, links, the player's name and picture. */
export class MiniGameMgr {
  @singleton static accessor inst: MiniGameMgr;

  readonly wxSystemInfo = miniGameHost().getSystemInfoSync();
  /** The name and the picture that the player has shown us; empty until he does. */
  authName = '';
  authAvatarUrl = '';
  /** Whether the host may tell who the player is, as of the last login. */
  authorized = false;

  initMgr(): void {
    support.topMargin = topMarginOf(
      this.wxSystemInfo,
      hostScale(),
      APP_ORIENTATION === Orientation.LANDSCAPE,
    );
    EventHub.inst.addEventListener(HostEvent.OPTIONS, this.onLaunch, this);
    lifecycle.onEndRefused(() => TipToaster.inst.tip('退出游戏失败，请重启微信并进入游戏~'));
  }

  private onLaunch(options?: LaunchOptions): void {
    const from = options?.query?.from;
    if (from) GlobalConfig.inst.subChannel = String(from);
  }

  /** How the query of every shared link begins. Before the login it names nobody. */
  getBaseWXShareQuery(): string {
    const { uid, name } = Player.inst;
    return encodeQuery({ tag: OWN_TAG, uid: String(uid ?? ''), name });
  }

  /** Takes design units with y counted from the bottom, and gives the host's, counted from the top. */
  calcWechatDeviceRect({ x, y, width, height }: Rectangle): Rectangle {
    const scale = hostScale();
    const top = this.wxSystemInfo.screenHeight - (y + height) * scale;
    return { x: x * scale, y: top, width: width * scale, height: height * scale };
  }

  async checkAuthorized(): Promise<boolean> {
    const settings = await miniGameHost()
      .getSetting()
      .catch(() => null);
    this.authorized = settings?.authSetting?.['scope.userInfo'] === true;
    return this.authorized;
  }

  async onLoginDone(): Promise<void> {
    void this.checkAuthorized();
    const info = await platform.getUserInfo();
    this.updateWXUserInfo(info?.channel_username, info?.avatar);
  }

  /** The host's name and picture fill only what the player has not chosen himself. True when one was taken. */
  updateWXUserInfo(name = '', avatar = ''): boolean {
    const player = Player.inst;
    const takesName = name !== '' && player.isNewbieName(player.name);
    const takesAvatar = avatar !== '' && !player.avatarUrl;
    if (takesName) void player.modifyName(name, true);
    if (takesAvatar) void player.saveHeadUrl(avatar);
    return takesName || takesAvatar;
  }
}
