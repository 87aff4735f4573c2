/*
 * Leads a rift through both phases. Monsters that leave the map add to a progress, which is copied
 * to Leader until the boss is called. A full progress or an empty map ends the first phase without
 * a report; the server hears only of the boss's defeat, or of the hero's in either phase.
 */
import { logError } from '../../framework/callbacks';
import { Rare } from '../../hero/role/kinds';
import { Leader } from '../../hero/role/leader';
import { AdventureType } from '../../messages/adventure_pb';
import type { Combat } from '../combat';
import type { CombatResult } from '../combat_arg';
import type { PlayerChar } from '../hero/player_char';
import { outside } from '../outside';
import { Component } from '../world/component';
import type { Entity } from '../world/entity';
import type { CombatObj } from '../world/stores';
import { EndCheck, RESULT_DELAY_MS } from './end_check';

/** The monsters of a rift: each that leaves the map brings the boss nearer. */
export class RiftCombatObjComponent extends Component<CombatObj> {
  protected override onDelData({ unit }: CombatObj, entity: Entity): void {
    entity.world.getSystem(RiftCheckWin)?.countKill(unit.rare, entity);
  }
}

/** A rift has two phases: kills until the progress is full, then the boss. A revival keeps the phase. */
export class RiftCheckWin extends EndCheck {
  protected readonly tag = '[RiftCheckWin]';
  readonly phaseOneMax: number;
  phaseOneCur = 0;
  private bossCalled = false;

  constructor(combat: Combat) {
    super(combat);
    // Without the parameter the goal is 0, which is reached at once, so the first check calls the
    // boss.
    this.phaseOneMax = combat.oside.constraint.genStrategyParam ?? 0;
    Leader.inst.rift.phaseOneMax = this.phaseOneMax;
    Leader.inst.rift.phaseOneCur = 0;
  }

  countKill(rare: number, at: Entity): void {
    const elite = rare >= Rare.JY;
    // An elite counts five times its squared rank: an elite of rank 3 would bring 45, an ordinary
    // monster 1.
    this.phaseOneCur += elite ? 5 * rare ** 2 : 1;
    if (!this.bossCalled) Leader.inst.rift.phaseOneCur = this.phaseOneCur;
    const hero = this.combat.mside.playerChar;
    if (elite && hero) this.world.dropMgr.drop(null, at, hero);
  }

  /** The boss comes also when no monster is left to fill the progress. */
  protected isCleared(): boolean {
    // Once the boss is called, only an empty map counts; the progress stays full and would
    // otherwise pass for a victory while he lives.
    return (
      this.combat.oside.monsters.size === 0 || (!this.bossCalled && this.phaseOneCur >= this.phaseOneMax)
    );
  }

  protected async conclude(won: boolean, hero: PlayerChar): Promise<void> {
    if (won && !this.bossCalled) return this.callBoss(hero);
    const result = await this.report(won);
    if (!result) return;
    // A victory shows its result whatever shouldQuit says; after a defeat a revival goes before
    // quitting.
    if (won) {
      this.dropRewards(result, hero);
      await this.world.dropMgr.startWaitUnits();
      if (await this.world.waitTime(RESULT_DELAY_MS)) await this.finish(won, result);
    } else if (result.canRevive) await this.revive(hero);
    else if (result.shouldQuit) await this.finish(won, result);
    else this.combat.end();
  }

  private async callBoss(hero: PlayerChar): Promise<void> {
    const { combat } = this;
    // Set before the monsters are removed, so that their removal no longer changes the progress in
    // Leader.
    this.bossCalled = true;
    // Called early at 40 of 100, it jumps to 100; an overshoot to 130 stays.
    Leader.inst.rift.phaseOneCur = Math.max(this.phaseOneCur, this.phaseOneMax);
    for (const uuid of combat.oside.monsters.keys()) combat.oside.onUnitDie(uuid);
    await combat.op.prepareBoss?.();
    if (!this.world.destroyed && hero.entity) combat.genBossByLastEvent(hero.entity.position);
  }

  private async finish(won: boolean, result: CombatResult): Promise<void> {
    const { type } = this.combat;
    await outside.showResult({ type, adventure: AdventureType.None, won, result, buffs: [] }).catch(logError);
    this.combat.end();
  }
}
