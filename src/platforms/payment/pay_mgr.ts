import { FunctionMgr } from '../../core/config/function_mgr';
import { GlobalConfig } from '../../core/config/global_config';
import { IS_RELEASE } from '../../framework/build';
import { logError } from '../../framework/callbacks';
import { DeviceInfo } from '../../framework/device';
import { singleton } from '../../framework/singleton';
import { SdkPayType } from '../../messages/payment_pb';
import { AndroidPay } from './android_pay';
import { type BasePay, type PayResult, refusal } from './base_pay';
import { TestPay } from './test_pay';

/** Sells coupons for money, in the way that this host and channel have, one payment at a time. */
export class PayMgr {
  @singleton static accessor inst: PayMgr;

  private backEnd: BasePay | null = null;
  private paying = false;

  init(): void {
    if (!IS_RELEASE && GlobalConfig.inst.channel === 'debug') this.backEnd = new TestPay();
    else this.backEnd = DeviceInfo.isAndroid ? new AndroidPay() : null;
  }

  canMakePay(): boolean {
    return this.backEnd?.canPay() ?? false;
  }

  /** `goodsId` names a pack of coupons. Never rejects. */
  async pay(goodsId: number, payType = SdkPayType.Raw): Promise<PayResult> {
    if (!this.backEnd || !this.canMakePay()) return refusal('支付功能未开启，请下载最新版本后再试');
    if (!GlobalConfig.inst.isTestChannel && !FunctionMgr.inst.isPayMethodSupported(payType)) {
      return refusal('不支持该支付方式，请下载最新版本。');
    }
    // The player will hear of the payment that runs.
    if (this.paying) return refusal('');
    this.paying = true;
    try {
      return await this.backEnd.pay(goodsId, payType);
    } catch (error) {
      logError(error);
      return refusal('支付失败');
    } finally {
      this.paying = false;
    }
  }
}
