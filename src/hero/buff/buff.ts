import { fromBinary } from '@bufbuild/protobuf';
import { CountDown } from '../../framework/count_down';
import { ObservableModel, observable } from '../../framework/model';
import { type BuffItem, type BuffType, VipBuffDataSchema } from '../../messages/buff_pb';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';

/** A privilege of the account, which lasts for a time or for good. */
export class Buff extends ObservableModel {
  /** Seconds left. */
  @observable accessor duration = 0;
  @observable accessor isDuration = false;
  @observable accessor expired = true;
  /** Rewards that wait for the player, and the days that gave them. */
  cumuReward: readonly string[] = [];
  cumuDays = 0;
  /** Rises with every record of the server. */
  @observable accessor rewardUpdateSignal = 0;
  private readonly countDown = new CountDown(left => {
    this.duration = left;
    this.expired = !this.isActive;
  });

  constructor(readonly type: BuffType) {
    super();
  }

  get isActive(): boolean {
    return this.duration > 0 || !this.isDuration;
  }

  /** The id of the red dot for its rewards. */
  getHintType(): number {
    return 10 * HintType.HtVipRwd + this.type;
  }

  update({ RestTime, IsDuration, Data }: BuffItem): void {
    this.isDuration = IsDuration;
    this.countDown.start(RestTime);
    const { Rewards, CumuDays } = fromBinary(VipBuffDataSchema, Data);
    this.cumuReward = Rewards;
    this.cumuDays = CumuDays;
    this.rewardUpdateSignal++;
    HintMgr.inst.setHint(this.getHintType(), Rewards.length);
  }
}

/** The month card and the privilege card. */
export class VipBuff extends Buff {}

/** The experience medal. */
export class ExpBuff extends Buff {}
