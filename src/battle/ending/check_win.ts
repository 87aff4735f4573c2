/*
 * Carries a run on from the end of a range: won when no monster is left, lost when the hero is
 * down, even if both happen together. The outcome is reported first, and the server's answer then
 * chooses between result screen, next wave, revival and a plain end.
 */
import { logError } from '../../framework/callbacks';
import { Logger } from '../../framework/logger';
import { Leader } from '../../hero/role/leader';
import { AdventureType } from '../../messages/adventure_pb';
import { CombatType } from '../../messages/battle_pb';
import { CombatFlow } from '../combat_flow';
import type { PlayerChar } from '../hero/player_char';
import { MapMgr } from '../map/map_mgr';
import { type EndReport, outside } from '../outside';
import { EndCheck, RESULT_DELAY_MS } from './end_check';
import { runWaveTeleportTransition } from './wave_teleport_transition';

/** The battle ends behind a result screen that stays open for longer. */
const RESULT_PATIENCE_MS = 10_000;
const WAVE_DELAY_MS = 300;

/** Ends the ranges of stages and adventures: with the next wave, a revival, or the result of the run. */
export class CheckWin extends EndCheck {
  protected readonly tag = '[checkWin]';

  protected isCleared(): boolean {
    return this.combat.oside.monsters.size === 0;
  }

  protected async conclude(won: boolean, hero: PlayerChar): Promise<void> {
    // The server forgets the buffs of a dungeon with the report that ends it.
    const run = this.describeRun();
    const result = await this.report(won);
    if (!result) return;
    this.dropRewards(result, hero);
    const map = MapMgr.inst;
    if (result.shouldQuit || map.curEvtIdx >= map.eventCnt) await this.world.dropMgr.startWaitUnits();
    if (this.world.destroyed) return;
    // Asked before the victory, since a won range can also be the last of the run and must not
    // call another wave.
    if (result.shouldQuit) await this.finish({ ...run, won, result });
    else if (won) await this.nextWave(hero);
    else if (result.canRevive) await this.revive(hero);
    else this.combat.end();
  }

  private describeRun(): Omit<EndReport, 'won' | 'result'> {
    const { type } = this.combat;
    const { curType, dun } = Leader.inst.adventure;
    const adventure = type === CombatType.ADVENTURE ? curType : AdventureType.None;
    // The list is copied, so that emptying the original during the report leaves the result screen
    // its buffs.
    return { type, adventure, buffs: adventure === AdventureType.Dungeon ? [...(dun?.buffs ?? [])] : [] };
  }

  private async finish(end: EndReport): Promise<void> {
    CombatFlow.inst.curMapData?.onQuit();
    if (!(await this.world.waitTime(RESULT_DELAY_MS))) return;
    // A screen that fails is logged and counts as closed, so the battle ends in either case.
    await Promise.race([outside.showResult(end).catch(logError), this.world.waitTime(RESULT_PATIENCE_MS)]);
    this.combat.end();
  }

  private async nextWave(hero: PlayerChar): Promise<void> {
    // The range gives its rest in seconds: a cd of 3 waits 3000 + 300 ms, no range just 300.
    const rest = 1000 * (MapMgr.inst.curRange?.cd ?? 0);
    if (!(await this.world.waitTime(rest + WAVE_DELAY_MS))) return;
    if (this.combat.mside.constraint.useWaveTeleportTransition) {
      // Caught here, because an error that reached the base class would end the whole battle.
      await runWaveTeleportTransition(this.combat, hero).catch(error =>
        Logger.warn('[checkWin] portal transition failed, fallback to spawn next wave', error),
      );
    }
    if (!this.world.destroyed) this.combat.genMapUnits();
  }
}
