import { Data } from '../../core/config/data';
import { longToNumber } from '../../core/misc/values';
import { ObservableModel, observable } from '../../framework/model';
import { shorten } from '../../framework/text';
import { type Mail, MailTypeEnum } from '../../messages/mail_pb';
import { RewardCenter } from '../../modes/reward/reward_center';
import type { RewardItem } from '../../modes/reward/reward_item';

/** A longer title would be shrunk until nobody can read it. */
const TITLE_LIMIT = 36;

/** One mail from the game's operators. */
export class MailItem extends ObservableModel {
  readonly id: number;
  readonly title: string;
  /** May hold colour markup and links. */
  readonly content: string;
  /** When it was sent, in seconds since 1970. */
  readonly time: number;
  /** Whom it is for; 0 for every career. */
  readonly career: number;
  readonly rewards: readonly RewardItem[];
  /** Whether its rewards have been claimed. */
  @observable accessor isReward = false;
  /** A mail with rewards counts as read when they have been claimed. */
  @observable accessor isRead = false;

  constructor(record: Mail) {
    super();
    const row = record.MailType === MailTypeEnum.CUSTOM ? Data.mail_config.get(record.MailType) : undefined;
    this.id = record.Id;
    this.title = shorten(row?.title ?? record.Title, TITLE_LIMIT);
    this.content = record.Content;
    this.time = longToNumber(record.Time);
    this.career = record.Career;
    this.rewards = RewardCenter.inst.rewardList2RewardItems(record.Rewards, false, false);
    this.update(record);
  }

  /** Takes what can change. */
  update({ IsReward, IsRead }: Mail): void {
    this.isReward = IsReward;
    this.isRead = IsRead;
  }

  get hasRewards(): boolean {
    return this.rewards.length > 0;
  }

  /** The places of the bag that its rewards need. */
  get equipCnt(): number {
    return this.rewards.reduce((sum, { isEquip, amount }) => sum + (isEquip ? Math.max(amount, 1) : 0), 0);
  }
}
