import { Data } from '../../core/config/data';
import { type Outcome, refusal, SUCCESS } from '../../core/misc/outcome';
import { logFailure } from '../../core/network/request';
import { rpcCall } from '../../core/network/rpc';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import type { ItemData, ItemUseCntInfo } from '../../messages/item_pb';
import { MessageID } from '../../messages/message_id_pb';
import { RewardCenter } from '../../modes/reward/reward_center';
import { NO_ROOM_IN_BAG } from '../equip/wearing';
import { Item } from './item';
import { ItemUseInfo } from './item_use_info';

/** The player's materials and boxes. Every item of the table is here, owned or not. */
export class BagMgr extends ObservableModel {
  @singleton static accessor inst: BagMgr;

  /** How many different items he owns. */
  @observable accessor collectedCnt = 0;
  private readonly items = new Map(Data.item_config.keys.map(id => [id, new Item(id)]));
  /** As the server has counted. */
  private readonly uses = new Map<string, ItemUseInfo>();

  /** Begins anew with what the role owns. */
  init(records: readonly ItemData[], uses: readonly ItemUseCntInfo[] = []): void {
    const amounts = new Map(records.map(({ Id, Amount }) => [Id, Amount]));
    for (const item of this.items.values()) item.amount = amounts.get(item.id) ?? 0;
    this.uses.clear();
    for (const record of uses) this.updateItemUseInfo(record);
    this.countCollected();
  }

  updateItem({ Id, Amount }: ItemData): void {
    const item = this.items.get(Id) ?? new Item(Id);
    this.items.set(Id, item);
    const wasOwned = item.amount > 0;
    item.amount = Amount;
    if (wasOwned !== Amount > 0) this.countCollected();
  }

  updateItemUseInfo({ Id, UseCnt, BonusCnt }: ItemUseCntInfo): void {
    this.uses.set(Id, new ItemUseInfo(Id, UseCnt, BonusCnt));
  }

  private countCollected(): void {
    this.collectedCnt = this.getCollectedItems().length;
  }

  getItem(id: string): Item | undefined {
    return this.items.get(id);
  }

  /** Nothing for an item without a certain reward. */
  getItemUseInfo(id: string): ItemUseInfo | undefined {
    const [bonusCnt, table] = Data.item_config.get(id)?.bonus_reward ?? [];
    return this.uses.get(id) ?? (table === undefined ? undefined : new ItemUseInfo(id, 0, Number(bonusCnt)));
  }

  /** What he owns, in the order of the bag. */
  getCollectedItems(): Item[] {
    const owned = [...this.items.values()].filter(item => item.amount > 0);
    return owned.sort((a, b) => a.sort - b.sort || (a.id < b.id ? -1 : 1));
  }

  /** `picks` are places in its reward table, from 1. What it gives is shown, and the new amount comes by push. */
  async useItem(id: string, amount: number, picks: readonly number[] = []): Promise<Outcome> {
    const message = { ItemId: id, Amount: amount, SelectIdxs: [...picks] };
    const { errcode, reply } = await rpcCall(MessageID.C2S_USE_ITEM, message);
    if (reply) {
      void RewardCenter.inst.showGetRewardWnd(reply);
      return SUCCESS;
    }
    if (NO_ROOM_IN_BAG.includes(errcode)) return refusal('装备背包空间不足，请先清理背包！');
    logFailure('useItem', errcode);
    return refusal('使用失败');
  }
}
