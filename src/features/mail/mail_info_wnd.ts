/*
 * Shows one mail and leads the player through claiming it. `open` fills the fields and then binds
 * the window to the mail, so that the status follows `isReward`. The button runs `finish`, which
 * asks `mayClaim`, claims through `MailMgr` and closes the window.
 */
import { onClickLink, withoutDeadLinks } from '../../core/misc/links';
import { confirm } from '../../core/misc/values';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { ModelBinding, observes } from '../../framework/binding';
import { ColorMarkup } from '../../framework/markup';
import { ScreenManager } from '../../framework/screens';
import { dateText } from '../../framework/text';
import { TipToaster } from '../../framework/tips';
import { fillRewardList } from '../../modes/reward/reward_lists';
import { UI_mail_info } from '../../screen_bindings/common';
import { onPress } from '../../screens/press';
import { MailItem } from './mail_item';
import { rewardStatus } from './mail_item_com';
import { MailMgr } from './mail_mgr';

/** One mail, with the button that claims its rewards. */
export class MailInfoWnd extends UI_mail_info {
  private mail: MailItem | null = null;

  override initUI(): void {
    super.initUI();
    this.m_text.m_text.parser = ColorMarkup.parse;
    this.m_text.m_text.on('link', onClickLink);
    this.m_reward_list.virtual = true;
    onPress(this.m_btn_confirm, () => this.finish());
  }

  override async open(mail: MailItem): Promise<void> {
    // Set before the binding below, because `showClaimed` does nothing without a mail.
    this.mail = mail;
    this.m_mail_title.text = mail.title;
    this.m_mail_time.text = dateText('{0}-{1}-{2} {3}:{4}:{5}', mail.time);
    this.m_text.m_text.text = withoutDeadLinks(mail.content);
    fillRewardList(this.m_reward_list, mail.rewards);
    ModelBinding.bind(this, mail);
    this.m_text.updateBounds();
    await super.open(mail);
    await this.playThrough('open');
  }

  @observes(() => MailItem, 'isReward')
  protected showClaimed(isReward: boolean): void {
    if (this.mail) this.ctr_status.selectedIndex = rewardStatus(this.mail, isReward);
  }

  private async finish(): Promise<void> {
    const { mail } = this;
    // A mail with rewards becomes read by being claimed, so one that is read, or has no rewards,
    // goes straight to closing.
    if (mail?.hasRewards && !mail.isRead) {
      // A declined question or a full bag leaves the window open, and the player can press again.
      if (!(await mayClaim(mail))) return;
      // This lasts until the player has seen the rewards, so the letter closes after them.
      await MailMgr.inst.getMailReward([mail]);
    }
    await ScreenManager.inst.closeView(this);
  }
}

/**
 * A mail for every career can be claimed by one role of the account only, hence the question. The
 * bag is checked after it, so a player who declines gets no tip about room.
 */
async function mayClaim(mail: MailItem): Promise<boolean> {
  if (mail.career === 0 && !(await confirm('此邮件奖励单账号限领取1次，确定领取到该角色吗？'))) return false;
  const lacksRoom = EquipMgr.inst.isRoleBagFull(mail.equipCnt);
  if (lacksRoom) TipToaster.inst.tip('背包已满');
  return !lacksRoom;
}
