/*
 * Collects a name and a password typed twice, checks them and passes them to the question given to
 * open. The window does not close itself: AccLoginWnd does that once the registration has
 * succeeded.
 */
import { TipToaster } from '../../framework/tips';
import { UI_login_register } from '../../screen_bindings/login';
import { TEXT } from '../config/text';

/**
 * Both ends are allowed: 4 and 8 characters pass, 3 and 9 are refused.
 */
const SHORTEST_PASSWORD = 4;
const LONGEST_PASSWORD = 8;

type RegisterQuestion = (account: string, password: string) => Promise<boolean>;

/** Asks for the name and the password of a new account. */
export class AccRegistWnd extends UI_login_register {
  protected override needsBackdrop = false;
  private question: RegisterQuestion | null = null;

  override initUI(center?: boolean): void {
    super.initUI(center);
    this.modal = false;
    this.m_btn_confirm.on('click', this.confirm, this);
  }

  override async open(question: RegisterQuestion): Promise<void> {
    this.question = question;
    // Emptied at each opening, so that no password typed earlier is still there.
    for (const field of [this.m_account, this.m_password, this.m_password2]) field.text = '';
    await super.open(question);
  }

  private async confirm(): Promise<void> {
    const account = this.m_account.text.trim();
    // Taken as typed, unlike the name: spaces count towards the length.
    const password = this.m_password.text;
    if (!account) return;
    if (password !== this.m_password2.text) {
      TipToaster.inst.tip(TEXT(60134));
    } else if (password.length < SHORTEST_PASSWORD || password.length > LONGEST_PASSWORD) {
      TipToaster.inst.tip(TEXT(60143));
    } else {
      await this.ask(account, password);
    }
  }

  /** One question at a time. */
  private async ask(account: string, password: string): Promise<void> {
    const { question } = this;
    this.question = null;
    const registered = await question?.(account, password);
    // After a refusal the same question can be asked again. A click during the wait had found
    // null, so it called nothing and only writes that null back.
    if (!registered) this.question = question;
  }
}
