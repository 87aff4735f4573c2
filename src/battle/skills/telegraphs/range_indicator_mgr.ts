/*
 * Holds the marks on the ground under uuids that it hands out itself, and stamps each with its
 * start. Marks leave when their duration is over or when the projectile they are bound to is
 * named, both by way of one removal. The map is not observable, so watchers depend on sig being
 * raised with each change.
 */
import { ObservableModel, observable } from '../../../framework/model';
import { isDue, nowSec } from '../../consts';
import type { RangeIndicator } from './range_indicator';

/** The telegraphs of a battle. */
export class RangeIndicatorMgr extends ObservableModel {
  /** By uuid. */
  readonly indicators = new Map<number, RangeIndicator>();
  /** Rises when some have come or gone. */
  @observable accessor sig = 0;
  private lastUuid = 0;

  addIndicator(mark: Omit<RangeIndicator, 'uuid' | 'startTime'>): void {
    const uuid = ++this.lastUuid;
    this.indicators.set(uuid, { ...mark, uuid, startTime: nowSec() });
    this.sig++;
  }

  /** Drops those whose time is over. */
  update(): void {
    if (this.indicators.size === 0) return;
    const now = nowSec();
    this.remove(({ startTime, duration }) => isDue(now - startTime, duration));
  }

  removeBoundTo(flyUuid: number): void {
    this.remove(({ bindFlyUuid }) => bindFlyUuid === flyUuid);
  }

  destroy(): void {
    this.indicators.clear();
    this.sig = 0;
  }

  /**
   * However many marks go in one call, sig rises by one, and not at all when none goes.
   */
  private remove(goes: (indicator: RangeIndicator) => boolean): void {
    const before = this.indicators.size;
    for (const indicator of this.indicators.values())
      if (goes(indicator)) this.indicators.delete(indicator.uuid);
    if (this.indicators.size < before) this.sig++;
  }
}
