import { ShopMgr } from '../../features/shop/shop_mgr';
import { callSafely, logError } from '../../framework/callbacks';
import { clock } from '../../framework/clock';
import { HashDict } from '../../framework/containers';
import { Logger } from '../../framework/logger';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import { duration, format } from '../../framework/text';
import { Leader } from '../../hero/role/leader';
import type { MaxResNum } from '../../messages/role_pb';
import { TEXT } from '../config/text';
import { longToNumber, wrapReason } from '../misc/values';
import { sdkStatisticBehavior } from '../native/analytics';
import { outside } from './outside';
import { type ResPropName, ResType, ResType2Info } from './res_type';

/** What the server owns of one kind, not the change. */
export interface ResourceAmount {
  Type: number;
  Amount: number | bigint;
}

/** Spending that the analytics hear of. */
const spendBehaviors: Readonly<Record<number, string | undefined>> = {
  [ResType.T_GOLD]: 'Gold_consumption',
  [ResType.T_JADE]: 'Diamond_consumption',
  [ResType.T_JL]: 'Ticket_consumption',
  [ResType.T_COUPON]: 'Coupon_consumption',
};

const HOUR_MS = 3_600_000;

function changeEvent(kind: number): string {
  return `__res${kind}_update__`;
}

/** `init` gives the class an observable property for each kind. */
const Amounts = ObservableModel as unknown as abstract new () => ObservableModel &
  Record<ResPropName, number>;

/** How much the player owns of each kind of resource, as the server told last. */
export class ResourceMgr extends Amounts {
  @singleton static accessor inst: ResourceMgr;

  private readonly amounts = new HashDict<number, number>();

  /** Stamina is not refilled beyond it. */
  @observable accessor maxTl = 0;

  static init(): void {
    for (const [key, info] of Object.entries(ResType2Info)) {
      const kind = Number(key);
      if (!info) continue;
      ObservableModel.defineProp<ResourceMgr>(
        ResourceMgr,
        info.prop,
        function () {
          return this.amounts.getValue(kind) ?? 0;
        },
        function (amount: number) {
          this.amounts.setValue(kind, amount);
        },
      );
    }
  }

  static resType2PropName(kind: number): ResPropName | '' {
    return ResType2Info[kind]?.prop ?? '';
  }

  static resType2Icon(kind: number): string {
    return ResType2Info[kind]?.icon ?? '';
  }

  static resType2Name(kind: number): string {
    const info = ResType2Info[kind];
    return info ? TEXT(info.name) : '';
  }

  static resType2Desc(kind: number): string {
    const info = ResType2Info[kind];
    return info ? TEXT(info.desc) : '';
  }

  /** Says of stamina when the next one comes: at every full hour. */
  static resType2DescWithTimer(kind: number): string {
    const desc = ResourceMgr.resType2Desc(kind);
    return kind === ResType.T_JL ? `${desc}\n\n下次恢复：${duration(secondsToFullHour(), 'hms')}` : desc;
  }

  static resType2Rare(kind: number): number {
    return ResType2Info[kind]?.rare ?? 0;
  }

  static resType2DetailWithTimer(kind: number): string {
    return `${ResourceMgr.resType2Name(kind)}\n${ResourceMgr.resType2DescWithTimer(kind)}`;
  }

  getResource(kind: number): number {
    return this.amounts.getValue(kind) ?? 0;
  }

  setResource(kind: number, amount: number): void {
    const info = ResType2Info[kind];
    if (!info) {
      Logger.error("ResourceMgr: can't find resource type:", kind);
      return;
    }
    this[info.prop] = amount;
    this.dispatch(changeEvent(kind));
  }

  /** With `notify` and a reason, what was spent goes to the analytics. */
  updateResource(list: readonly ResourceAmount[], reason: string | number = '', notify = false): void {
    for (const { Type: kind, Amount } of list) {
      const amount = longToNumber(Amount);
      const change = amount - this.getResource(kind);
      if (kind === ResType.T_EXP && change > 0) showExpGain(change);
      this.setResource(kind, amount);
      if (notify && reason && change < 0) reportSpending(kind, -change, String(reason));
      if (kind === ResType.T_GOLD && change !== 0) Leader.inst.checkCareerLevelHint();
    }
  }

  updateMaxRes(maxRes: MaxResNum): void {
    this.maxTl = maxRes.MaxTL;
  }

  /** Calls back at once with kind, amount and amount, then after every update of the kind without values. */
  addResListener(
    kind: number,
    callback: (kind?: number, amount?: number, old?: number) => void,
    target?: object,
  ): void {
    this.addEventListener(changeEvent(kind), callback, target);
    const amount = this.getResource(kind);
    callSafely(logError, callback, target, kind, amount, amount);
  }
}

function secondsToFullHour(): number {
  const now = new Date(clock.date());
  // Time zones may begin their hours at other minutes than the world's clock.
  const passed = (now.getMinutes() * 60 + now.getSeconds()) * 1000 + now.getMilliseconds();
  return (HOUR_MS - passed) / 1000;
}

function showExpGain(gain: number): void {
  try {
    outside.showExpGain?.(gain);
  } catch (error) {
    Logger.warn('Failed to show EXP popup:', error);
  }
}

function reportSpending(kind: number, amount: number, reason: string): void {
  const behavior = spendBehaviors[kind];
  if (!behavior) return;
  const spent = { consumption_type: wrapReason(reason), consumption_quantity: amount };
  Logger.log(
    format(
      '[updateResource] behavior: {0}, consumption_type: {1}, consumption_quantity: {2}',
      behavior,
      spent.consumption_type,
      amount,
    ),
  );
  sdkStatisticBehavior(behavior, kind === ResType.T_COUPON ? { ...spent, ...couponDetails() } : spent);
}

/** Coupons are bought with money: the analytics also hear how far the player has come. */
function couponDetails(): object {
  const { stage, level } = Leader.inst;
  const firstPay = ShopMgr.inst.isFirstCouponPay;
  ShopMgr.inst.isFirstCouponPay = false;
  return {
    first_pay: firstPay ? '是' : '否',
    level_id: stage.maxUnlockStageId,
    Level_stp_sentiment: `${level}级`,
  };
}
