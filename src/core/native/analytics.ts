// What the native app passes on to its analytics. Other builds have none.
import { SdkStatisticType } from '../define';
import { NativeMsgCenter } from './native_msg_center';

export function sdkStatisticRegister(accountId: string): void {
  NativeMsgCenter.inst.sdkStatistic(SdkStatisticType.ACC_REGISTER, { accountId });
}

export function sdkStatisticLogin(accountId: string, name: string): void {
  NativeMsgCenter.inst.sdkStatistic(SdkStatisticType.ACC_LOGIN, { accountId, name });
}

export function sdkStatisticBehavior(behavior: string, arg: object): void {
  NativeMsgCenter.inst.sdkStatistic(SdkStatisticType.BEHAVIOR, { behavior, arg });
}

export function sdkStatisticUserSet(properties: object): void {
  NativeMsgCenter.inst.sdkStatistic(SdkStatisticType.USER_SET, properties);
}

/** Properties that keep the value with which they were sent first. */
export function sdkStatisticUserSetOnce(properties: object): void {
  NativeMsgCenter.inst.sdkStatistic(SdkStatisticType.USER_SET_ONCE, properties);
}
