// Real battles, begun as their buttons begin them, with nobody watching.
import { CombatFlow } from '../battle/combat_flow';
import { setOutside, unwatched } from '../battle/outside';
import { standInForViews } from '../battle/testing';
import { Leader } from '../hero/role/leader';
import type { CombatData } from '../messages/battle_pb';
import { startBattle } from '../modes/admission';
import { passUntil } from './time';

export interface Fight {
  won: boolean;
  seconds: number;
  deaths: number;
  /** The least share of his life that the hero had. */
  lowestLife: number;
}

/**
 * Begins a battle through startBattle and lets frames run until CombatFlow holds no combat.
 * Whatever passUntil throws when the wait grows too long reaches the caller.
 */
export async function fight(begin: () => Promise<CombatData | null>): Promise<Fight> {
  const run: Fight = { won: false, seconds: 0, deaths: 0, lowestLife: 1 };
  setOutside({
    ...unwatched,
    combatStarted: standInForViews,
    // The outcome comes only through this callback; without it `won` stays false.
    async showResult({ won }) {
      run.won = won;
    },
  });
  if (!(await startBattle(() => true, begin))) throw new Error('The battle has not begun');

  const hero = Leader.inst.playerChar;
  let alive = true;
  await passUntil(() => {
    const { combat } = CombatFlow.inst;
    if (!combat) return true;
    // Counts the step from living to dead, not the frames spent dead: ten frames without life add
    // one death, and a second fall after a revival adds another.
    if (alive && !hero.hasHp()) run.deaths++;
    alive = hero.hasHp();
    // Copied at each frame, since the combat can no longer be asked once it is gone.
    run.seconds = combat.mside.time;
    run.lowestLife = Math.min(run.lowestLife, hero.hp / hero.mhp);
    return false;
  });
  return run;
}
