import { sdkStatisticBehavior } from '../../core/native/analytics';
import { fetchReply, requestReply } from '../../core/network/request';
import { rpcPush } from '../../core/network/rpc';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import { Leader } from '../../hero/role/leader';
import type { Mail, MailList } from '../../messages/mail_pb';
import { MessageID } from '../../messages/message_id_pb';
import { RewardCenter } from '../../modes/reward/reward_center';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';
import { MailItem } from './mail_item';

const targets = (mails: readonly MailItem[]) => ({ Ids: mails.map(({ id }) => id) });

/** The mails of this role, as the server listed them last. */
export class MailMgr extends ObservableModel {
  @singleton static accessor inst: MailMgr;

  /** Newest first. */
  @observable accessor mails: readonly MailItem[] = [];

  get unreadCnt(): number {
    return this.mails.filter(mail => !mail.isRead).length;
  }

  /** Empty when the server refuses. */
  async fetchMail(): Promise<readonly MailItem[]> {
    const reply = await fetchReply('fetchMail', MessageID.C2S_FETCH_MAIL_LIST, { MinMailId: 0 });
    if (reply) this.keep(reply);
    else this.mails = [];
    return this.mails;
  }

  /** Ends when the player has seen the rewards. */
  async getMailReward(mails: readonly MailItem[]): Promise<boolean> {
    const reply = await requestReply('getMailReward', MessageID.C2S_GET_MAIL_REWARD, targets(mails));
    if (!reply) return false;
    for (const mail of mails) {
      mail.isReward = true;
      mail.isRead = true;
    }
    this.updateHint();
    sdkStatisticBehavior('Frequency_uses', { uses: '邮件' });
    if (reply.Rewards.length > 0) await RewardCenter.inst.showGetRewardWnd(reply);
    return true;
  }

  markMailRead(mails: readonly MailItem[]): void {
    rpcPush(MessageID.C2S_READ_MAIL, targets(mails));
    for (const mail of mails) mail.isRead = true;
    this.updateHint();
  }

  async delReadMails(): Promise<boolean> {
    const reply = await requestReply('delReadMails', MessageID.C2S_DEL_READ_MAIL);
    if (reply) this.keep(reply);
    return reply !== null;
  }

  /** Only right after the list has changed: between two fetches the server's count is the newer one. */
  private updateHint(): void {
    HintMgr.inst.setHint(HintType.HtMail, this.unreadCnt);
  }

  private keep({ Mails }: MailList): void {
    const own = Mails.filter(({ Career }) => Career === 0 || Career === Leader.inst.career);
    this.mails = own.map(record => this.take(record)).sort((a, b) => b.time - a.time);
    this.updateHint();
  }

  /** A mail stays the object that the player may be reading. */
  private take(record: Mail): MailItem {
    const known = this.mails.find(({ id }) => id === record.Id);
    known?.update(record);
    return known ?? new MailItem(record);
  }
}

/** The first of the mails, up to the one whose equipment would not fit into so many places. */
export function mailsThatFit<M extends Pick<MailItem, 'equipCnt'>>(mails: readonly M[], room: number): M[] {
  let left = Math.max(room, 0);
  const tooBig = mails.findIndex(mail => {
    left -= mail.equipCnt;
    return left < 0;
  });
  return mails.slice(0, tooBig < 0 ? undefined : tooBig);
}
