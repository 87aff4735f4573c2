import { Data } from '../../core/config/data';
import type { WorldEventRow } from '../../core/config/rows';
import { randomPointInRing } from '../../core/misc/values';
import { type Rect, Vec2 } from '../../framework/geometry';
import { random } from '../../framework/random';
import { Rare } from '../../hero/role/kinds';
import { exact } from '../consts';
import type { Point } from '../world/entity';

/** The event of a range without monsters. */
export const SAFE_EVENT = 0;

const ranks = [Rare.ZY, Rare.BY, Rare.JY, Rare.SL, Rare.ZE];

/** One rectangle of the map's grid, and what happens there. */
export class MapRange {
  /** `idx` counts row by row, from 1. */
  constructor(
    readonly idx: number,
    readonly rect: Rect,
    public eventId: number,
  ) {}

  get event(): WorldEventRow | undefined {
    return Data.world_event.get(this.eventId);
  }

  /** Seconds of rest after it is won. */
  get cd(): number {
    return this.event?.cd ?? 0;
  }

  get centerPos(): Vec2 {
    const { x, y, width, height } = this.rect;
    return new Vec2(x + width / 2, y + height / 2);
  }

  /** Where a monster appears: in a ring around the centre, or along the middle of a long and narrow range. */
  randomPos(centre?: Point): Vec2 {
    const { x, y } = centre ? this.pointAround(centre) : this.pointWithin(1, 1);
    return new Vec2(Math.floor(x), Math.floor(y));
  }

  private pointAround(centre: Point): Point {
    const { x, y, width, height } = this.rect;
    if (width > 2 * height) return this.pointWithin(1, 0.6);
    if (height > 2 * width) return this.pointWithin(0.6, 1);
    const room = Math.min(centre.x - x, x + width - centre.x, centre.y - y, y + height - centre.y);
    return room > 1 ? randomPointInRing(centre, room / 2, room) : this.pointWithin(1, 1);
  }

  /** A point of the middle part that takes these shares of width and height. */
  private pointWithin(across: number, down: number): Point {
    const { width, height } = this.rect;
    const offset = new Vec2((random.next() - 0.5) * across * width, (random.next() - 0.5) * down * height);
    return this.centerPos.add(offset);
  }

  /** The rank of each monster of its wave, the lowest first. `amount` is the size of a full wave. */
  drawRanks(amount: number): Rare[] {
    const { event } = this;
    return ranks.flatMap(rank => {
      const shares = event?.[`npc_rare${rank}`] ?? [];
      if (shares.length === 0) return [];
      const [low, high = low] = shares.map(share => Math.ceil(exact(amount * share)));
      const count = Math.max(low + random.int(high - low), rank >= Rare.SL ? 1 : 0);
      return Array.from({ length: count }, () => rank);
    });
  }
}
