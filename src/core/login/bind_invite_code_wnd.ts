/*
 * Asks for an invite code and binds it to the account of the last login request. The caller's
 * callback goes to Answer when the window opens. The window closes once the server reports the
 * account as bound; other refusals show a tip and leave it open, so that the player can correct
 * the code.
 */
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import { AccountErrcode } from '../../messages/login_pb';
import { MessageID } from '../../messages/message_id_pb';
import { UI_inviteCodeWnd } from '../../screen_bindings/login';
import { Answer } from '../../screens/answer';
import { onPress } from '../../screens/press';
import { rpcCall } from '../network/rpc';
import { GameAccount } from './game_account';

/**
 * Keyed by the server's error code; confirm has a general text for codes without an entry.
 */
const refusals: Readonly<Record<number, string | undefined>> = {
  [AccountErrcode.AeNoAccount]: '账号不存在',
  [AccountErrcode.AeAlreadyInvited]: '已经绑定过邀请码了',
  [AccountErrcode.AeWrongInviteCode]: '邀请码错误',
  [AccountErrcode.AeUsedInviteCode]: '邀请码已被使用',
};

/** Some servers take new players by invitation only. */
export class BindInviteCodeWnd extends UI_inviteCodeWnd {
  protected override needsBackdrop = false;
  private readonly answer = new Answer<[]>(this);

  override initUI(center?: boolean): void {
    super.initUI(center);
    onPress(this.m_btn_confirm, () => this.confirm());
  }

  override async open(onClosed: () => void): Promise<void> {
    // Handed over before the window opens, so that it is in place by the time the player can act.
    this.answer.promise(onClosed);
    await super.open(onClosed);
  }

  private async confirm(): Promise<void> {
    const InviteCode = this.m_id.text.trim();
    if (!InviteCode) {
      TipToaster.inst.tip('请输入邀请码');
      return;
    }
    // Sends the whole stored login argument, not just a name, so a login request must have filled
    // it before.
    const arg = { Account: GameAccount.inst.lastAccountLoginArg, InviteCode };
    const { errcode } = await rpcCall(MessageID.C2S_BIND_INVITE_CODE, arg);
    // An account bound earlier gets its tip here too, although the window then closes as after a
    // success.
    if (errcode !== 0) TipToaster.inst.tip(refusals[errcode] ?? '绑定失败');
    // Bound already, also when the answer to an earlier request was lost.
    const bound = errcode === 0 || errcode === AccountErrcode.AeAlreadyInvited;
    if (bound) await ScreenManager.inst.closeView(this);
  }
}
