import { Data } from '../../core/config/data';
import { Rect } from '../../framework/geometry';
import { ObservableModel, observable } from '../../framework/model';
import { random } from '../../framework/random';
import { singleton } from '../../framework/singleton';
import type { MapArg } from '../combat_arg';
import { Config } from '../consts';
import type { Point } from '../world/entity';
import { MapRange, SAFE_EVENT } from './map_range';

/** In place of a picture: that of any place to which its portals lead. */
export const RANDOM_RES = 'random';

/** The map of the running battle, or of the last one: a grid of ranges, and the order in which they are visited. */
export class MapMgr extends ObservableModel {
  @singleton static accessor inst: MapMgr;

  /** Width and height of the ground, and of the picture around it. */
  mapSize: readonly [number, number] = [0, 0];
  outSize: readonly [number, number] = [0, 0];
  @observable accessor mapRes = '';
  gridRows = 0;
  gridCols = 0;
  /** The present position in the visiting order and in the events, both from 1. */
  curIdx = 0;
  @observable accessor curEvtIdx = 0;
  private ranges: readonly MapRange[] = [];
  private order: readonly number[] = [];
  private events: readonly number[] = [];
  /** The places to which its portals lead, by their pictures. */
  private portals: readonly string[] = [];

  /** Throws when no map can be built from it. */
  initialize(arg: MapArg): void {
    const row = Data.map_config.get(arg.id);
    const [rows, cols] = arg.segVec;
    if (!row || !(rows > 0 && cols > 0)) throw new Error(`No map ${arg.id} of ${rows} x ${cols} ranges`);
    const [width, height] = row.size;
    this.mapSize = row.size;
    this.outSize = row.out_size;
    this.gridRows = rows;
    this.gridCols = cols;
    Config.inst.roleMaxX = width;
    Config.inst.roleMaxY = height;
    Config.inst.maxDesmon = Math.ceil(Math.hypot(width, height));
    this.ranges = Array.from({ length: rows * cols }, (_, at) => {
      const [w, h] = [width / cols, height / rows];
      return new MapRange(
        at + 1,
        new Rect((at % cols) * w, Math.floor(at / cols) * h, w, h),
        eventOf(at + 1, arg),
      );
    });
    this.order = orderOf(arg);
    this.events = arg.events;
    this.portals = row.portals?.length ? row.portals : pictures();
    this.mapRes = row.res === RANDOM_RES ? (random.pick(this.portals)[0] ?? row.res) : row.res;
    this.setNext(arg.ridx, arg.eidx);
  }

  get rangeCnt(): number {
    return this.ranges.length;
  }

  get eventCnt(): number {
    return this.events.length;
  }

  getRange(idx: number): MapRange | undefined {
    return this.ranges[idx - 1];
  }

  getRangeByPos(point: Point): MapRange | undefined {
    return this.ranges.find(range => range.rect.contains(point));
  }

  /** The range at a position of the visiting order. */
  rangeAt(position: number): MapRange | undefined {
    return this.getRange(this.order[position - 1]);
  }

  get curRange(): MapRange | undefined {
    return this.rangeAt(this.curIdx);
  }

  get lastRange(): MapRange | undefined {
    return this.rangeAt(this.order.length);
  }

  getOrderRanges(): MapRange[] {
    return this.order.flatMap(idx => this.getRange(idx) ?? []);
  }

  /** Goes where the server says. */
  setNext(position: number, eventIndex: number): void {
    this.curIdx = position;
    this.curEvtIdx = eventIndex;
    const range = this.curRange;
    if (range && eventIndex > 0 && range.eventId !== SAFE_EVENT) {
      range.eventId = this.events[eventIndex - 1] ?? SAFE_EVENT;
    }
  }

  /** Goes back to the range without monsters, if there is one, and gives it. */
  returnToSafeRange(): MapRange | undefined {
    const safe = this.ranges.find(range => range.eventId === SAFE_EVENT);
    if (safe && this.order.includes(safe.idx)) this.curIdx = this.order.indexOf(safe.idx) + 1;
    return safe;
  }

  /** Takes the picture of another place. */
  rerollMapRes(): void {
    this.mapRes = random.pick(this.portals.filter(res => res !== this.mapRes))[0] ?? this.mapRes;
  }
}

function pictures(): string[] {
  const all = Data.map_config.keys.map(id => Data.map_config.get(id)?.res ?? '');
  return all.filter(res => res && res !== RANDOM_RES);
}

function isVertical({ segVec: [rows, cols] }: MapArg): boolean {
  return rows > 1 && cols === 1;
}

/** A single row is walked from the left, a single column from below; any other grid as the server says. */
function orderOf(arg: MapArg): number[] {
  const order = [...arg.ranges];
  if (arg.segVec.includes(1)) order.sort((a, b) => a - b);
  return isVertical(arg) ? order.reverse() : order;
}

/** The range where the way begins is safe, unless it is the only one; the others get the events one by one. */
function eventOf(idx: number, arg: MapArg): number {
  const { segVec, ranges, events } = arg;
  const count = segVec[0] * segVec[1];
  if (count > 1 && idx === (isVertical(arg) ? count : 1)) return SAFE_EVENT;
  let at = idx - 1;
  if (isVertical(arg)) at = count - idx - 1;
  else if (count > 1 && ranges.length > 0) at = ranges.indexOf(idx) - 1;
  return events[Math.max(0, at) % events.length] ?? SAFE_EVENT;
}
