import { offerLinks } from '../../core/misc/links';
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import { UI_exchange_code_wnd } from '../../screen_bindings/common';
import { onPress } from '../../screens/press';
import { exchangeGiftCode } from './gift_code';

/** Where the player types a gift code. After a refusal it stays, so that he can mend the code. */
export class GiftCodeWnd extends UI_exchange_code_wnd {
  override initUI(): void {
    super.initUI();
    offerLinks(this.m_qq);
    onPress(this.m_btn_confirm, () => this.exchange());
  }

  private async exchange(): Promise<void> {
    const code = this.m_id.text.trim();
    if (!code) TipToaster.inst.tip('请输入兑换码！');
    else if (await exchangeGiftCode(code)) await ScreenManager.inst.closeView(this);
  }
}
