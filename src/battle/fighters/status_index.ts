import type { TriggerTiming } from '../../hero/skill/consts';
import type { Status } from '../skills/statuses/status';

const none: readonly Status[] = [];

/** Ids that are numbers come first, ascending; the others follow as they were gained. */
function rankOf(status: Status): number {
  return /^\d+$/.test(status.id) ? Number(status.id) : Number.POSITIVE_INFINITY;
}

function including(list: readonly Status[], status: Status): readonly Status[] {
  const rank = rankOf(status);
  const later = list.findIndex(other => rankOf(other) > rank);
  return later < 0 ? [...list, status] : [...list.slice(0, later), status, ...list.slice(later)];
}

function without(list: readonly Status[], status: Status): readonly Status[] {
  return list.filter(other => other !== status);
}

/**
 * The statuses of one fighter, in the order in which they act. Lists are replaced and never changed, since a status
 * that acts may add and remove others in the middle of a walk.
 */
export class StatusIndex {
  all = none;
  private readonly byId = new Map<string, Status>();
  private readonly byTiming = new Map<TriggerTiming, readonly Status[]>();

  get(id: string): Status | undefined {
    return this.byId.get(id);
  }

  holds(status: Status): boolean {
    return this.byId.get(status.id) === status;
  }

  at(timing: TriggerTiming): readonly Status[] {
    return this.byTiming.get(timing) ?? none;
  }

  /** It takes the place of another with its id. */
  add(status: Status): void {
    this.remove(status.id);
    const timing = status.def.triggerTime;
    this.byId.set(status.id, status);
    this.all = including(this.all, status);
    this.byTiming.set(timing, including(this.at(timing), status));
  }

  remove(id: string): Status | undefined {
    const status = this.byId.get(id);
    if (!status) return undefined;
    const timing = status.def.triggerTime;
    this.byId.delete(id);
    this.all = without(this.all, status);
    this.byTiming.set(timing, without(this.at(timing), status));
    return status;
  }
}
