// Twice a second every fighter looks around: is it in a fight, and whom should it walk to?
import { CObjType, CombatSt, Config, oppositeOf, SideType } from '../consts';
import type { CombatUnit } from '../fighters/combat_unit';
import { IntervalSystem } from '../world/component';
import type { Entity } from '../world/entity';
import { type CombatObj, CombatObjComponent, PosTargetComponent, TargetComponent } from '../world/stores';
import type { World } from '../world/world';
import { endChase } from './purchase';

const LOOK_AROUND_SEC = 0.5;

/** Tells each fighter whether it is in combat. */
export class CombatStCheck extends IntervalSystem {
  protected readonly interval = LOOK_AROUND_SEC;

  /** `packs`: whether monsters join the fights of those around them. */
  constructor(
    world: World,
    private readonly packs: boolean,
  ) {
    super(world);
  }

  protected run(): void {
    this.world.getComponent(CombatObjComponent).forEach((record, entity) => {
      record.combatSt = this.stateOf(record, entity);
    });
  }

  private stateOf(record: CombatObj, entity: Entity): CombatSt {
    const { unit, sideType, aggroRange } = record;
    const enemyWithin = (radius: number) =>
      this.world.grid.hasEntInRadius(entity.x, entity.y, radius, undefined, oppositeOf(sideType));
    if (!enemyWithin(aggroRange || unit.getAtkRange())) {
      return this.packs && this.joinsPack(record, entity) ? CombatSt.ST_IN_COMBAT : CombatSt.ST_OUT_COMBAT;
    }
    const reach = unit.getMaxPurchaseDis();
    return reach < unit.getAtkRange() && !enemyWithin(reach)
      ? CombatSt.ST_HALF_COMBAT
      : CombatSt.ST_IN_COMBAT;
  }

  /** One that has a target of its own needs only company. */
  private joinsPack({ unit, objType, sideType, aggroRange }: CombatObj, entity: Entity): boolean {
    if (objType !== CObjType.T_MONSTER) return false;
    const chases = entity.hasComponent(TargetComponent);
    const rouses = (other: CombatUnit) =>
      other !== unit &&
      !other.isSummon &&
      (chases || other.entity?.getComData(CombatObjComponent)?.combatSt === CombatSt.ST_IN_COMBAT);
    return this.world.grid.hasEntInRadius(entity.x, entity.y, aggroRange, rouses, sideType);
  }
}

/** Gives the nearest enemy to each fighter that needs someone to walk to. */
export class FindTarget extends IntervalSystem {
  protected readonly interval = LOOK_AROUND_SEC;

  protected run(): void {
    const { grid } = this.world;
    this.world.getComponent(CombatObjComponent).forEach((record, entity) => {
      if (entity.getComData(TargetComponent)?.expired) endChase(record.unit, entity);
      if (entity.hasComponent(TargetComponent) || entity.hasComponent(PosTargetComponent)) return;
      const enemies = oppositeOf(record.sideType);
      const enemy = grid.queryNearestInRadius(entity.x, entity.y, searchRadius(record), undefined, enemies);
      if (enemy?.entity) entity.addComponent(TargetComponent, enemy.entity);
    });
  }
}

/** The hero's side seeks a fight anywhere, and stays where it has one; a monster waits until it is roused. */
function searchRadius({ objType, sideType, combatSt, aggroRange }: CombatObj): number {
  const everywhere = Config.inst.maxDesmon;
  if (combatSt === CombatSt.ST_IN_COMBAT) return objType === CObjType.T_MONSTER ? everywhere : 0;
  return sideType === SideType.MY_SIDE ? everywhere : aggroRange;
}
