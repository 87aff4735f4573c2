import { isGone } from './callbacks';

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

  /** Fills the pool; before that it is empty. */
  init(): void {
    while (this.free.size < this.count) {
      const item = this.factory();
      if (!item) return;
      this.free.add(item);
    }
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
