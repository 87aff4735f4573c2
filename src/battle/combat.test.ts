/*
 * Plays whole battles without a screen and checks how they begin, run, move from wave to wave and
 * end. Each test starts a battle with `beginLocalCombat`, often through `fight`, which supplies
 * the answer to its reports, then moves time on with `pass` and reads the result. The hero in
 * `Leader.inst` and the running battle in `CombatFlow.inst` are shared, so a test that fights
 * twice takes the first battle down before it begins the second. The waits are tuned to fall just
 * before and just after the moment when something should happen.
 */
import { create } from '@bufbuild/protobuf';
import { describe, expect, test, vi } from 'vitest';
import { GROUND_FIELD } from '../core/define';
import { testClock } from '../framework/testing';
import { Career } from '../hero/role/career';
import { Leader } from '../hero/role/leader';
import { career2Skills } from '../hero/skill/skill_tables';
import { CombatType } from '../messages/battle_pb';
import { RewardListSchema } from '../messages/reward_pb';
import type { Combat } from './combat';
import { type CombatArg, type CombatResult, EnhanceArg, GenMonsterStrategy } from './combat_arg';
import { CombatFlow } from './combat_flow';
import type { CombatUnit } from './fighters/combat_unit';
import { MapMgr } from './map/map_mgr';
import { setOutside, unwatched } from './outside';
import { StatisticCollect } from './skills/statistics/statistic_collect';
import { newHero, pass, setUpBattleTests, takeErrors } from './test_setup';
import { beginLocalCombat, resultOf, seedRandom, spawn } from './testing';
import { SkillComponent } from './world/stores';

/** Halfway down a stage's map. */
const MIDDLE = GROUND_FIELD / 2;
/**
 * The first two are ids of `npc_config`, the others of `world_event`: `LONE` brings one common
 * monster, `PAIR` a common one and an elite.
 */
const [POST, HAWK, LONE, PAIR] = [3000, 2001, 21, 22];

setUpBattleTests({
  npc_config: { [POST]: { mhp: 999, aggroRange: 1 } },
  world_event: { [LONE]: { npc_rare1: [1], cd: 1 }, [PAIR]: { npc_rare1: [1], npc_rare3: [1] } },
  status: {
    tough: { trigger_timing: 101, trigger_modify: [['MHP', '0', '0', '', '', '99999', '0']] },
    seldom: { cd: 60 },
  },
});

/**
 * Looked up at every call, so that it follows whichever hero `Leader` holds at the time.
 */
const hero = () => Leader.inst.playerChar;
const loot = create(RewardListSchema, {
  Rewards: [
    { Type: 'resource', Id: '1' },
    { Type: 'buff', Id: '1' },
    { Type: 'gem', Id: '7' },
  ],
});

/** A battle of two waves whose reports all get this answer. */
function fight(answer: Partial<CombatResult> | Error, changes: Partial<CombatArg> = {}) {
  // Being async, it turns a given error into a rejected promise, as a failed request would, and
  // the mock records what was reported.
  const notifyResult = vi.fn(async () => {
    if (answer instanceof Error) throw answer;
    return resultOf(answer);
  });
  // `changes` replaces whole entries: a test that passes its own `constraint` or `map` must give
  // all that it needs of it.
  const combat = beginLocalCombat({
    type: CombatType.STAGE,
    map: { id: 1, segVec: [1, 2], ranges: [1, 2], events: [LONE, LONE], ridx: 1, eidx: 1 },
    npc: { mpool: [POST], bpool: [POST], levels: [1, 1], enhance: new EnhanceArg() },
    constraint: {},
    op: { notifyResult },
    ...changes,
  });
  return { combat, notifyResult };
}

/** Ends in the frame in which the battle sees that they are gone. */
async function killAll({ oside }: Combat): Promise<void> {
  for (const monster of oside.monsters.values()) monster.doLose(monster.hp);
  await pass(19 / 60);
}

