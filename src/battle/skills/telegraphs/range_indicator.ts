import type { SideType } from '../../consts';
import type { RangeIndicatorType } from '../consts';

/** A mark on the ground that shows where a skill strikes. It never moves. */
export interface RangeIndicator {
  readonly uuid: number;
  readonly type: RangeIndicatorType;
  /** The start of an arrow, the centre of a circle. */
  readonly x: number;
  readonly y: number;
  /** Breadth and length of an arrow; of a circle both are its diameter. */
  readonly width: number;
  readonly height: number;
  /** Radians. */
  readonly rotation: number;
  /** Whose skill it is. */
  readonly sideType: SideType;
  /** On the clock that runs on while the battle is paused, in seconds. */
  readonly startTime: number;
  readonly duration: number;
  /** The falling object with whose landing it goes. */
  readonly bindFlyUuid?: number;
}
