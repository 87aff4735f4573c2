// The kinds of records that an entity can have.
import { Vec2 } from '../../framework/geometry';
import { type CObjType, CombatSt, type SideType } from '../consts';
import type { DropObj } from '../drops/drop_obj';
import type { CombatUnit } from '../fighters/combat_unit';
import type { DisplacementData } from '../motion/displacement_data';
import type { CastIntent } from '../skills/casting/cast_intent';
import type { InstructionQueue } from '../skills/casting/instruction_queue';
import type { GcdCollect } from '../skills/cooldowns/gcd_collect';
import type { SkillSet } from '../skills/cooldowns/skill_set';
import type { LineObj } from '../skills/lines/line_obj';
import type { FlyObj } from '../skills/projectiles/fly_obj';
import type { StCtrl } from '../skills/statuses/st_ctrl';
import { Component } from './component';
import type { Entity } from './entity';

/** What makes an entity a fighter. */
export class CombatObj {
  combatSt = CombatSt.ST_OUT_COMBAT;

  /** `aggroRange`: how far a monster notices enemies and alarms its pack; 0 for the hero and summons. */
  constructor(
    readonly unit: CombatUnit,
    readonly objType: CObjType,
    readonly sideType: SideType,
    readonly aggroRange = 0,
  ) {}
}

export class CombatObjComponent extends Component<CombatObj> {}

/** Map units a second. */
export class Velocity {
  dx = 0;
  dy = 0;
  /** The heading of the last step, in radians. */
  movementDir = 0;

  set(dx: number, dy: number): void {
    this.dx = dx;
    this.dy = dy;
  }
}

export class VelocityComponent extends Component<Velocity> {}

/** The measures of a fighter's figure, written by its view. Points count from the figure's upper left corner. */
export class UIData {
  width = 0;
  height = 0;
  foot = new Vec2();
  /** Where its shots start. */
  emit = new Vec2();
  body = new Vec2();
  top = new Vec2();
  /** The point that stands at the fighter's position, as shares of width and height. */
  kp = new Vec2();
}

export class UIDataComponent extends Component<UIData> {}

/** The enemy that a fighter walks to. */
export class TargetComponent extends Component<Entity> {}

/** A point that it walks to instead. */
export interface PosTarget {
  readonly x: number;
  readonly y: number;
  /** Called on arrival. */
  callback?(): void;
}

export class PosTargetComponent extends Component<PosTarget> {}

export class DisplacementComponent extends Component<DisplacementData> {}

export class SkillComponent extends Component<SkillSet> {
  protected override onDelData(skills: SkillSet): void {
    skills.onDel();
  }
}

/** Only the hero has cooldown groups. */
export class GCDComponent extends Component<GcdCollect> {}

export class StatusComponent extends Component<StCtrl> {}

/** What a fighter has decided to cast in this frame. */
export class CastIntentComponent extends Component<CastIntent[]> {}

export class InstructionComponent extends Component<InstructionQueue> {}

export class FlyObjComponent extends Component<FlyObj> {}

export class LineObjComponent extends Component<LineObj> {
  protected override onDelData({ intent, unit }: LineObj): void {
    intent.sk.removeLineUnit(unit);
  }
}

export class DropObjComponent extends Component<DropObj> {}
