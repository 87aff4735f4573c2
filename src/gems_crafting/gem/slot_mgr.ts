import { Data } from '../../core/config/data';
import { request } from '../../core/network/request';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import { TimerService } from '../../framework/timers';
import type { GemSlotInfo } from '../../messages/gem_pb';
import { MessageID } from '../../messages/message_id_pb';
import { assemblePosKey, type PosKey, slotIndexes } from './gem_places';

/** One slot of an equipment position. It takes a gem once it has been opened. */
export class Slot extends ObservableModel {
  id = 0;
  pos = 0;
  idx = 0;
  @observable accessor unlock = false;

  updateWithProto(info: GemSlotInfo): void {
    this.id = info.Id;
    this.pos = info.Pos;
    this.idx = info.PosIdx;
    this.unlock = info.Unlock;
  }

  /** The push that opens it may come after the answer to the request. */
  waitUntilOpen(longestMs: number): Promise<void> {
    if (this.unlock) return Promise.resolve();
    return new Promise(resolve => {
      const end = () => {
        this.unwatchProp('unlock', end);
        TimerService.inst.remove(end);
        resolve();
      };
      this.watchProp('unlock', end);
      TimerService.inst.add(longestMs, 1, end);
    });
  }
}

/** The gem slots of the hero, which the player opens one by one. */
export class SlotMgr extends ObservableModel {
  @singleton static accessor inst: SlotMgr;

  /** Rises with every opening and prices the next one, whichever position it is for. */
  @observable accessor slotLevel = 0;
  readonly maxSlotLevel = Data.jeweler_level.keys.length;
  private readonly slots = new Map<number, Slot>();
  private readonly slotsByPlace = new Map<PosKey, Slot>();

  update(infos: readonly GemSlotInfo[]): void {
    for (const info of infos) {
      const slot = this.slots.get(info.Id) ?? new Slot();
      slot.updateWithProto(info);
      this.slots.set(slot.id, slot);
      this.slotsByPlace.set(assemblePosKey(slot.pos, slot.idx), slot);
    }
  }

  getSlot(id: number): Slot | undefined {
    return this.slots.get(id);
  }

  getSlotByPosAndIdx(pos: number, idx: number): Slot | undefined {
    return this.slotsByPlace.get(assemblePosKey(pos, idx));
  }

  getSlotsByPos(pos: number): Slot[] {
    return slotIndexes(pos).flatMap(idx => this.getSlotByPosAndIdx(pos, idx) ?? []);
  }

  isSlotUnlock(pos: number, idx: number): boolean {
    return this.getSlotByPosAndIdx(pos, idx)?.unlock ?? false;
  }

  get isMaxSlotLevel(): boolean {
    return this.slotLevel >= this.maxSlotLevel;
  }

  /** The price of the next opening as reward strings; none when the table has no such row. */
  getUnlockNeeds(): string[] | undefined {
    return Data.jeweler_level.get(this.slotLevel + 1)?.cost.map(cost => cost.join(':'));
  }

  /** The open slot and the new level come as pushes. */
  async unlockSlot(slot: Slot): Promise<boolean> {
    return !slot.unlock && request('unlockSlot', MessageID.C2S_UNLOCK_SLOT_GEM, { SlotId: slot.id });
  }
}
