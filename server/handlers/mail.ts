/*
 * Lists, claims, marks and deletes the mails stored on an account. A mail moves from unread to
 * read, either by being opened or, if it carries rewards, by having them claimed, and read mails
 * are what a deletion removes. Claiming and the unread count look at mails for the career being
 * played.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { type MailSchema, MailTypeEnum } from '../../src/messages/mail_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import type { Handlers } from '../link/protocol';
import type { Player } from '../player';
import { need } from '../refusal';
import { granted, readRewards } from '../rules/rewards';
import type { Mail } from '../store/records';

const LONGEST_LIST = 100;
/** The red dot that tells of unread mails. What is read or claimed the client takes off it by itself. */
export const MAIL_HINT = 1;

const mailMessage = (mail: Mail): MessageInitShape<typeof MailSchema> => ({
  Id: mail.id,
  Title: mail.title,
  Content: mail.content,
  Time: BigInt(mail.sentAt),
  IsReward: mail.taken,
  IsRead: mail.read,
  MailType: MailTypeEnum.CUSTOM,
  Career: mail.career,
  Rewards: mail.rewards,
});

/**
 * Spreads into a new array first, since sort works in place and would reorder the account's own
 * list. Beyond 100 mails, those with the lowest IDs are left out.
 */
const newest = (mails: readonly Mail[]) => ({
  Mails: [...mails]
    .sort((a, b) => b.id - a.id)
    .slice(0, LONGEST_LIST)
    .map(mailMessage),
});

/**
 * Career 0 addresses a mail to all roles of the account.
 */
const isFor = (mail: Mail, career: number): boolean => mail.career === 0 || mail.career === career;

export const unreadMails = ({ account }: Player): number =>
  account.mails.filter(mail => !mail.read && isFor(mail, account.career)).length;

export const mail = {
  [MessageID.C2S_FETCH_MAIL_LIST]: ({ account }, { MinMailId }) =>
    newest(account.mails.filter(({ id }) => id > MinMailId)),

  [MessageID.C2S_GET_MAIL_REWARD](player, { Ids }) {
    const { account } = player;
    player.answers(MessageID.S2C_UPDATE_HINT, MAIL_HINT);
    // Filtering the account's mails rather than walking Ids means that an ID sent twice still pays
    // once.
    const mails = account.mails.filter(
      mail => Ids.includes(mail.id) && !mail.taken && mail.rewards.length > 0 && isFor(mail, account.career),
    );
    need(mails.length > 0);
    for (const mail of mails) {
      mail.taken = true;
      mail.read = true;
    }
    const rewards = mails.flatMap(mail => readRewards(mail.rewards));
    return granted(player, rewards);
  },

  [MessageID.C2S_READ_MAIL](player, { Ids }) {
    player.answers(MessageID.S2C_UPDATE_HINT, MAIL_HINT);
    for (const mail of player.account.mails) {
      // A mail with rewards stays unread here until they are claimed, which keeps it out of reach
      // of the deletion below.
      if (Ids.includes(mail.id) && mail.rewards.length === 0) mail.read = true;
    }
  },

  [MessageID.C2S_DEL_READ_MAIL]({ account }) {
    account.mails = account.mails.filter(mail => !mail.read);
    return newest(account.mails);
  },
} satisfies Partial<Handlers>;
