// The runs that a hero of every career must be able to play. A test file enters the game once, so each career has its
// own, which calls this.
import { beforeAll, expect, test } from 'vitest';
import { Leader } from '../../hero/role/leader';
import { AdventureType } from '../../messages/adventure_pb';
import { CombatType } from '../../messages/battle_pb';
import { CombatFlow } from '../combat_flow';
import { DeathState } from '../consts';
import { MapMgr } from '../map/map_mgr';
import { StatisticCollect } from '../skills/statistics/statistic_collect';
import { begin, enterAsVeteran, playToTheEnd, playUntil, shown } from './playing';

/**
 * Has to be called at the top level of a test file, since it registers a hook and four tests
 * there. The tests run in order on one player and build on each other: he enters with stage 40
 * passed, the first test wins stage 41, and the second begins stage 42.
 */
export function testWholeRuns(career: number, weapon: number): void {
  beforeAll(() => enterAsVeteran(career, weapon));

  test('wins a stage wave by wave, and the next one opens', async () => {
    const { stage } = Leader.inst;
    const { world } = await begin(stage.beginCombat(41));
    await playUntil(() => world.dropMgr.units.size > 0);
    expect(StatisticCollect.inst.dpsStat.getDps()).toBeGreaterThan(0);

    const end = await playToTheEnd();

    expect(end).toMatchObject({ type: CombatType.STAGE, won: true });
    expect(end?.result.curEvtIdx).toBe(MapMgr.inst.eventCnt);
    expect(stage.maxPassedStageId).toBe(41);
  });

  test('revives where he fell while he has lives, and then loses the run', async () => {
    const hero = Leader.inst.playerChar;
    const { mside } = await begin(Leader.inst.stage.beginCombat(42));
    // The first death leaves a loseCnt of 1 and the second a loseCnt of 0, and he rises after
    // both. The death after the loop finds no life left and loses the run.
    for (const livesLeft of [1, 0]) {
      await playUntil(() => hero.atkActSig > 0);
      hero.doLose(hero.hp);
      await playUntil(() => mside.reviveCd > 0);
      expect(mside.reviveCd, 'Seconds until he rises').toBeLessThanOrEqual(5);
      // Read while he lies dead, because the check after the revival compares it with the place
      // where he stands then.
      const fell = hero.entity?.pos;
      expect(CombatFlow.inst.curMapData?.loseCnt).toBe(livesLeft);

      await playUntil(() => hero.liveEntity);
      expect([hero.entity?.pos, hero.hp, hero.deathState]).toEqual([fell, hero.mhp, DeathState.ALIVE]);
    }
    hero.doLose(hero.hp);

    expect(await playToTheEnd()).toMatchObject({ won: false, result: { shouldQuit: true } });
    // The lost run takes his entity away but fills his life again.
    expect([hero.entity, hero.hp]).toEqual([null, hero.mhp]);
  });

  test('goes through the portal after each wave of a dungeon, and leaves its buffs there', async () => {
    const { adventure, playerChar: hero } = Leader.inst;
    // Taken before the battle begins, since its buffs add skills during the run and these must be
    // gone again at the end.
    const skillsBefore = [...hero.skills.keys()];
    await begin(adventure.beginCombat(AdventureType.Dungeon, 1));
    await playUntil(() => shown.waveChanges === 1);
    // The lock holds during the passage, so its release means that he has arrived in the next
    // range.
    await playUntil(() => !hero.teleportLock);
    expect(hero.entity?.distance(MapMgr.inst.getRange(1)?.centerPos ?? hero.entity)).toBeLessThan(1);
    expect(hero.skills.size).toBeGreaterThan(skillsBefore.length);

    const end = await playToTheEnd();

    expect(end).toMatchObject({ adventure: AdventureType.Dungeon, won: true });
    expect(end?.buffs).not.toEqual([]);
    // No portal follows the last wave: a dungeon of 5 events would change waves 4 times.
    expect(shown.waveChanges).toBe(MapMgr.inst.eventCnt - 1);
    expect([...hero.skills.keys()]).toEqual(skillsBefore);
  });

  test('fills the progress of a rift, and kills its boss', async () => {
    const { rift } = Leader.inst;
    const { oside } = await begin(rift.beginCombat(1));
    expect([...oside.monsters.values()].some(monster => monster.entInView)).toBe(false);

    await playUntil(() => rift.phaseOneCur >= rift.phaseOneMax);
    // Once the first phase is full, the field has to empty until one monster is left, which is the
    // boss.
    await playUntil(() => oside.monsters.size === 1);
    expect([...oside.monsters.values()].map(({ rare }) => rare)).toEqual([5]);

    expect(await playToTheEnd()).toMatchObject({ type: CombatType.RIFT, won: true });
    expect(rift.maxUnlockRiftId).toBe(2);
  });
}
