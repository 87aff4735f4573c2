import { DeviceInfo } from '../../framework/device';
import { ScreenManager } from '../../framework/screens';
import { LocalStore } from '../../framework/store';
import { UI_private } from '../../screen_bindings/login';
import { Answer } from '../../screens/answer';
import { LocalStorageKey } from '../define';
import { PrivacyDetailWnd } from './privacy_detail_wnd';

/** Asks for the agreement to terms and privacy policy, once on each device. */
export class PrivacyWnd extends UI_private {
  private readonly answer = new Answer(this, false);

  /** True when the player may go on. */
  static async confirmPrivacy(): Promise<boolean> {
    const { LSK_AGREE_PRIVACY } = LocalStorageKey;
    // The native app has asked before it opened the client.
    if (DeviceInfo.isNative || LocalStore.get(LSK_AGREE_PRIVACY)) return true;
    const agreed = await new Promise<boolean>((resolve, reject) => {
      ScreenManager.inst.open(PrivacyWnd, resolve).catch(reject);
    });
    if (agreed) LocalStore.set(LSK_AGREE_PRIVACY, true);
    return agreed;
  }

  override initUI(center?: boolean): void {
    super.initUI(center);
    this.modal = false;
    this.m_btn1.on('click', () => PrivacyDetailWnd.openTermsWnd(true));
    this.m_btn2.on('click', () => PrivacyDetailWnd.openPrivacyWnd(true));
    this.m_cancelBtn.on('click', () => this.answer.finish(false));
    this.m_acceptBtn.on('click', () => this.answer.finish(true));
  }

  override async open(onAnswered: (agreed: boolean) => void): Promise<void> {
    this.answer.promise(onAnswered);
    await super.open(onAnswered);
  }
}
