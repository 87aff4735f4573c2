import { Player } from '../../core/player/player';
import { CallbackList, callSafely } from '../../framework/callbacks';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';

/** Gets no old count when there was none. */
export type HintListener = (id: number, count: number, old?: number) => void;

/** A count as the server sends it. */
export interface HintRecord {
  readonly Type: number;
  readonly SetType: number;
  readonly Count: number;
}

/** Counts what waits for the player, by hint id, and tells those who show it. */
export class HintMgr {
  @singleton static accessor inst: HintMgr;

  private counts = new Map<number, number>();
  /** Whose counts they are. */
  private uid: bigint | null = null;
  private readonly listeners = new Map<number, CallbackList>();

  getHint(id: number): number {
    return this.ownCounts().get(id) ?? 0;
  }

  setHint(id: number, count: number): void {
    const counts = this.ownCounts();
    const old = counts.get(id);
    if (old === count) return;
    counts.set(id, count);
    const list = this.listeners.get(id);
    for (const entry of list?.entries ?? []) {
      if (!list?.isLive(entry)) continue;
      callSafely(
        error => Logger.error('hint error', id, count, old, error),
        entry.callback,
        entry.owner,
        id,
        count,
        old,
      );
    }
  }

  setHints(records: readonly HintRecord[]): void {
    for (const { Type, SetType, Count } of records) this.setHint(Type || SetType, Count);
  }

  /** A count never falls below 0. */
  modifyHint(id: number, delta: number): void {
    this.setHint(id, Math.max(0, this.getHint(id) + delta));
  }

  /** `fireNow` calls back at once as well, with the present count as both. */
  addHintListener(id: number, callback: HintListener, owner?: object, fireNow = true): void {
    const list = this.listeners.get(id) ?? new CallbackList();
    this.listeners.set(id, list);
    const before = list.entries;
    list.add(callback, owner);
    if (!fireNow || list.entries === before) return;
    const count = this.getHint(id);
    callSafely(error => Logger.error('hint error', id, error), callback, owner, id, count, count);
  }

  removeHintListener(id: number, callback: HintListener, owner?: object): void {
    this.listeners.get(id)?.remove(callback, owner);
  }

  /** They stay until another player comes, also over a relogin. */
  private ownCounts(): Map<number, number> {
    const { uid } = Player.inst;
    if (uid !== this.uid) {
      if (this.uid !== null) this.counts = new Map();
      this.uid = uid;
    }
    return this.counts;
  }
}
