/*
 * Asks for the player's real name and identity card number and has the server check them. confirm
 * tests the input on the device, then certify sends it and sorts the result. Adults and minors
 * both finish the answer with true, minors after a notice. A refusal shows a tip and leaves the
 * window open.
 */
import { TipToaster } from '../../framework/tips';
import { MessageID } from '../../messages/message_id_pb';
import { UI_certification } from '../../screen_bindings/login';
import { Answer } from '../../screens/answer';
import { onPress } from '../../screens/press';
import { alert } from '../misc/values';
import { type ArgOf, rpcCall } from '../network/rpc';
import { GameAccount } from './game_account';
import { minorsNotice } from './minors_notice';

/** Certified, but as a minor. */
const MINOR = 10003;

const refusals: Readonly<Record<number, string | undefined>> = {
  10001: '姓名与身份证号码不匹配',
  10002: '无此身份证号码',
};

/** Asks who the player is. Number and name are sent and forgotten. */
export class FatigueCertiWnd extends UI_certification {
  protected override needsBackdrop = false;
  private readonly answer = new Answer(this, false);

  override initUI(center?: boolean): void {
    super.initUI(center);
    onPress(this.m_btn_confirm, () => this.confirm());
  }

  override async open(onCertified: (certified: boolean) => void): Promise<void> {
    this.answer.promise(onCertified);
    await super.open(onCertified);
  }

  private async confirm(): Promise<void> {
    const IdentityCardNumber = this.m_id.text;
    const Name = this.m_name.text;
    // Trimming serves only this test. The name then goes untrimmed to the pattern, which allows
    // Chinese characters and the middle dot between parts of a name, so Latin letters or a stray
    // space are refused before anything is sent.
    if (!IdentityCardNumber.trim() || !Name.trim()) {
      TipToaster.inst.tip('身份证号码和姓名都不能为空！');
    } else if (!/^[\u4e00-\u9fa5\u00b7]+$/.test(Name)) {
      TipToaster.inst.tip('请输入正确的姓名！');
    } else {
      await this.certify({ Account: GameAccount.inst.lastAccountLoginArg, IdentityCardNumber, Name });
    }
  }

  private async certify(arg: ArgOf<MessageID.C2S_FATIGUE_CERTIFICATION>): Promise<void> {
    const { errcode } = await rpcCall(MessageID.C2S_FATIGUE_CERTIFICATION, arg);
    if (errcode === 0) TipToaster.inst.tip('验证成功！');
    else if (errcode === MINOR) await alert(minorsNotice, '确定');
    else {
      TipToaster.inst.tip(refusals[errcode] ?? '实名验证失败');
      // Leaves before finish, so the answer stays pending and the player can correct the input and
      // confirm again.
      return;
    }
    await this.answer.finish(true);
  }
}
