import type { Vec2 } from '../../../framework/geometry';
import type { CombatUnit } from '../../fighters/combat_unit';
import type { World } from '../../world/world';
import type { Skill } from '../skill';
import type { SkillDef } from '../skill_def';

type Changes = Partial<
  Pick<CastIntent, 'casterTar' | 'mainTarget' | 'fromUnit' | 'aimPos' | 'isBounce' | 'isDerivative'>
>;

/** The decision to cast a skill at a target. Every target, projectile and bounce of the cast gets a copy. */
export class CastIntent {
  /** Of the status that set it off, else 0. */
  sourceStatusUuid = 0;
  isBounce = false;
  /** A hit in the area around another hit. */
  isDerivative = false;
  /** Where a bounce comes from. */
  fromUnit: CombatUnit | null = null;
  /** Whom the cast as a whole is for. */
  mainTarget: CombatUnit | null = null;
  /** The point aimed at; it is replaced and never moved, so copies can share it. */
  aimPos: Vec2 | null = null;

  constructor(
    readonly sk: Skill,
    public casterTar: CombatUnit | null,
    readonly world: World,
  ) {}

  get caster(): CombatUnit {
    return this.sk.owner;
  }

  get def(): SkillDef {
    return this.sk.def;
  }

  /** Whom its projectile or line leaves. */
  get source(): CombatUnit {
    return this.fromUnit ?? this.caster;
  }

  get isStsTrigger(): boolean {
    return this.sourceStatusUuid > 0;
  }

  clone(changes?: Changes): CastIntent {
    return Object.assign(new CastIntent(this.sk, this.casterTar, this.world), this, changes);
  }
}
