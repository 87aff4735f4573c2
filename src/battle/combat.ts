import { Scheduler } from '../engine/scheduler';
import { Leader } from '../hero/role/leader';
import { CombatType } from '../messages/battle_pb';
import { type CombatArg, type CombatOp, type CombatResult, GenMonsterStrategy } from './combat_arg';
import { CheckWin } from './ending/check_win';
import { RiftCheckWin } from './ending/rift_check_win';
import { MySide } from './fighters/my_side';
import { OpSide } from './fighters/op_side';
import { SummonLifeSystem } from './fighters/summon_life_system';
import { startPosition, Waves } from './map/waves';
import { DisplacementSystem } from './motion/displacement_system';
import { MonsterDisperse } from './motion/monster_disperse';
import { Movement } from './motion/movement';
import { Purchase } from './motion/purchase';
import { CheckInView } from './motion/sight';
import { CombatStCheck, FindTarget } from './motion/targeting';
import { YDetect } from './motion/y_detect';
import { Cast } from './skills/casting/cast';
import { GenCastIntent } from './skills/casting/gen_cast_intent';
import { InstructionExec } from './skills/casting/instruction_exec';
import { SkillCd } from './skills/cooldowns/skill_cd';
import { LineObjCheck } from './skills/lines/line_obj_check';
import { StatisticCollect } from './skills/statistics/statistic_collect';
import { StatusHb } from './skills/statuses/status_hb';
import { RangeIndicatorSystem } from './skills/telegraphs/range_indicator_system';
import type { System } from './world/component';
import type { Point } from './world/entity';
import { World } from './world/world';

/** One battle, on the map that `MapMgr` holds: a world, two sides, and a step in every frame. */
export class Combat {
  readonly type: CombatType;
  readonly op: CombatOp;
  readonly world = new World();
  readonly mside: MySide;
  readonly oside: OpSide;
  /** While it is set, no frame counts. */
  pause = false;
  /** The server has ended the run: the world goes on, the hero's clock does not. */
  prepareQuit = false;
  /** The seconds that have been played here. */
  foughtFor = 0;
  private readonly waves: Waves;

  /** `end` takes this battle away, and does nothing once it is gone. */
  constructor(
    { type, op, npc, constraint }: CombatArg,
    readonly end: () => void,
  ) {
    this.type = type;
    this.op = op;
    this.mside = new MySide(this, constraint);
    this.oside = new OpSide(this, npc, constraint);
    this.waves = new Waves(this.oside);
    for (const system of this.makeSystems()) this.world.registerSystem(system);
  }

  /** In the order in which they run in every frame. */
  private makeSystems(): System[] {
    const { world } = this;
    const rift = this.type === CombatType.RIFT;
    const systems = [
      new Movement(world),
      new DisplacementSystem(world),
      new YDetect(world),
      new CombatStCheck(world, !rift),
      new FindTarget(world),
      new Purchase(world),
      new SkillCd(world),
      new StatusHb(world),
      new GenCastIntent(world),
      new Cast(world),
      new InstructionExec(world),
      new SummonLifeSystem(world),
      new LineObjCheck(world),
      new RangeIndicatorSystem(world),
      new MonsterDisperse(world),
    ];
    if (rift) return [...systems, new RiftCheckWin(this), new CheckInView(this)];
    return this.mside.constraint.noFinishCheck ? systems : [...systems, new CheckWin(this)];
  }

  /** Whether monsters wait until the camera sees them. */
  get dynamicVisibleUnit(): boolean {
    return this.type === CombatType.RIFT;
  }

  /** Places the hero and the first monsters. */
  prepare(): void {
    this.mside.genCombatPlayer(Leader.inst.playerChar, startPosition());
    this.genMapUnits();
    StatisticCollect.inst.dpsStat.reset();
    StatisticCollect.inst.htsStat.reset();
  }

  /** Lets only the time pass that the player reads, until `start`. */
  wait(): void {
    Scheduler.inst.schedule(this, seconds => this.mside.step(seconds));
  }

  start(): void {
    Scheduler.inst.schedule(this, this.step);
  }

  stop(): void {
    Scheduler.inst.unschedule(this);
  }

  private step(dt: number): void {
    if (this.pause) return;
    this.world.step(dt);
    if (this.world.destroyed) return;
    this.foughtFor += dt;
    StatisticCollect.inst.dpsStat.addTimeElapse(1000 * dt);
    StatisticCollect.inst.htsStat.addTimeElapse(1000 * dt);
    if (!this.prepareQuit) this.mside.step(dt);
  }

  /** Brings the next monsters, and lets everyone cast their passive skills again. */
  genMapUnits(): void {
    if (this.oside.constraint.genMonsterStrategy === GenMonsterStrategy.MONSTER_AND_BOSS)
      this.waves.makeAllButLast();
    else this.waves.makeNext();
    this.mside.start();
    this.oside.start();
    this.world.summonMgr.start();
  }

  genBossByLastEvent(near: Point): void {
    this.waves.makeLast(near);
  }

  onCombatResult(won: boolean): Promise<CombatResult | null> {
    return this.op.notifyResult(won);
  }

  destroy(): void {
    this.stop();
    StatisticCollect.inst.dpsStat.reset();
    StatisticCollect.inst.htsStat.reset();
    this.world.summonMgr.destroy();
    this.oside.destroy();
    this.mside.destroy();
    this.world.destroy();
  }
}
