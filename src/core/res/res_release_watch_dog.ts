import { type AssetType, ResourceLoader } from '../../engine/loader';
import { singleton } from '../../framework/singleton';
import { TimerService } from '../../framework/timers';

const TICK_MS = 2000;

/** Frees assets some time after their last use, so that what is taken again at once need not be loaded again. */
export class ResReleaseWatchDog {
  @singleton static accessor inst: ResReleaseWatchDog;

  /** Users by path, and loads whose asset nobody has taken yet. */
  private readonly users = new Map<string, number>();
  private readonly locks = new Map<string, number>();
  private queue: { path: string; type: AssetType | undefined }[] = [];

  constructor() {
    TimerService.inst.add(TICK_MS, -1, this.tick, this);
  }

  lock(path: string): void {
    count(this.locks, path, 1);
  }

  unlock(path: string): void {
    count(this.locks, path, -1);
  }

  retain(path: string): void {
    count(this.users, path, 1);
    this.unlock(path);
  }

  /** Answers how many users are left. */
  release(path: string, type?: AssetType): number {
    const left = count(this.users, path, -1);
    if (left === 0) this.queue.push({ path, type });
    return left;
  }

  private tick(): void {
    const released = this.queue;
    this.queue = [];
    for (const entry of released) {
      if (this.locks.has(entry.path)) this.queue.push(entry);
      else if (!this.users.has(entry.path)) free(entry.path, entry.type);
    }
  }
}

function free(path: string, type: AssetType | undefined): void {
  const asset = ResourceLoader.inst.getLoaded<object>(path, type);
  if (asset) ResourceLoader.inst.release(asset);
}

/** Changes a count that is never below 0, and is kept only while it is above. */
function count(counts: Map<string, number>, path: string, change: 1 | -1): number {
  const left = Math.max(0, (counts.get(path) ?? 0) + change);
  if (left > 0) counts.set(path, left);
  else counts.delete(path);
  return left;
}
