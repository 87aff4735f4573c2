// He leaves nothing lying that waits for him.
import { BagMgr } from '../../equipment/bag/bag_mgr';
import { ActivityMgr } from '../../features/activity/activity_mgr';
import { claim } from '../../features/activity/claim';
import { ALL_LEVELS } from '../../features/battlepass/battle_pass';
import { BattlePassMgr } from '../../features/battlepass/battle_pass_mgr';
import { MailMgr } from '../../features/mail/mail_mgr';
import { Leader } from '../../hero/role/leader';
import { ActItemStatus } from '../../messages/activity_pb';
import { canPay } from '../means';

export async function openStarBoxes(): Promise<void> {
  const { stage } = Leader.inst;
  // A single request serves all stages, and it is sent only if at least one of them has a box to
  // claim.
  if (stage.getAllStages().some(each => each.hasClaimableBox)) await stage.getAllStageStarReward();
}

export async function readMail(): Promise<void> {
  const post = MailMgr.inst;
  const mails = await post.fetchMail();
  if (mails.length === 0) return;
  // Mails whose reward was taken before are left out, so a reward is not asked for twice.
  const gifts = mails.filter(mail => mail.hasRewards && !mail.isReward);
  // The gifts come before the marking and the deleting: a mail deleted as read could no longer
  // give what it holds.
  if (gifts.length > 0) await post.getMailReward(gifts);
  post.markMailRead(mails);
  await post.delReadMails();
}

export async function claimPassLevels(): Promise<void> {
  const passes = BattlePassMgr.inst;
  await passes.fetchData();
  // The counts are read after fetchData has been answered. A pass with nothing to claim sends no
  // request.
  for (const pass of [passes.jade, passes.gold]) {
    if (pass.canRewardCnt > 0) await pass.getReward(ALL_LEVELS);
  }
}

/** He exchanges only what he has plenty of. */
export async function claimActivities(): Promise<void> {
  for (const activity of ActivityMgr.inst.getGroups().flatMap(group => group.activities)) {
    // Awaited before the items are read, because the loop below goes by their status.
    await activity.prepareDetail();
    activity.removeNewFlag();
    for (const item of activity.getAllItems()) {
      if (item.status !== ActItemStatus.FINISH) continue;
      // An exchange has to be affordable four times over: at a price of 50 he needs 200. Other
      // finished items are claimed without a look at his means.
      if (!item.isExchange || canPay(item.exchangeNeed, 4)) await claim(item);
    }
  }
}

/** Where he may choose, he takes what comes first. */
export async function openItems(): Promise<void> {
  const bag = BagMgr.inst;
  for (const item of bag.getCollectedItems()) {
    // The whole stack is used in one request.
    if (item.selectable) await bag.useItem(item.id, item.amount, [1]);
    else if (item.usable) await bag.useItem(item.id, item.amount);
  }
}