test.each([Career.HUNTER, Career.MAGE])(
  'the same seed gives the same battle, however long the game has run (career %d)',
  async career => {
    newHero({ career, level: 30, skills: career2Skills.getValue(career)?.slice(0, 5) });
    async function blows(seed: number): Promise<string[]> {
      seedRandom(seed);
      // Moves the game's clock far on before each run, by an amount that is no whole number. A
      // battle that leaned on absolute time would then write a different log.
      testClock.advance(1e9 / 3);
      // Without the check for an end, and with the extra health of `tough`, the fight can fill its
      // 30 seconds.
      const combat = beginLocalCombat({ constraint: { noFinishCheck: true, pcBuffIds: ['tough'] } });
      // The five stand in a row 100 apart, with x from -200 to 200.
      const bosses = [1101, 1102, 1103, 1104, 1105].map((id, at) =>
        spawn(combat, { x: 100 * at - 200, y: 250 }, id, 5),
      );
      const log: string[] = [];
      const fighters: CombatUnit[] = [hero(), ...bosses];
      fighters.forEach((unit, who) => {
        // Time and place are noted beside the health, so a difference in movement or order shows
        // even where the damage is equal.
        const note = (hp: number) => log.push(`${combat.mside.time} ${who} ${hp} ${unit.entity?.x}`);
        unit.watchProp('hp', note, combat.world);
      });
      await pass(30);
      CombatFlow.inst.destroyCombat();
      return log;
    }

    const first = await blows(5);

    // Two empty logs would be equal too, so the first must hold enough blows to prove something.
    expect(first.length).toBeGreaterThan(60);
    expect(first.join()).not.toMatch(/NaN|Infinity/);
    // Another seed comes between the two equal ones. It shows that the seed matters, and anything
    // that its battle left behind would spoil the last comparison.
    expect(await blows(6)).not.toEqual(first);
    expect(await blows(5)).toEqual(first);
  },
);

test('unknown statuses and skills of a set-up are left out', async () => {
  const { combat } = fight(
    {},
    { constraint: { pcBuffIds: ['', 'none', 'tough'], mrBuffIds: ['none'], pcSkillIds: [7] } },
  );
  await pass(1);

  // 100,079 is the 99,999 of `tough` and 80 besides, so the known status took effect although
  // unknown ones stood around it.
  expect([hero().hp, combat.oside.monsters.size]).toEqual([100_079, 1]);
});

test('no cooldown reaches into the next battle: neither of a status, nor of a skill that has left the bar', () => {
  const [skId = 0] = career2Skills.getValue(Career.HUNTER) ?? [];
  newHero({ skills: [skId] });
  // `seldom` has a cooldown of 60, and no time passes between the two battles: the hero can have
  // it again only if the cooldown was cleared.
  const constraint = { noFinishCheck: true, pcBuffIds: ['seldom'] };
  beginLocalCombat({ constraint });
  hero().entity?.getComData(SkillComponent)?.enterCd(skId);
  expect(hero().skId2Sk.get(skId)?.cd).toBeGreaterThan(0);
  // With the bar empty, a reset that went through the bar alone would miss this skill.
  Leader.inst.skillBar.slots = new Map();
  CombatFlow.inst.destroyCombat();

  beginLocalCombat({ constraint });

  expect([hero().getStatus('seldom')?.id, hero().skId2Sk.get(skId)?.cd]).toEqual(['seldom', 0]);
});

test('a battle that fails while it is built is dropped, and the next one begins', () => {
  // `JSON.parse('')` throws, and only on the first call, so the second battle can start.
  setOutside({ ...unwatched, combatStarted: vi.fn().mockImplementationOnce(() => JSON.parse('')) });

  // The message means "wrong battle type". The error that stopped the start is not thrown here but
  // collected, and `takeErrors` finds it.
  expect(() => beginLocalCombat()).toThrow('错误的战斗类型');
  expect([hero().entity, takeErrors().length]).toEqual([null, 1]);
  expect(beginLocalCombat()).toBe(CombatFlow.inst.combat);
});

