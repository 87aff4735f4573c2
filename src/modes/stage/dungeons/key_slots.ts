import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { keyKinds } from './key_counters';

export const KEY_SLOTS = 10;

/** The keys that the player means to give for a realm. Nothing is spent while he places them. */
export class KeySlots {
  /** `T_NONE` where none lies. */
  readonly slots: ResType[] = Array.from({ length: KEY_SLOTS }, () => ResType.T_NONE);

  get placed(): number {
    return KEY_SLOTS - this.countOf(ResType.T_NONE);
  }

  /** Chooses the table of rewards. */
  get tier(): number {
    if (this.slots.includes(ResType.T_BOSS_KEY_3)) return 3;
    return this.placed > 0 ? 2 : 1;
  }

  /** How many of a kind can still be placed. */
  left(kind: ResType): number {
    return ResourceMgr.inst.getResource(kind) - this.countOf(kind);
  }

  /** Into the first empty slot; false without a slot or a key. */
  add(kind: ResType): boolean {
    const free = this.slots.indexOf(ResType.T_NONE);
    if (free < 0 || this.left(kind) <= 0) return false;
    this.slots[free] = kind;
    return true;
  }

  remove(slot: number): void {
    this.slots[slot] = ResType.T_NONE;
  }

  /** The best keys first. */
  fill(): void {
    for (const kind of [...keyKinds].reverse()) while (this.add(kind));
  }

  private countOf(kind: ResType): number {
    return this.slots.filter(slot => slot === kind).length;
  }
}
