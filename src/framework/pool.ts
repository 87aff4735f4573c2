import { isGone } from './callbacks';
import { TimerService } from './timers';

/** What a pool asks of its items; each may be missing. */
interface Poolable {
  removeFromParent?(): void;
  /** Makes the item as new; true when it may be used again. */
  resetOnReturnToPool?(): boolean;
  dispose?(): void;
}

/** Items that are used again in place of new ones. */
export class ObjectPool<T extends object> {
  private readonly free = new Set<T>();

  constructor(
    private readonly count: number,
    private readonly factory: () => T | null,
  ) {}

  /** Fills the pool, with one item in each frame, so that nobody waits for items that he does not need yet. */
  init(): void {
    TimerService.inst.add(0, this.count, this.addSpare, this);
  }

  private addSpare(): void {
    const item = this.free.size < this.count && this.factory();
    if (item) this.free.add(item);
  }

  /** A free item, else a new one; null only when the factory fails. */
  getObject(): T | null {
    for (const item of this.free) {
      this.free.delete(item);
      if (!isGone(item)) return item;
    }
    return this.factory();
  }

  returnObject(item: T): void {
    if (this.free.has(item) || isGone(item)) return;
    const poolable = item as Poolable;
    poolable.removeFromParent?.();
    if (poolable.resetOnReturnToPool && poolable.resetOnReturnToPool() !== true) poolable.dispose?.();
    else this.free.add(item);
  }
}