test('so is one that fails when its pictures have come, and its mode shows its own screen again', async () => {
  const combatStarted = vi.fn().mockImplementationOnce(() => JSON.parse(''));
  // A `prepare` that returns a promise puts the start off, so the failure comes after
  // `beginLocalCombat` has returned; hence the frame that is passed below.
  setOutside({ ...unwatched, prepare: async () => {}, combatStarted });
  const afterCombat = vi.fn();
  beginLocalCombat({ op: { notifyResult: async () => null, afterCombat } });

  await pass(1 / 60);

  expect([CombatFlow.inst.combat, takeErrors().length, afterCombat.mock.calls.length]).toEqual([null, 1, 1]);
});

test('a paused battle counts no time; a combo lasts while kills follow within five seconds', async () => {
  const combat = beginLocalCombat({ constraint: { noFinishCheck: true, time: 30 } });
  const { mside } = combat;
  // The kills fall at 0, 4, 8 and 13.1 seconds. The first three make a combo of 3; the gap of 5.1
  // is too long, so the last begins again at 1.
  for (const seconds of [4, 4, 5.1, 1]) {
    mside.onKillUnit();
    await pass(seconds);
  }
  combat.pause = true;
  await pass(9);

  expect([mside.comboKillCnt, mside.maxComboKillCnt]).toEqual([1, 3]);
  // The clock began at 30 and 4 + 4 + 5.1 + 1 = 14.1 seconds were played; the 9 paused ones count
  // neither here nor in the statistics.
  expect(mside.time).toBeCloseTo(44.1);
  expect(StatisticCollect.inst.dpsStat.elapseMs).toBeCloseTo(14_100);
});

describe('a won range', () => {
  test('drops what can be seen, which flies to the hero; the next wave comes after the rest', async () => {
    const { combat, notifyResult } = fight({ rewards: loot });
    const { dropMgr } = combat.world;
    MapMgr.inst.curIdx = 2;
    await killAll(combat);
    expect(notifyResult.mock.calls).toEqual([[true]]);
    // The buff of `loot` is missing: it has nothing to show on the ground.
    expect([...dropMgr.units.values()].map(({ rwdItem }) => rwdItem?.Id)).toEqual(['1', '7']);

    // Nobody is there after 1.25 seconds and one monster after 1.35, which pins the rest between
    // the waves.
    await pass(1.25);
    expect(combat.oside.monsters.size).toBe(0);
    await pass(0.1);
    expect(combat.oside.monsters.size).toBe(1);
    for (const { entity } of dropMgr.units.values())
      expect(entity.distance({ x: 1800, y: MIDDLE })).toBeLessThan(90);

    await pass(4);
    expect([dropMgr.units.size, combat.world.availableCnt]).toEqual([0, 2]);
  });

  test('at the end of the run waits for the drops, and ten seconds at most for the result screen', async () => {
    // This promise never settles, so only the time limit can end the battle.
    const showResult = vi.fn(() => new Promise<void>(() => {}));
    setOutside({ ...unwatched, showResult });
    const { combat } = fight({ rewards: loot, shouldQuit: true });
    await killAll(combat);
    const { time } = combat.mside;

    // The screen is not yet called at 2.9 seconds. The battle still stands at 12.9 and is gone at
    // 13.1, which is ten seconds after a call at about 3. Meanwhile the hero's clock keeps the
    // time of the win.
    await pass(2.9);
    expect(showResult).not.toHaveBeenCalled();
    await pass(10);
    expect([showResult.mock.calls.length, CombatFlow.inst.combat, combat.mside.time]).toEqual([
      1,
      combat,
      time,
    ]);
    await pass(0.2);
    expect(CombatFlow.inst.combat).toBeNull();
  });

  test('in a dungeon carries the hero and his summons back, also when the portal cannot be shown', async () => {
    setOutside({ ...unwatched, waveChange: () => Promise.reject(new Error('no portal')) });
    const { combat } = fight({}, { constraint: { useWaveTeleportTransition: true } });
    // Far from the place where the next wave starts, so that being carried back can be told from
    // staying.
    hero().entity?.moveTo(1700, 300);
    const hawk = combat.world.summonMgr.genSummon({ npcId: HAWK, owner: hero() });
    await killAll(combat);
    await pass(0.6);
    expect(hero().teleportLock).toBe(true);

    await pass(0.35);
    expect([hero().entity?.pos, hero().teleportLock]).toEqual([{ x: 600, y: MIDDLE }, false]);
    expect(hawk?.entity?.distance({ x: 600, y: MIDDLE })).toBeLessThanOrEqual(80);
    expect(combat.oside.monsters.size).toBe(1);
  });
});

