/*
 * Collects an account name with a password, or with the stored digest of a remembered account, and
 * hands them to the question given to open. The window closes once the question answers true and
 * stays for another try after false. The register window opened from here answers through the same
 * ask, so both share one pending question. Closing without a login sends an empty answer, so that
 * the asker learns of it.
 */
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import { UI_login_account } from '../../screen_bindings/login';
import { TEXT } from '../config/text';
import { AccRegistWnd } from './acc_regist_wnd';
import { GameAccount } from './game_account';
import type { AccountQuestion } from './login_view';

/** Asks for name and password, and offers the accounts that this device remembers. */
export class AccLoginWnd extends UI_login_account {
  protected override needsBackdrop = false;
  /** Put aside while an answer is awaited: one question at a time. */
  private question: AccountQuestion | null = null;
  private closed = false;

  override initUI(center?: boolean): void {
    super.initUI(center);
    this.modal = false;
    this.m_btn_login.on('click', this.login, this);
    this.m_btn_register.on('click', this.register, this);
    this.m_box_account.on('change', this.emptyPassword, this);
  }

  override async open(question: AccountQuestion): Promise<void> {
    this.question = question;
    this.offerAccounts();
    await super.open(question);
  }

  private offerAccounts(): void {
    const accounts = GameAccount.inst.getLocalAccounts();
    const recent = GameAccount.inst.getRecentLocalAccount();
    const box = this.m_box_account;
    box.items = accounts.map(({ account }) => account);
    // Runs parallel to items: the digest at an index belongs to the name at that index, and login
    // reads it back through box.value.
    box.values = accounts.map(({ digest }) => digest);
    // Gives -1 when there is no recent account or it is not in the list.
    box.selectedIndex = accounts.findIndex(({ account }) => account === recent);
    this.emptyPassword();
  }

  private emptyPassword(): void {
    this.m_password.text = '';
  }

  private async login(): Promise<void> {
    const box = this.m_box_account;
    const account = box.text.trim();
    const password = this.m_password.text;
    // A name typed over the chosen one is another account.
    const digest = account === box.items[box.selectedIndex] ? box.value : '';
    if (!account) TipToaster.inst.tip(TEXT(60122));
    else if (!password && !digest) TipToaster.inst.tip('请输入密码');
    else await this.ask(account, password || digest, false, !password);
  }

  private register(): void {
    void ScreenManager.inst.open(AccRegistWnd, async (account: string, password: string) => {
      const registered = await this.ask(account, password, true, false);
      if (registered) await ScreenManager.inst.close(AccRegistWnd.URL);
      // False lets the register window put its question back for another try.
      return registered;
    });
  }

  private async ask(...answer: Parameters<AccountQuestion>): Promise<boolean> {
    const { question } = this;
    // A second click during the wait ends here, with false and without a request.
    if (!question) return false;
    this.question = null;
    const loggedIn = await question(...answer);
    if (loggedIn) {
      void ScreenManager.inst.closeView(this);
    } else {
      this.question = question;
      // The window was closed during the wait, when tellClosed found no question to answer; the
      // empty answer is sent now instead.
      if (this.closed) this.tellClosed();
    }
    return loggedIn;
  }

  override async close(): Promise<void> {
    await super.close();
    this.closed = true;
    this.tellClosed();
  }

  /** An empty answer: the player has gone back. */
  private tellClosed(): void {
    const { question } = this;
    // Cleared before the call, so that the empty answer is given only once. After a successful
    // login there is no question left and nothing is sent.
    this.question = null;
    void question?.('', '', false, false);
  }
}
