import { sdkStatisticBehavior } from '../../core/native/analytics';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import { UI_mail_wnd } from '../../screen_bindings/common';
import { onPress } from '../../screens/press';
import { MailInfoWnd } from './mail_info_wnd';
import type { MailItem } from './mail_item';
import type { MailItemCom } from './mail_item_com';
import { MailMgr, mailsThatFit } from './mail_mgr';

/** The mailbox. It asks the server for the mails each time it opens. */
export class MailListWnd extends UI_mail_wnd {
  private mails: readonly MailItem[] = [];

  override initUI(): void {
    super.initUI();
    this.m_empty_hint.visible = false;
    this.m_list.virtual = true;
    this.m_list.renderItem = (index, cell: MailItemCom) => cell.setMail(this.mails[index]);
    this.m_list.on('clickItem', ({ mail }: MailItemCom) => mail && read(mail));
    onPress(this.m_btn_get_all, () => this.claimAll());
    onPress(this.m_btn_del_read, async () => {
      if (await MailMgr.inst.delReadMails()) this.showMails();
    });
  }

  override async open(): Promise<void> {
    await super.open();
    sdkStatisticBehavior('Frequency', { trigger: '邮件' });
    await MailMgr.inst.fetchMail();
    this.showMails();
  }

  private showMails(): void {
    if (this.disposed) return;
    this.mails = MailMgr.inst.mails;
    this.m_list.itemCount = this.mails.length;
    this.m_empty_hint.visible = this.mails.length === 0;
  }

  /** Oldest first, and only as many as the bag has room for. */
  private async claimAll(): Promise<void> {
    const waiting = this.mails.filter(mail => mail.hasRewards && !mail.isRead).reverse();
    const fitting = mailsThatFit(waiting, EquipMgr.inst.restBagSize());
    if (fitting.length > 0) await MailMgr.inst.getMailReward(fitting);
    else TipToaster.inst.tip(waiting.length > 0 ? '背包空间不够' : '没有可领取的奖励');
  }
}

async function read(mail: MailItem): Promise<void> {
  await ScreenManager.inst.open(MailInfoWnd.URL, mail);
  if (!mail.hasRewards && !mail.isRead) MailMgr.inst.markMailRead([mail]);
}
