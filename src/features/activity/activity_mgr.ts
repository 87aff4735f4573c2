import { rpcCall } from '../../core/network/rpc';
import { Logger } from '../../framework/logger';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import { type ActBrief, type ActBriefList, type ActItemList, ActStatus } from '../../messages/activity_pb';
import { MessageID } from '../../messages/message_id_pb';
import { RewardCenter } from '../../modes/reward/reward_center';
import { ActGroup } from './act_group';
import { Activity } from './activity';

/** The server's running activities, and the groups in which they are shown. */
export class ActivityMgr extends ObservableModel {
  @singleton static accessor inst: ActivityMgr;

  /** Groups are never removed, so it only rises. */
  @observable accessor groupCnt = 0;
  private readonly activities = new Map<number, Activity>();
  private readonly groups = new Map<number, ActGroup>();

  /** Those with something left to do, by their ids. */
  getGroups(): ActGroup[] {
    return [...this.groups.values()].filter(group => !group.isFinish).sort((a, b) => a.id - b.id);
  }

  getAllRedHintTypes(): number[] {
    return [...this.groups.values()].flatMap(group => group.getRedHintTypes());
  }

  /** Activities that it does not name stay as they are. */
  updateBriefList({ Briefs }: ActBriefList): void {
    for (const brief of Briefs) this.takeBrief(brief);
    const sorted = [...this.activities.values()].sort((a, b) => a.priority - b.priority);
    for (const group of this.groups.values()) {
      group.activities = sorted.filter(({ groupId }) => groupId === group.id);
    }
    if (this.groupCnt !== this.groups.size) this.groupCnt = this.groups.size;
  }

  private takeBrief(brief: ActBrief): void {
    const known = this.activities.get(brief.Id);
    if (brief.St === ActStatus.TERMIMATE) this.activities.delete(brief.Id);
    else if (known) known.updateBrief(brief);
    else this.add(new Activity(brief));
  }

  private add(activity: Activity): void {
    this.activities.set(activity.id, activity);
    if (!this.groups.has(activity.groupId)) this.groups.set(activity.groupId, new ActGroup(activity));
  }

  updateActItems({ Items }: ActItemList): void {
    for (const activity of this.activities.values()) {
      const own = Items.filter(({ ActId }) => ActId === activity.id);
      if (own.length > 0) activity.updateItems(own);
    }
  }

  /** Claims or exchanges; answers the server's code. The item's new state comes with a push. */
  async getActItemReward(actId: number, itemId: number): Promise<number> {
    const { errcode, reply } = await rpcCall(MessageID.C2S_GET_ACT_ITEM_REWARD, { Id: itemId, ActId: actId });
    if (reply) void RewardCenter.inst.showGetRewardWnd(reply);
    else Logger.warn('[getActItemReward] errcode =', errcode);
    return errcode;
  }
}
