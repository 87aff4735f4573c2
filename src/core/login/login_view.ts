/*
 * Offers the ways into the game as buttons and runs the one that the player picks. `open` takes
 * three callbacks from its caller, and each attempt, whether from a button, the auth button or the
 * account window, runs through `login`, which locks the screen meanwhile. A true result closes the
 * account windows and then the view; a false one unlocks the screen for another try. The view
 * sends no request itself.
 */
import { DeviceInfo } from '../../framework/device';
import { ScreenManager } from '../../framework/screens';
import { UI_login } from '../../screen_bindings/login';
import { FunctionMgr } from '../config/function_mgr';
import { GlobalConfig } from '../config/global_config';
import { IOS_EXAMINE_VERSION } from '../define';
import { AccLoginWnd } from './acc_login_wnd';
import { AccRegistWnd } from './acc_regist_wnd';
import { type AuthButton, createAuthButton } from './auth_button';
import { RatingHelpWnd } from './rating_help_wnd';
import { ratingNotice } from './rating_notice';

/** True when a player is logged in afterwards. The password may be the digest of a remembered account. */
export type AccountQuestion = (
  account: string,
  password: string,
  isRegister: boolean,
  isDigest: boolean,
) => Promise<boolean>;

/** What the buttons lead to. Each answers whether a player is logged in. */
export interface LoginWays {
  account: AccountQuestion;
  sdk: (sdkType: string) => Promise<boolean>;
  tourist: () => Promise<boolean>;
}

/**
 * A sub-channel that is not listed gives undefined, which lets `channelPage` fall back.
 */
const pagesBySubChannel: Readonly<Record<string, number | undefined>> = {
  taptap_inner: 3,
  taptap_quorlend: 3,
  taptap: 2,
  tapplay: 3,
  hykb: 5,
  m4399: 5,
};

/** The page of the controller "channel", which shows the buttons that this host and store offer. */
function channelPage(): number {
  // The host decides first, so the sub-channel counts only outside WeChat, QQ and native iOS.
  if (DeviceInfo.isWeChat || DeviceInfo.isQQ) return 1;
  if (DeviceInfo.isNative && DeviceInfo.isIOS) return IOS_EXAMINE_VERSION ? 0 : 5;
  const { isTestChannel, subChannel } = GlobalConfig.inst;
  // "taptap" gives page 2 even on a test channel; an unlisted name gives 6 there and 0 elsewhere.
  return pagesBySubChannel[subChannel] ?? (isTestChannel ? 6 : 0);
}

/** The first full screen: the ways into the game. */
export class LoginView extends UI_login {
  /**
   * Null until `open`; as long as it is, `login` answers false and starts nothing.
   */
  private ways: LoginWays | null = null;
  private authButton: AuthButton | null = null;

  override initUI(): void {
    super.initUI();
    this.ctr_channel.selectedIndex = channelPage();
    this.m_btn_acc_login.on('click', this.openAccountWindow, this);
    this.m_btn_tour_login.on('click', () => this.login(ways => ways.tourist()));
    this.m_btn_wechat_login.on('click', () => this.login(ways => ways.sdk('wechat')));
    this.m_btn_tap_login.on('click', () => this.login(ways => ways.sdk('taptap')));
    this.m_btn_capda.on('click', this.showRating, this);
  }

  override async open(
    account: LoginWays['account'],
    sdk: LoginWays['sdk'],
    tourist: LoginWays['tourist'],
  ): Promise<void> {
    // Set before the auth button is made and the screen opens, because both can start a login.
    this.ways = { account, sdk, tourist };
    this.authButton = createAuthButton(sdkType => this.login(ways => ways.sdk(sdkType)));
    await super.open(account, sdk, tourist);
  }

  private async login(start: (ways: LoginWays) => Promise<boolean>): Promise<boolean> {
    if (!this.ways) return false;
    // Keeps a second press from starting another attempt. After a success the lock stays, since
    // the view is closing.
    this.touchable = false;
    const loggedIn = await start(this.ways);
    if (loggedIn) await this.finish();
    else this.touchable = true;
    return loggedIn;
  }

  private openAccountWindow(): void {
    this.showButtons(false);
    const answer: AccountQuestion = async (account, password, isRegister, isDigest) => {
      // An answer without account or password starts no attempt and only brings the buttons back.
      // After a failed attempt they stay hidden, and the window gets false.
      if (account && password) {
        return this.login(ways => ways.account(account, password, isRegister, isDigest));
      }
      this.showButtons(true);
      return false;
    };
    // If the window fails to open, the hidden buttons would leave the player no way in.
    ScreenManager.inst.open(AccLoginWnd, answer).catch(() => this.showButtons(true));
  }

  private showButtons(visible: boolean): void {
    const buttons = [
      this.m_btn_acc_login,
      this.m_btn_wechat_login,
      this.m_btn_tap_login,
      this.m_btn_tour_login,
    ];
    for (const button of buttons) button.visible = visible;
  }

  private showRating(): void {
    const notice = ratingNotice(FunctionMgr.inst.isInAppPurchaseOpen());
    void ScreenManager.inst.open(RatingHelpWnd, '适龄提示', notice);
  }

  private async finish(): Promise<void> {
    this.authButton?.destroy();
    await ScreenManager.inst.close(AccRegistWnd.URL);
    await ScreenManager.inst.close(AccLoginWnd.URL);
    await ScreenManager.inst.closeView(this);
  }
}
