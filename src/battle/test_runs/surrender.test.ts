/*
 * Gives up battles at awkward moments and checks that nothing left over from them reaches the next
 * one; further tests cover refused reports, the age of a battle and battles that may not begin.
 * One player and one server serve all tests, so each test has to end its battle before the next
 * begins. A moment is reached by killing monsters frame by frame, or by holding back a promise
 * that the battle waits for. That promise is resolved only when another battle is already running.
 */
import '../../testing';
import { create, toBinary } from '@bufbuild/protobuf';
import { beforeAll, expect, test, vi } from 'vitest';
import type { World } from '../../../server/testing/world';
import { runFrames } from '../../engine/testing';
import { Deferred } from '../../framework/async';
import { testClock } from '../../framework/testing';
import { TipToaster } from '../../framework/tips';
import { Career } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import { AdventureType } from '../../messages/adventure_pb';
import { CombatType } from '../../messages/battle_pb';
import { MessageID } from '../../messages/message_id_pb';
import { RiftCombatDataSchema } from '../../messages/rift_pb';
import { StageCombatDataSchema } from '../../messages/stage_pb';
import { ended, refuseNext, takeErrors } from '../../testing';
import type { Combat } from '../combat';
import { CombatFlow } from '../combat_flow';
import { MapMgr } from '../map/map_mgr';
import { outside } from '../outside';
import { begin, enterAsVeteran, playToTheEnd, playUntil, shown } from './playing';

let server: World;
const hero = () => Leader.inst.playerChar;
const confirm = vi.spyOn(TipToaster.inst, 'confirm');
const pass = (seconds: number) => runFrames(testClock, seconds);

beforeAll(async () => {
  server = await enterAsVeteran(Career.HUNTER, 10701);
});

const stage = () => begin(Leader.inst.stage.beginCombat(3));
const rift = () => begin(Leader.inst.rift.beginCombat(1));
const dungeon = () => begin(Leader.inst.adventure.beginCombat(AdventureType.Dungeon, 1));

/** Kills whatever comes, until the battle has got that far. */
function rush({ oside }: Combat, reached: () => unknown): Promise<void> {
  // The goal is checked before the killing, so nothing more dies in the frame in which it is
  // reached.
  return playUntil(() => {
    if (reached()) return true;
    for (const monster of oside.monsters.values()) monster.doLose(monster.hp);
    return false;
  });
}

/** What the battle waits for does not end before the player has given up and begun another. */
let held = new Deferred();
function holdBack(): () => Promise<void> {
  // Each call replaces the shared promise, so only the latest one can be released through `held`.
  // It must be called when the wait is set up, before the battle asks for it.
  held = new Deferred();
  return () => held.promise;
}

/**
 * Each entry pairs the battle to begin with the way to its moment. The second function resolves at
 * that moment, and the battle is given up straight after it.
 */
const waits: Record<string, [begin: () => Promise<Combat>, reach: (combat: Combat) => Promise<unknown>]> = {
  'a monster dies': [stage, combat => rush(combat, () => [...combat.oside.monsters.values()][0].hp === 0)],
  'the report is on its way': [
    stage,
    combat => rush(combat, () => combat.oside.monsters.size === 0).then(() => pass(1 / 60)),
  ],
  'the hero rests after a wave': [stage, combat => rush(combat, () => MapMgr.inst.curEvtIdx === 2)],
  'the hero dies': [stage, async () => hero().doLose(hero().hp)],
  'he waits for his revival': [
    stage,
    ({ mside }) => {
      hero().doLose(hero().hp);
      return playUntil(() => mside.reviveCd > 0);
    },
  ],
  'the last drops lie': [stage, combat => rush(combat, () => combat.prepareQuit)],
  'the result is about to show': [
    stage,
    combat => rush(combat, () => combat.prepareQuit).then(() => pass(2.3)),
  ],
  'the result is shown': [
    stage,
    combat => {
      const show = vi.spyOn(outside, 'showResult').mockImplementationOnce(holdBack());
      // The spy goes as soon as the result has been asked for, so the next battle shows its own in
      // the usual way. The call already made still hangs on the held promise.
      return rush(combat, () => show.mock.calls.length > 0).finally(() => show.mockRestore());
    },
  ],
  'the portal carries him': [
    dungeon,
    combat => {
      // Only the first change of waves is held back; later ones take the usual course.
      vi.spyOn(outside, 'waveChange').mockImplementationOnce(holdBack());
      return rush(combat, () => hero().teleportLock);
    },
  ],
  'a rift is about to begin': [rift, async () => {}],
  'its blessings are shown': [
    rift,
    ({ op }) => {
      // Has to be put in place before time passes, as the rift calls it on its way to the fight.
      op.prepareBegin = holdBack();
      return pass(1);
    },
  ],
  'its boss is announced': [
    rift,
    combat => {
      const announce = vi.fn(holdBack());
      combat.op.prepareBoss = announce;
      return rush(combat, () => announce.mock.calls.length > 0);
    },
  ],
};

