// Who appears where: the hero at the start, and the monsters of each range.
import { Data } from '../../core/config/data';
import { clamp, Vec2 } from '../../framework/geometry';
import { Logger } from '../../framework/logger';
import { random } from '../../framework/random';
import { Leader } from '../../hero/role/leader';
import type { OpSide } from '../fighters/op_side';
import type { Point } from '../world/entity';
import { MapMgr } from './map_mgr';
import type { MapRange } from './map_range';
import { OuterRing } from './outer_ring';

const BOSS_EVENTS = [6, 7, 8];
/** Its monsters come from the corners of the map. */
const RING_EVENT = 9;

/** The middle of the present range; on a grid of several rows and columns, of one beside it. */
export function startPosition(): Vec2 {
  const map = MapMgr.inst;
  const range = map.getRange(startIndex(map)) ?? map.curRange ?? map.lastRange;
  return range?.centerPos ?? new Vec2();
}

function startIndex({ curIdx, gridRows: rows, gridCols: cols }: MapMgr): number {
  if (curIdx < 1 || curIdx > rows * cols) {
    Logger.warn('[Combat] 分区索引超出范围:', curIdx, rows * cols);
    return clamp(curIdx, 1, rows * cols);
  }
  if (rows === 1) return curIdx;
  if (cols === 1) return rows - curIdx + 1;
  const column = (curIdx - 1) % cols;
  const beside = [
    curIdx - cols,
    curIdx + cols,
    column > 0 ? curIdx - 1 : 0,
    column < cols - 1 ? curIdx + 1 : 0,
  ];
  return random.pick(beside.filter(idx => idx >= 1 && idx <= rows * cols))[0];
}

function hasMonsters(range: MapRange | undefined): range is MapRange {
  return range !== undefined && range.eventId > 0;
}

/** A factor that rises with each step of the way. */
function grown(growth = 0, steps: number): number {
  return 1 + Math.max(0, growth) * steps;
}

/** Makes the monsters of one battle. */
export class Waves {
  private readonly ring = new OuterRing();

  constructor(private readonly side: OpSide) {}

  /** The first range with monsters after the present one, round and round. */
  makeNext(): void {
    const map = MapMgr.inst;
    if ((map.curRange ?? map.lastRange)?.eventId === RING_EVENT) this.ring.reset();
    const ahead = Array.from({ length: map.rangeCnt }, (_, step) =>
      map.rangeAt(((map.curIdx + step) % map.rangeCnt) + 1),
    );
    const range = ahead.find(hasMonsters);
    if (range) this.make(range, map.curEvtIdx, range.centerPos);
  }

  makeAllButLast(): void {
    for (const range of MapMgr.inst.getOrderRanges().slice(0, -1).filter(hasMonsters)) {
      this.make(range, range.idx, range.centerPos);
    }
  }

  /** The monsters of the last range come to the range that holds the point. */
  makeLast(near: Point): void {
    const { lastRange } = MapMgr.inst;
    if (!hasMonsters(lastRange)) return;
    this.make(lastRange, lastRange.idx, (MapMgr.inst.getRangeByPos(near) ?? lastRange).centerPos);
  }

  private make(range: MapRange, growth: number, centre: Vec2): void {
    const { side } = this;
    const { event, eventId } = range;
    // The stage of the last stage battle decides, in every kind of battle.
    const full = Data.world_config.get(Leader.inst.stage.curStageId)?.npc_amount || 1;
    const ranks = range.drawRanks(full * grown(event?.amount_grow, growth));
    // Fewer monsters than a full wave are stronger, more are weaker.
    const forNumber = clamp((full / Math.max(1, ranks.length)) ** 0.7, 0.5, 2);
    const strength = (event?.npc_rate || 1) * forNumber * grown(event?.rate_grow, growth);
    const pool = this.poolOf(range);
    const before = side.monsters.size;
    for (const rank of ranks) {
      const at = this.placeIn(range, centre, ranks.length);
      const monster = side.genMonster(pool[random.int(pool.length)], at, rank, strength);
      if (monster) side.addMonster(monster);
    }
    if (side.monsters.size === before) Logger.error('[Combat] no monster could be made for event', eventId);
  }

  private poolOf({ event, eventId }: MapRange): readonly number[] {
    if (event?.npc.length) return event.npc;
    return BOSS_EVENTS.includes(eventId) ? this.side.npcArg.bpool : this.side.npcArg.mpool;
  }

  private placeIn(range: MapRange, centre: Vec2, count: number): Vec2 {
    if (range.eventId === RING_EVENT) return this.ring.nextPoint(MapMgr.inst.mapSize);
    return count === 1 ? centre : range.randomPos(centre);
  }
}
