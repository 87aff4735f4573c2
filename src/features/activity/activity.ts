import { Data } from '../../core/config/data';
import { sentText } from '../../core/config/text';
import { fetchReply } from '../../core/network/request';
import { rpcPush } from '../../core/network/rpc';
import { ObservableModel, observable } from '../../framework/model';
import {
  type ActBrief,
  type ActData,
  type ActItem as ActItemRecord,
  ActItemStatus,
} from '../../messages/activity_pb';
import { MessageID } from '../../messages/message_id_pb';
import { ActItem } from './act_item';

const REWARD_HINTS = 100;
const NEW_HINTS = 200;
const UNSORTED = 999;

/** An event of the server. Its brief comes with the role, its items when the player looks at it. */
export class Activity extends ObservableModel {
  readonly id: number;
  /** Its own id when it stands alone. */
  readonly groupId: number;
  readonly priority: number;
  name = '';
  desc = '';
  isNew = false;
  isFinish = false;
  /** In seconds since 1970. */
  beginTime = 0;
  /** 0 for no end; null until the detail has come. */
  @observable accessor endTime: number | null = null;
  /** How many items are shown. Announced after every change of them. */
  @observable accessor showCnt = 0;
  /** Whether the detail that it holds is the present one. */
  @observable accessor initialized = false;
  private items = new Map<number, ActItem>();

  constructor(brief: ActBrief) {
    super();
    this.id = brief.Id;
    this.groupId = brief.GroupId > 0 ? brief.GroupId : brief.Id;
    this.priority = Data.activity_config.get(brief.Id)?.sort ?? UNSORTED;
    this.updateBrief(brief);
  }

  /** Rewards wait; it has not been looked at. */
  getRedHintTypes(): number[] {
    return [REWARD_HINTS + this.id, NEW_HINTS + this.id];
  }

  /** Those that are shown, in their order. */
  getAllItems(): ActItem[] {
    return [...this.items.values()].filter(item => item.show).sort((a, b) => a.priority - b.priority);
  }

  updateBrief({ NameId, DescId, IsNew, IsFinish }: ActBrief): void {
    this.name = sentText(NameId);
    this.desc = sentText(DescId);
    this.isNew = IsNew;
    this.isFinish = IsFinish;
    this.initialized = false;
  }

  /** After a failure the next call asks again. */
  async prepareDetail(): Promise<void> {
    if (this.initialized) return;
    const reply = await fetchReply('getActData', MessageID.C2S_FETCH_ACT_DATA, { Id: this.id });
    if (reply) this.updateData(reply);
  }

  /** Tells the server, once, that the player has seen it. */
  removeNewFlag(): void {
    if (this.isNew) rpcPush(MessageID.C2S_REMOVE_ACT_NEW_FLAG, { Id: this.id });
    this.isNew = false;
  }

  updateData({ BeginTime, EndTime, Items }: ActData): void {
    this.beginTime = BeginTime;
    this.endTime = EndTime;
    this.items = new Map(Items.map(record => [record.Id, new ActItem(record)]));
    this.revealItems();
    this.initialized = true;
  }

  updateItems(records: readonly ActItemRecord[]): void {
    for (const record of records) this.items.get(record.Id)?.update(record);
    this.revealItems();
  }

  /** What has once been shown stays. */
  private revealItems(): void {
    for (const item of this.items.values()) {
      const before = this.items.get(item.depItemId);
      item.show ||= !before || before.status >= ActItemStatus.FINISH;
    }
    this.showCnt = this.getAllItems().length;
  }
}