test.each(Object.keys(waits))('after giving up while %s, the next battle is left alone', async wait => {
  const [beginOne, reach] = waits[wait];
  const given = await beginOne();
  await reach(given);
  confirm.mockResolvedValueOnce(true);

  expect(await ended(CombatFlow.inst.surrender())).toBe(true);
  // The count of the abandoned world is read here and once more at the end, since work that
  // resumes late could add to it.
  expect([CombatFlow.inst.combat, Leader.inst.combatId, given.world.availableCnt]).toEqual([null, 0, 0]);

  const next = await stage();
  const { entity } = hero();
  const monsters = [...next.oside.monsters.keys()];
  // While the new battle is paused, nothing in it changes by itself, so a difference found
  // afterwards would come from the old one.
  next.pause = true;
  held.resolve();
  // Twelve seconds outlast the waits of the old battle, such as the five seconds of a revival and
  // the one second for which a result is looked at.
  await pass(12);
  expect(CombatFlow.inst.combat).toBe(next);
  expect([...next.oside.monsters.keys()]).toEqual(monsters);
  expect(hero().liveEntity).toBe(entity);
  // He is unhurt, still at the first wave, and no result has come. The list of results was emptied
  // when this battle began.
  expect([hero().hp, MapMgr.inst.curEvtIdx, shown.results, given.world.availableCnt]).toEqual([
    hero().mhp,
    1,
    [],
    0,
  ]);

  next.pause = false;
  expect(await playToTheEnd()).toMatchObject({ won: true });
});

test('a player who thinks better of it fights on, and cannot begin a second battle', async () => {
  const combat = await stage();
  confirm.mockResolvedValueOnce(false);

  expect(await CombatFlow.inst.surrender()).toBe(false);
  // The reason names the running battle and not the empty bytes, so that check comes first.
  expect(CombatFlow.inst.loadCombat(CombatType.STAGE, new Uint8Array())).toEqual({
    succ: false,
    reason: '重复的战斗',
  });
  expect(CombatFlow.inst.combat).toBe(combat);
  await playToTheEnd();
});

test('a refused report ends the battle', async () => {
  await stage();
  refuseNext(MessageID.C2S_END_STAGE_COMBAT, 1);

  // A result is shown only after the server has accepted the report, so none is left to return
  // here.
  expect(await playToTheEnd()).toBeUndefined();
  expect(takeErrors().at(-1)).toContain('force quit combat');
});

test('a battle has the age that the server gives it: taken up again, behind another app, and under the blessings', async () => {
  // The answer is received now but loaded only after 30 seconds on the server and 6 on the device.
  // The battle is then about 36 seconds old, between the bounds of 34 and 40.
  const request = Leader.inst.stage.beginCombat(3);
  await ended(request);
  server.pass(30);
  await pass(6);

  const { mside } = await begin(request);

  expect(mside.time).toBeGreaterThan(34);
  expect(mside.time).toBeLessThan(40);
  // The clock jumps by 90 seconds without any frames, as it does behind another app. An age of 36
  // becomes about 126.
  testClock.advance(90_000);
  await pass(0.1);
  expect(mside.time).toBeGreaterThan(124);
  await playToTheEnd();

  const next = await rift();
  // The fight cannot start while this is held, but the age counts on: after 9 seconds it must be
  // above 8.
  next.op.prepareBegin = holdBack();
  await pass(9);
  expect(next.mside.time).toBeGreaterThan(8);
  held.resolve();
  await playToTheEnd();
});

test('what a device has slept, and its clock with it, is no part of the fight that begins then', async () => {
  // Only the server moves on, so the device is 600 seconds behind it. If that gap leaked into the
  // battle, its age after 6 seconds would be near 606.
  server.pass(600);
  const { mside } = await stage();
  // Before and after a ping has told the server's time.
  await pass(2);
  const early = mside.time;
  await pass(4);
  const late = mside.time;
  await playToTheEnd();
  expect(early).toBeCloseTo(2);
  // The server tells whole seconds.
  expect(Math.abs(late - 6)).toBeLessThan(1);
});

const Data = { RowCnt: 1, ColCnt: 2, Ranges: [1, 2], EventIds: [1], CurRange: 1, CurEvent: 1 };
/**
 * An undefined map leaves the field out of the message.
 */
const stageBytes = (StageId: number, map: Partial<typeof Data> | undefined) =>
  toBinary(StageCombatDataSchema, create(StageCombatDataSchema, { StageId, Data: map }));
const riftBytes = toBinary(RiftCombatDataSchema, create(RiftCombatDataSchema, { RiftId: 9, Data }));

// The last column counts the errors logged. Refusals that the rules foresee log none, while a map
// without rows or unreadable bytes log one.
test.each([
  ['a locked stage', CombatType.STAGE, stageBytes(50, Data), '击败上一个地区首领后解锁！', 0],
  ['a locked rift', CombatType.RIFT, riftBytes, '通关上一层后解锁！', 0],
  ['an adventure that does not run', CombatType.ADVENTURE, new Uint8Array(), '错误的战斗类型', 0],
  ['an unknown kind', CombatType.COMBAT_NONE, stageBytes(1, Data), '错误的战斗类型', 0],
  ['a stage without a map', CombatType.STAGE, stageBytes(1, undefined), '错误的战斗类型', 0],
  ['a map without rows', CombatType.STAGE, stageBytes(1, { ...Data, RowCnt: 0 }), '错误的战斗类型', 1],
  ['bytes that are no message', CombatType.STAGE, Uint8Array.of(18, 200, 1), '错误的战斗类型', 1],
])('%s is refused', (_, type, bytes, reason, errors) => {
  expect(CombatFlow.inst.loadCombat(type, bytes)).toEqual({ succ: false, reason });
  expect(CombatFlow.inst.combat).toBeNull();
  expect(takeErrors()).toHaveLength(errors);
});
