// Whole runs against the server of this process, with nobody watching: no battle page, no windows.
import { expect } from 'vitest';
import type { World } from '../../../server/testing/world';
import { runFrames } from '../../engine/testing';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { testClock } from '../../framework/testing';
import { TimerService } from '../../framework/timers';
import { Leader } from '../../hero/role/leader';
import type { CombatData } from '../../messages/battle_pb';
import { outside as adventure } from '../../modes/adventure/outside';
import { outside as rift } from '../../modes/rift/outside';
import { ended, enterGame } from '../../testing';
import type { Combat } from '../combat';
import { CombatFlow } from '../combat_flow';
import { type EndReport, setOutside, unwatched } from '../outside';
import { seedRandom, standInForViews } from '../testing';

const ARMOUR = [5101, 5201, 5301, 5401, 5501, 5601, 5701, 5801];
const LONGEST_RUN_SEC = 600;
/** For so long the player looks at a result. */
const LOOK_MS = 1000;

/** What the battles have asked to be shown, since the last of them began. */
export const shown = { results: [] as EndReport[], isResultOpen: false, waveChanges: 0 };

/** A player at stage 40 whose equipment is far ahead of it. */
export async function enterAsVeteran(career: number, weapon: number): Promise<World> {
  const pieces = [weapon, ...ARMOUR].map(id => `addequip ${id} 90 4`);
  const stock = ['addres 100 2000000', 'addres 101 500', 'addres 118 20'];
  const server = await enterGame({ career, commands: ['pass 40', ...stock, ...pieces] });
  await ended(EquipMgr.inst.fetchRoleEquips());
  for (const piece of EquipMgr.inst.getRoleEquips().filter(({ level }) => level === 90)) {
    await ended(Leader.inst.changeEquip(piece.allPos[0], piece));
  }
  adventure.screens = null;
  rift.screens = null;
  setOutside({
    ...unwatched,
    waveChange: async () => void shown.waveChanges++,
    async showResult(end) {
      shown.results.push(end);
      shown.isResultOpen = true;
      await TimerService.inst.waitTime(LOOK_MS);
      shown.isResultOpen = false;
    },
  });
  return server;
}

/** Begins the battle that a mode has asked the server for. */
export async function begin(request: Promise<CombatData | null>): Promise<Combat> {
  const setUp = await ended(request);
  Object.assign(shown, { results: [], isResultOpen: false, waveChanges: 0 });
  seedRandom(1);
  expect(setUp && CombatFlow.inst.loadCombat(setUp.CType, setUp.Data)).toEqual({ succ: true, reason: '' });
  const { combat } = CombatFlow.inst;
  if (!combat) throw new Error('No battle');
  standInForViews(combat);
  return combat;
}

export async function playUntil(reached: () => unknown): Promise<void> {
  for (let frame = 0; !reached(); frame++) {
    if (frame > 60 * LONGEST_RUN_SEC) throw new Error('The battle is stuck');
    await runFrames(testClock, 1 / 60);
  }
}

/** Gives what the result screen was to show. */
export async function playToTheEnd(): Promise<EndReport | undefined> {
  await playUntil(() => !CombatFlow.inst.combat);
  expect(shown.isResultOpen, 'whether the battle has ended under its result screen').toBe(false);
  expect(Leader.inst.combatId).toBe(0);
  return shown.results[0];
}
