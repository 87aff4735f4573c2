import { sentText } from '../../core/config/text';
import { type ActItem as ActItemRecord, ActItemStatus } from '../../messages/activity_pb';

/** What can be had comes first, then what lies ahead, then what is done. */
const statusOrder: Readonly<Record<number, number | undefined>> = {
  [ActItemStatus.FINISH]: 0,
  [ActItemStatus.UNFINISH]: 1000,
};
const LAST = 2000;

/** One line of an activity: a goal with its reward, or an exchange. */
export class ActItem {
  readonly id: number;
  readonly actId: number;
  readonly rewards: readonly string[];
  /** "{0}" stands for the goal, "{1}" for the progress. */
  readonly desc: string;
  /** The item that has to be finished before this one is shown; 0 for none. */
  readonly depItemId: number;
  /** The price of an exchange; empty for what is only claimed. */
  readonly exchangeNeed: readonly string[];
  show = false;
  totalCnt = 0;
  /** The progress; of an exchange, how many are left. */
  finishCnt = 0;
  status = ActItemStatus.UNFINISH;

  constructor(record: ActItemRecord) {
    this.id = record.Id;
    this.actId = record.ActId;
    this.rewards = record.Reward;
    this.desc = sentText(record.DescId);
    this.depItemId = record.DepItemId;
    // An exchange of gems names a kind of gem there, and is claimed like a reward.
    this.exchangeNeed = record.Option > 0 ? [] : record.ExchangeNeed;
    this.update(record);
  }

  get isExchange(): boolean {
    return this.exchangeNeed.length > 0;
  }

  get priority(): number {
    return this.id + (statusOrder[this.status] ?? LAST);
  }

  update({ FinishCnt, TotalCnt, St }: ActItemRecord): void {
    this.totalCnt = TotalCnt;
    this.finishCnt = FinishCnt;
    this.status = St;
  }
}
