// Battles without pictures, for tests and benchmarks.
import { seededRandom } from '../../server/testing/random';
import { Data } from '../core/config/data';
import { Rect, Vec2 } from '../framework/geometry';
import { setRandom } from '../framework/random';
import { CombatType } from '../messages/battle_pb';
import type { Combat } from './combat';
import { type CombatArg, type CombatResult, EnhanceArg } from './combat_arg';
import { CombatFlow } from './combat_flow';
import type { Monster } from './fighters/monster';
import { System } from './world/component';
import type { Point } from './world/entity';
import { CombatObjComponent, UIDataComponent } from './world/stores';

/** From now on chance repeats itself for each seed. */
export function seedRandom(seed: number): void {
  setRandom(seededRandom(seed));
}

/** Writes what views write, and empties the queues that only they empty. */
class ViewStandIn extends System {
  constructor(private readonly combat: Combat) {
    super(combat.world);
    const { mside, oside, world } = combat;
    mside.watchPropImmediate('pcUuid', this.measureFighters, this);
    oside.watchProp('sig', this.measureFighters, this);
    world.summonMgr.watchProp('sig', this.measureFighters, this);
    world.flyMgr.watchProp('sig', this.measureProjectiles, this);
  }

  step(): void {
    const hero = this.combat.mside.playerChar;
    if (hero?.entity) hero.viewRect = new Rect(hero.entity.x - 240, hero.entity.y - 440, 480, 840);
    this.world.getComponent(CombatObjComponent).forEach(({ unit }) => {
      unit.drainEffects();
      unit.popupMgr.drain();
    });
  }

  private measureFighters(): void {
    this.world.getComponent(CombatObjComponent).forEach(({ unit }, entity) => {
      const figure = entity.getComData(UIDataComponent);
      if (figure?.width !== 0) return;
      figure.width = figure.height = 60;
      figure.kp.set(0.5, 0.5);
      figure.top.set(30, 0);
      figure.body.set(30, 30);
      figure.foot.set(30, 60);
      figure.emit.set(50, 30);
      if (!unit.isLeader) unit.scale *= Data.npc_rare.get(unit.rare)?.scale || 1;
    });
  }

  private measureProjectiles(): void {
    for (const unit of this.world.flyMgr.units.values()) {
      if (!unit.flyEff) continue;
      const [x, y] = unit.effectNoScale
        ? (Data.eff_conf.get(unit.flyEff)?.t_point ?? [])
        : [unit.width / 2, 0];
      unit.collisionPoint = new Vec2(x ?? 0.5, y ?? 0.5);
    }
  }
}

/** Without this, fighters have no size, and the monsters of a rift never come into view. */
export function standInForViews(combat: Combat): void {
  combat.world.registerSystem(new ViewStandIn(combat));
}

/** A report's answer: the run goes on, without rewards, unless told otherwise. */
export function resultOf(changes: Partial<CombatResult> = {}): CombatResult {
  const nothing = { canRevive: false, shouldQuit: false, returnTl: false, cumuGold: 0, cumuEng: 0 };
  return { ...nothing, curEvtIdx: 1, totalEvtCnt: 1, ...changes };
}

/** Unless told otherwise: the hero alone in the middle of an empty map, in a battle that never ends. */
export function beginLocalCombat(changes: Partial<CombatArg> = {}): Combat {
  const { reason } = CombatFlow.inst.startLocalCombat({
    type: CombatType.TEST,
    map: { id: 9999, ridx: 1, eidx: 1, ranges: [1], events: [0], segVec: [1, 1] },
    npc: { mpool: [1000], bpool: [1000], levels: [1, 1], enhance: new EnhanceArg() },
    constraint: { noFinishCheck: true },
    op: { notifyResult: async () => resultOf() },
    ...changes,
  });
  const { combat } = CombatFlow.inst;
  if (reason || !combat) throw new Error(`No battle: ${reason}`);
  standInForViews(combat);
  return combat;
}

/** Adds a monster, so far from the hero. */
export function spawn(combat: Combat, offset: Point, id = 1000, rare = 1): Monster {
  const hero = combat.mside.playerChar?.entity?.pos ?? new Vec2();
  const monster = combat.oside.genMonster(id, { x: hero.x + offset.x, y: hero.y + offset.y }, rare);
  if (!monster) throw new Error(`No monster ${id}`);
  combat.oside.addMonster(monster);
  return monster;
}