test.each([
  [CombatType.STAGE, {}, 0],
  [CombatType.RIFT, {}, 0],
  [CombatType.STAGE, new Error('no answer'), 1],
])(
  'a loss without revival or end, or a failed report, ends the battle (%d, %s)',
  async (type, answer, errors) => {
    const { notifyResult } = fight(answer, { type, constraint: { genStrategyParam: 9 } });
    // Any id but 0 would do: the end of the battle must set it back to 0.
    Leader.inst.combatId = 4;
    hero().doLose(hero().hp);
    await pass(1);

    expect(notifyResult.mock.calls).toEqual([[false]]);
    expect([CombatFlow.inst.combat, Leader.inst.combatId, takeErrors().length]).toEqual([null, 0, errors]);
  },
);

describe('a rift', () => {
  function rift(genStrategyParam: number): Combat {
    const map = {
      id: 1,
      segVec: [1, 4] as const,
      ranges: [1, 2, 3, 4],
      events: [LONE, PAIR, 8],
      ridx: 1,
      eidx: 1,
    };
    // With this strategy the monsters of all events but the last come at once, three here, and the
    // last event is kept for the boss. `genStrategyParam` is the progress that calls him.
    const constraint = { genStrategyParam, genMonsterStrategy: GenMonsterStrategy.MONSTER_AND_BOSS };
    return fight({}, { type: CombatType.RIFT, map, constraint }).combat;
  }
  const ranksOf = ({ oside }: Combat) => [...oside.monsters.values()].map(({ rare }) => rare);

  test('counts 1 for a common monster and 45 for an elite, which leaves an orb; then the boss replaces the rest', async () => {
    const combat = rift(46);
    // Monsters are listed in the order of their events: that of `LONE`, then the common one and
    // the elite of `PAIR`.
    const [common, , elite] = combat.oside.monsters.values();
    common.doLose(common.hp);
    await pass(0.4);
    expect([Leader.inst.rift.phaseOneCur, ranksOf(combat)]).toEqual([1, [1, 3]]);

    elite.doLose(elite.hp);
    await pass(0.4);
    // 1 + 45 fills the 46, and the common monster that was still alive gives way to the boss, of
    // rank 5.
    expect([Leader.inst.rift.phaseOneCur, ranksOf(combat)]).toEqual([46, [5]]);
    // The orb is a drop without a reward item.
    expect([...combat.world.dropMgr.units.values()].map(({ rwdItem }) => rwdItem)).toEqual([null]);
  });

  test('calls the boss when no monster is left to fill the progress', async () => {
    // Out of reach: two common monsters and an elite give 1 + 1 + 45 = 47.
    const combat = rift(999);
    await killAll(combat);
    await pass(0.1);

    expect(ranksOf(combat)).toEqual([5]);
  });

  test('starts a monster when it is first seen', async () => {
    const [near, far] = rift(999).oside.monsters.values();
    const start = vi.spyOn(near, 'startCombat');
    // Brings the first monster into view but not the second; the wait gives the check of the view
    // time to run, and it must not start the same monster twice.
    hero().entity?.moveTo(700, MIDDLE);
    await pass(0.4);

    expect([near.entInView, far.entInView, start.mock.calls.length]).toEqual([true, false, 1]);
  });
});
