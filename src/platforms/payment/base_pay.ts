import type { SdkPayType } from '../../messages/payment_pb';

/** `reason` is what the player reads of a failure. */
export interface PayResult {
  readonly success: boolean;
  readonly reason: string;
}

export const PAID: PayResult = { success: true, reason: '' };

export function refusal(reason: string): PayResult {
  return { success: false, reason };
}

/** A way to pay for a pack of coupons. */
export interface BasePay {
  canPay(): boolean;
  pay(goodsId: number, payType: SdkPayType): Promise<PayResult>;
}
