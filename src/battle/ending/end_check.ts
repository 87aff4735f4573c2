import { Logger } from '../../framework/logger';
import { RKey } from '../../modes/reward/reward_kinds';
import type { Combat } from '../combat';
import type { CombatResult } from '../combat_arg';
import { Config } from '../consts';
import type { PlayerChar } from '../hero/player_char';
import { System } from '../world/component';

/** The rewards that are seen to fall; the others only show on the result screen. */
const dropping: readonly string[] = [RKey.K_EQUIP, RKey.K_RESOURCE, RKey.K_ITEM, RKey.K_GEM];

/** Between the last drop and the result screen. */
export const RESULT_DELAY_MS = 1000;

/**
 * Watches for the end of a range, and sees it through while the world goes on stepping. The player may give up during
 * any wait and begin another battle: whatever follows a wait first asks whether this world is still there.
 */
export abstract class EndCheck extends System {
  /** Begins its lines in the log. */
  protected abstract readonly tag: string;
  private isChecking = false;

  constructor(protected readonly combat: Combat) {
    super(combat.world);
  }

  step(): void {
    const hero = this.combat.mside.playerChar;
    if (this.isChecking || !hero) return;
    const standing = hero.liveEntity !== null;
    if (!standing || this.isCleared()) void this.check(standing, hero);
  }

  protected abstract isCleared(): boolean;
  protected abstract conclude(won: boolean, hero: PlayerChar): Promise<void>;

  private async check(won: boolean, hero: PlayerChar): Promise<void> {
    this.isChecking = true;
    try {
      await this.conclude(won, hero);
    } catch (error) {
      Logger.error(`${this.tag} step error:`, error);
      this.combat.end();
    } finally {
      this.isChecking = false;
    }
  }

  /** Null when the battle is gone by the answer, or has been ended for lack of one. */
  protected async report(won: boolean): Promise<CombatResult | null> {
    const result = await this.combat.onCombatResult(won);
    if (this.world.destroyed) return null;
    if (!result) {
      Logger.error(`${this.tag} report result error, force quit combat`);
      this.combat.end();
    } else if (result.shouldQuit) this.combat.prepareQuit = true;
    return result;
  }

  protected dropRewards({ rewards }: CombatResult, hero: PlayerChar): void {
    const at = this.combat.oside.lastDiePos ?? hero.entity;
    for (const reward of rewards?.Rewards ?? []) {
      if (at && dropping.includes(reward.Type)) this.world.dropMgr.drop(reward, at, hero);
    }
  }

  /** He rises where he fell; the monsters stay. */
  protected async revive(hero: PlayerChar): Promise<void> {
    const { mside } = this.combat;
    const { reviveMs } = Config.inst;
    mside.reviveCd = reviveMs / 1000;
    if (!(await this.world.waitTime(reviveMs)) || !hero.entity) return;
    mside.reviveCd = 0;
    mside.genCombatPlayer(hero, hero.entity.position);
    mside.start();
  }
}
