// Which way and how far a displacement carries a fighter.
import { Vec2 } from '../../framework/geometry';
import { Config, DisplacementDirection, UnitDir } from '../consts';
import type { CombatUnit } from '../fighters/combat_unit';
import { placeOf } from '../skills/aiming';
import { VelocityComponent } from '../world/stores';

/** Pulls and charges stop this far before the other fighter. */
export const ARMS_LENGTH = 20;

/** At an edge of the map: the new part of a direction on one axis. `inward` is 1 or -1. */
type Turn = (part: number, inward: number, start: number, min: number, max: number) => number;

interface Kind {
  heading(mover: CombatUnit, reference: CombatUnit): Vec2;
  /** How much of the distance it covers, given the gap between the two. */
  reach?(distance: number, gap: number): number;
  turn?: Turn;
  /** It goes by the mover's own way, and turns at an edge also when it is instant. */
  own?: boolean;
}

function ownWay(mover: CombatUnit): Vec2 {
  const velocity = mover.entity?.getComData(VelocityComponent);
  const walked = velocity && (velocity.dx !== 0 || velocity.dy !== 0 || velocity.movementDir !== 0);
  return walked ? new Vec2(1, 0).rotate(velocity.movementDir) : new Vec2(mover.dir, 0);
}

/** Two that stand on one point have no direction between them: the mover's facing takes its place. */
function along(offset: Vec2, mover: CombatUnit): Vec2 {
  return offset.length() > 0.001 ? offset.normalize() : new Vec2(mover.dir, 0);
}

function away(mover: CombatUnit, reference: CombatUnit): Vec2 {
  return along(placeOf(mover).sub(placeOf(reference)), mover);
}

function towards(mover: CombatUnit, reference: CombatUnit): Vec2 {
  return along(placeOf(reference).sub(placeOf(mover)), mover);
}

function aside(mover: CombatUnit, reference: CombatUnit): Vec2 {
  const outward = away(mover, reference);
  const side = outward.turn90().scale(reference.dir === UnitDir.D_LEFT ? -1 : 1);
  return side.sub(outward).normalize();
}

const mirror: Turn = (part, inward) => inward * Math.abs(part);

/** Towards the middle of the map, and the more so from close to the edge. */
const awayFromEdge: Turn = (part, inward, start, min, max) => {
  const close = (inward > 0 ? start - min : max - start) <= 100;
  if (close) return inward * (Math.abs(part) + 0.6);
  return start < (min + max) / 2 ? Math.abs(part) : -Math.abs(part);
};

const kinds: Readonly<Record<number, Kind | undefined>> = {
  [DisplacementDirection.SELF_DIRECTION]: { heading: ownWay, turn: mirror, own: true },
  [DisplacementDirection.SELF_OPPOSITE]: {
    heading: mover => ownWay(mover).scale(-1),
    turn: mirror,
    own: true,
  },
  [DisplacementDirection.CASTER_DIRECTION]: { heading: away, turn: mirror },
  [DisplacementDirection.TARGET_OPPOSITE]: { heading: away, turn: awayFromEdge },
  [DisplacementDirection.CASTER_OPPOSITE]: {
    heading: towards,
    reach: (distance, gap) => Math.min(distance, gap) - ARMS_LENGTH,
  },
  [DisplacementDirection.CHARGE_TO_TARGET]: {
    heading: towards,
    reach: (distance, gap) => Math.min(distance, gap - ARMS_LENGTH),
  },
  [DisplacementDirection.TRANSLATE]: { heading: aside },
};
const unknownKind: Kind = { heading: () => new Vec2(1, 0) };

/** A way that would end at an edge or beyond is turned back into the map, unless there is no room that way either. */
function adjustDirectionForMapBounds(start: Vec2, heading: Vec2, distance: number, turn: Turn): Vec2 {
  const map = Config.inst;
  const onAxis = (axis: 'x' | 'y', min: number, max: number) => {
    const end = start[axis] + heading[axis] * distance;
    return end > min && end < max
      ? heading[axis]
      : turn(heading[axis], end <= min ? 1 : -1, start[axis], min, max);
  };
  const turned = new Vec2(
    onAxis('x', map.roleMinX, map.roleMaxX),
    onAxis('y', map.roleMinY, map.roleMaxY),
  ).normalize();
  const leavesMap = (length: number) => {
    const { x, y } = start.add(turned.scale(length));
    return x !== map.clampX(x) || y !== map.clampY(y);
  };
  let room = distance;
  if (!leavesMap(room)) return turned;
  while (room > 10 && leavesMap(room)) room -= 10;
  return room < 10 ? heading : turned;
}

/** The direction of a jump that takes no time. */
export function instantHeading(
  direction: number,
  distance: number,
  mover: CombatUnit,
  reference: CombatUnit,
): Vec2 {
  const { heading, turn, own } = kinds[direction] ?? unknownKind;
  const plain = heading(mover, reference);
  return own && turn ? adjustDirectionForMapBounds(placeOf(mover), plain, distance, turn) : plain;
}

/** A displacement that takes time. Its way is fixed when it is made. */
export class DisplacementData {
  readonly fromPos: Vec2;
  /** From there to its end. */
  readonly way: Vec2;
  /** What the clock showed at its first step. */
  startTime: number | null = null;

  /** `target` is moved; `caster` is the fighter that the direction refers to. */
  constructor(
    readonly direction: number,
    distance: number,
    readonly duration: number,
    readonly caster: CombatUnit,
    readonly target: CombatUnit,
  ) {
    const { heading, reach, turn } = kinds[direction] ?? unknownKind;
    this.fromPos = placeOf(target);
    const length = reach ? Math.max(0, reach(distance, this.fromPos.distance(placeOf(caster)))) : distance;
    const plain = heading(target, caster);
    this.way = (turn ? adjustDirectionForMapBounds(this.fromPos, plain, length, turn) : plain).scale(length);
  }
}
