/*
 * Keeps the mailbox in step with `MailMgr`. Opening fetches the mails and then binds to the
 * manager, whose list `showMails` stores for the cells to be drawn from. The buttons and the lines
 * act through the manager as well, so their effects come back by the bindings of the window and
 * its cells.
 */
import { sdkStatisticBehavior } from '../../core/native/analytics';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { ModelBinding, observes } from '../../framework/binding';
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import { UI_mail_wnd } from '../../screen_bindings/common';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';
import { onPress } from '../../screens/press';
import { MailInfoWnd } from './mail_info_wnd';
import type { MailItem } from './mail_item';
import type { MailItemCom } from './mail_item_com';
import { MailMgr, mailsThatFit } from './mail_mgr';

/** The mailbox. It asks the server for the mails when it opens, and when the server counts others than it shows. */
export class MailListWnd extends UI_mail_wnd {
  private mails: readonly MailItem[] = [];

  override initUI(): void {
    super.initUI();
    this.m_empty_hint.visible = false;
    this.m_list.virtual = true;
    this.m_list.renderItem = (index, cell: MailItemCom) => cell.setMail(this.mails[index]);
    this.m_list.on('clickItem', ({ mail }: MailItemCom) => mail && read(mail));
    onPress(this.m_btn_get_all, () => this.claimAll());
    onPress(this.m_btn_del_read, () => MailMgr.inst.delReadMails());
  }

  override async open(): Promise<void> {
    await super.open();
    sdkStatisticBehavior('Frequency', { trigger: '邮件' });
    await MailMgr.inst.fetchMail();
    ModelBinding.bind(this, MailMgr.inst);
    // Listens only after the first fetch, so that counts are compared with a list that has been
    // asked for.
    HintMgr.inst.addHintListener(HintType.HtMail, this.followCount, this, false);
  }

  @observes(() => MailMgr, 'mails')
  protected showMails(mails: readonly MailItem[]): void {
    // Stored before the count is set, because `renderItem` looks the mails up here by index.
    this.mails = mails;
    this.m_list.itemCount = mails.length;
    this.m_empty_hint.visible = mails.length === 0;
  }

  private followCount(_hint: number, unread: number): void {
    // The manager reports its own unread count after each list it keeps. That count is equal here,
    // which stops a fetch from causing the next one.
    if (unread !== MailMgr.inst.unreadCnt) void MailMgr.inst.fetchMail();
  }

  /** Oldest first, and only as many as the bag has room for. */
  private async claimAll(): Promise<void> {
    // `filter` has made a new array, so `reverse` leaves the manager's order alone: mails 3, 2, 1
    // are claimed as 1, 2, 3.
    const waiting = this.mails.filter(mail => mail.hasRewards && !mail.isRead).reverse();
    const fitting = mailsThatFit(waiting, EquipMgr.inst.restBagSize());
    // Nothing fits for one of two reasons, and the tip tells them apart: the oldest waiting mail
    // needs more room, or no mail waits.
    if (fitting.length > 0) await MailMgr.inst.getMailReward(fitting);
    else TipToaster.inst.tip(waiting.length > 0 ? '背包空间不够' : '没有可领取的奖励');
  }
}

async function read(mail: MailItem): Promise<void> {
  await ScreenManager.inst.open(MailInfoWnd, mail);
  // A mail with rewards is left unread here, since claiming is what marks it.
  if (!mail.hasRewards && !mail.isRead) MailMgr.inst.markMailRead([mail]);
}
