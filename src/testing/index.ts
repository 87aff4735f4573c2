// The whole game in Node, for tests of managers and screens: launched as on a device, against a server of this
// process whose time follows the frames. Import it first; a test file enters the game once.
import '../kit/headless';
import './launch';
import { afterAll, afterEach, expect, vi } from 'vitest';
import { type Past, World } from '../../server/testing/world';
import { rpcCall } from '../core/network/rpc';
import type { ResType } from '../core/player/res_type';
import { ResourceMgr } from '../core/player/resource_mgr';
import { runFrames } from '../engine/testing';
import { testClock } from '../framework/testing';
import { Leader } from '../hero/role/leader';
import { MessageID } from '../messages/message_id_pb';
import * as firstClient from './launch';
import { ended } from './watching';

export { answerWith, refuseNext, serverHandlers } from './server';
export { ended, readTips, screenOf, waitFor } from './watching';

vi.mock('../kit/start', () => ({ startKit: () => {} }));

let client = firstClient;
let world: World | undefined;
/** What the device keeps of the account. */
let stored: Record<string, string> = {};
const errors: string[] = [];

client.logErrorsTo(errors);

afterEach(() => expect(takeErrors()).toEqual([]));

/** Of all that the hero is made of, something always shows in these. */
function heroNumbers(): number[] {
  const { playerChar: hero } = Leader.inst;
  return [hero.mhp, hero.getPropVal('DPS'), hero.calcMainAttr(), hero.combatVal, hero.skills.size];
}

// A forgotten recalculation is seen nowhere but in the hero's numbers, and only until the next one.
afterEach(async () => {
  // A burst of changes is worked out a frame later.
  await runFrames(testClock, 1 / 60);
  const known = heroNumbers();
  Leader.inst.recalculate();
  expect(known, 'After a change of what the hero is made of, call Leader.inst.recalculate()').toEqual(
    heroNumbers(),
  );
});

afterAll(async () => {
  await client.quit();
  await world?.end();
});

/** The errors logged so far. Those that a test has not taken when it ends make it fail. */
export function takeErrors(): string[] {
  return errors.splice(0);
}

/** Leads a player with that past into the main window, and gives his server. `seed` is that of its chance. */
export async function enterGame(past: Past = {}, seed?: number): Promise<World> {
  const begun = testClock.now();
  world = await World.begin(() => testClock.now() - begun, seed);
  stored = await world.newGuest(past);
  await client.launch(world, stored);
  return world;
}

/** Ends the client and logs in with a new one, which shares no module with it: import anew what you want to ask. */
export async function enterAgain(server: World): Promise<void> {
  await client.quit();
  vi.resetModules();
  client = await import('./launch');
  client.logErrorsTo(errors);
  await client.launch(server, stored);
}

/** Runs developers' commands for the player in the game: "pass 20", "addres 1 5000", "additem BX0003 2". */
export async function give(...commands: string[]): Promise<void> {
  for (const Command of commands) {
    const { errcode } = await ended(rpcCall(MessageID.C2S_GM_COMMAND, { Command }));
    expect(errcode, `The server refuses "${Command}"`).toBe(0);
  }
}

/** How much of it the player has. */
export function owned(kind: ResType): number {
  return ResourceMgr.inst.getResource(kind);
}
