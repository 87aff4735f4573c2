/*
 * Draws one line of the mailbox and chooses the status page, which the letter's window uses too.
 * `setMail` moves the cell from one mail to the next, and the binding then keeps its read mark and
 * status up to date.
 */
import { ModelBinding, observes } from '../../framework/binding';
import { dateText } from '../../framework/text';
import { UI_mail_item } from '../../screen_bindings/common';
import { MailItem } from './mail_item';

/** The page of the controller `status`: no rewards, rewards that wait, rewards claimed. */
export function rewardStatus(mail: MailItem, claimed: boolean): number {
  // Comes first, so a mail without rewards stays on page 0 even once it is read.
  if (!mail.hasRewards) return 0;
  return claimed ? 2 : 1;
}

/** A line of the mailbox. */
export class MailItemCom extends UI_mail_item {
  mail: MailItem | null = null;

  setMail(mail: MailItem): void {
    // The virtual list reuses its cells; without this the cell would go on following the mail it
    // showed before.
    ModelBinding.unbindAll(this);
    this.mail = mail;
    this.m_title.text = mail.title;
    this.m_time.text = dateText('{0}-{1}', mail.time, 'month');
    this.m_career.visible = mail.career > 0;
    // Careers count from 1 and pages from 0: career 2 shows page 1.
    if (mail.career > 0) this.m_career.ctr_career.selectedIndex = mail.career - 1;
    ModelBinding.bind(this, mail);
  }

  @observes(() => MailItem, 'isRead')
  protected showRead(isRead: boolean): void {
    this.ctr_read.selectedIndex = isRead ? 1 : 0;
    if (this.mail) this.ctr_status.selectedIndex = rewardStatus(this.mail, isRead);
  }
}
