// What the simulation asks of pictures, sound and settings. The views answer; without them it goes on at once.
import type { AdventureType } from '../messages/adventure_pb';
import type { CombatType } from '../messages/battle_pb';
import type { DunBuff } from '../modes/adventure/dun_buff';
import type { Combat } from './combat';
import type { CombatResult } from './combat_arg';

/** What the result screen tells of a run that is over. */
export interface EndReport {
  type: CombatType;
  adventure: AdventureType;
  won: boolean;
  result: CombatResult;
  /** Those that the hero had gathered in a dungeon. */
  buffs: readonly DunBuff[];
}

export interface Outside {
  /** What the player does not want to see. */
  readonly hide: Readonly<Record<'flyEff' | 'hitEff' | 'indicator' | 'dmgPopup' | 'nonDmgPopup', boolean>>;
  /** Whether large amounts are written with a unit. */
  readonly bigNumbers: boolean;
  sound(name: string): void;
  /** Brings what will be seen of a battle against these monsters; null when that is there. */
  prepare(monsters: readonly number[]): Promise<void> | null;
  combatStarted(combat: Combat): void;
  combatEnded(): void;
  /** Shows the portal and changes the map's picture while the hero is carried back between two waves. */
  waveChange(combat: Combat): Promise<void>;
  /** Ends when the screen has been closed, or could not be opened. */
  showResult(end: EndReport): Promise<void>;
}

export const unwatched: Outside = {
  hide: { flyEff: false, hitEff: false, indicator: false, dmgPopup: false, nonDmgPopup: false },
  bigNumbers: false,
  sound() {},
  prepare: () => null,
  combatStarted() {},
  combatEnded() {},
  async waveChange() {},
  async showResult() {},
};

export let outside = unwatched;

export function setOutside(answers: Outside): void {
  outside = answers;
}
