/*
 * Checks where monsters and summons get their numbers and skills, and what makes them appear,
 * follow their owner and leave. The table rows are laid down once for all tests, so the expected
 * numbers hang on them and change with them. The first two tests build a monster without a battle;
 * the others start a local one, act on its fighters and let time run with `pass` where an effect
 * needs it.
 */
import { describe, expect, test, vi } from 'vitest';
import { Leader } from '../../hero/role/leader';
import { EnhanceArg } from '../combat_arg';
import { StatisticCollect } from '../skills/statistics/statistic_collect';
import { carry, newHero, pass, setProps, setUpBattleTests, takeErrors } from '../test_setup';
import { beginLocalCombat, spawn } from '../testing';
import type { CombatUnit } from './combat_unit';
import { Monster } from './monster';
import type { Summoning } from './summon_mgr';

const [WOLF, WITCH, HAWK] = [3000, 3001, 3002];
const [CALL, PASSIVE, BOUND] = [90000, 90010, 90011];
const SPELLS = [90001, 90002, 90003, 90004, 90005, 90006];
const changes = (key: string, subKey: string, amount: number) => ({
  trigger_timing: 101,
  trigger_modify: [[key, subKey, '0', '', '', String(amount), '0']],
});

setUpBattleTests({
  npc_level: { 1: { mhp: 101, dmg: 50, amr: 10, edr: 20 } },
  summon_level: { 10: { dmg: 2 } },
  npc_config: {
    [WOLF]: { mhp: 1.5, dmg: 1.1, amr: 1, edr: 1, akr: 45, atkFrame: 4, scale: 1.5 },
    [WITCH]: { mhp: 1, origin_skill: [7, PASSIVE, ...SPELLS] },
    [HAWK]: { dmg: 10, mov: 150 },
  },
  skill: {
    [CALL]: { name: '唤鹰' },
    [PASSIVE]: { type: 2, bind: [BOUND] },
    [BOUND]: { type: 2 },
    ...Object.fromEntries(SPELLS.map(id => [id, {}])),
  },
  status: {
    warded: changes('EDR', '0', 400),
    frozen: changes('ASI', '0', -1),
    sturdy: changes('MHP', '0', 80),
  },
});

const numbersOf = (unit: CombatUnit, ...keys: string[]) => keys.map(key => unit.getPropVal(key));

describe('a monster', () => {
  // Life is 101 * 1.5, counted as 152, times the 2 set on `enhance`, times the full strength: 304,
  // 912 and 30.4. Damage starts from 50 * 1.1 = 55 and takes the strength clamped to 0.2 to 1.2,
  // so 3 gives 66 and 0.1 gives 11.
  test.each([
    [1, [304, 55, 10, 10, 67]],
    [3, [912, 66, 12, 12, 67]],
    [0.1, [30.4, 11, 2, 2, 67]],
  ])('of strength %d takes all of that on life, and less on damage and armour', (strength, numbers) => {
    const wolf = new Monster();
    wolf.enhance.mhp = 2;
    wolf.initWithConfId(WOLF, 1, strength);

    expect(numbersOf(wolf, 'THP', 'BDM', 'AMR', 'EDR', 'AKR')).toEqual(numbers);
    expect(wolf.hp).toBe(numbers[0]);
  });

  test('fills five slots, and leaves out a skill that is unknown', () => {
    const witch = new Monster();
    witch.initWithConfId(WITCH);

    // Skill 7 has no row and is dropped. The main attack has a position of its own, so five of the
    // six spells find a slot and the last one is left out.
    expect([...witch.pos2Sk.values()].map(({ skId }) => skId)).toEqual([10010, ...SPELLS.slice(0, 5)]);
    expect([...witch.passiveSkills.keys()]).toEqual([PASSIVE, BOUND]);
  });

  test('takes in a burst of changes with one calculation, which heals neither it nor its corpse', async () => {
    const combat = beginLocalCombat();
    const [hurt, dying] = [400, -400].map(x => spawn(combat, { x, y: 0 }, WOLF));
    // The spy is set after the spawn, so that the calculations made on entering do not count.
    const calculate = vi.spyOn(hurt, 'calculate');
    hurt.doLose(52);
    dying.doLose(152);
    for (const wolf of [hurt, dying]) carry(wolf, 'warded', 'frozen');
    await pass(0.2);

    expect(calculate).toHaveBeenCalledOnce();
    expect([hurt.hp, dying.hp, hurt.getPropVal('EDR'), hurt.getAps()]).toEqual([100, 0, 410, 0]);
    expect(hurt.atkDelay).toBeCloseTo(2);
  });

  // The hero's level is held between the two numbers. In the last row they are reversed, and the
  // first one wins: 50 is cut to 40 and then raised to 45.
  test.each([
    [[30, 40], 25, 30],
    [[30, 40], 35, 35],
    [[30, 40], 50, 40],
    [[45, 40], 50, 45],
  ] as const)('in a battle of levels %j meets a hero of %d at %d', (levels, level, expected) => {
    newHero({ level });
    const combat = beginLocalCombat({ npc: { mpool: [], bpool: [], levels, enhance: new EnhanceArg() } });

    expect(spawn(combat, { x: 0, y: 0 }, WOLF).level).toBe(expected);
  });

  test('of a high rank is stronger and draws different affixes', () => {
    const boss = spawn(beginLocalCombat(), { x: 0, y: 0 }, WOLF, 4);

    expect([boss.hp, new Set(boss.affixsName.split('/')).size]).toEqual([4 * 152, 2]);
    expect(boss.passiveSkills.size).toBeGreaterThanOrEqual(2);
  });

  test.each([
    ['monster', 7, 1, 1],
    ['rank', WOLF, 9, 1],
    ['level', WOLF, 1, 9999],
  ])('is not made of an unknown %s', (_, id, rare, level) => {
    // Both ends are the same, so the hero's own level has no say in which level is asked for.
    const npc = { mpool: [], bpool: [], levels: [level, level] as const, enhance: new EnhanceArg() };
    const { oside, world } = beginLocalCombat({ npc });

    expect([oside.genMonster(id, { x: 0, y: 0 }, rare), world.availableCnt, takeErrors().length]).toEqual([
      null,
      1,
      1,
    ]);
  });
});

describe('a summon', () => {
  function falconer() {
    const combat = beginLocalCombat();
    const { summonMgr } = combat.world;
    const hero = Leader.inst.playerChar;
    const call = (more: Partial<Summoning> = {}) => {
      const hawk = summonMgr.genSummon({ npcId: HAWK, owner: hero, skillId: CALL, ...more });
      if (!hawk) throw new Error('No summon');
      return hawk;
    };
    return { combat, hero, summonMgr, call };
  }

  test("has three quarters of its owner's numbers, and no armour", () => {
    const { hero, call } = falconer();
    setProps(hero, { THP: 1000, BDM: 80, CHC: 0.5 });

    // Three quarters of 80 is 60; the other 20 of `BDM` comes from the hawk's own rows. `MOV` is
    // the 150 of its row and owes nothing to the owner.
    expect(numbersOf(call(), 'THP', 'BDM', 'CHC', 'AMR', 'EDR', 'MOV', 'AKR')).toEqual([
      750, 80, 0.375, 0, 0, 150, 150,
    ]);
  });

  test('keeps its share of life when its owner grows', async () => {
    const { hero, call } = falconer();
    const hawk = call();
    hawk.doLose(36);
    carry(hero, 'sturdy');
    await pass(0.2);

    // The hawk had 24 of 60 left, a share of 0.4. Its owner's growth takes its maximum to 120, and
    // 0.4 of that is 48.
    expect([hawk.hp, hawk.getPropVal('THP')]).toEqual([48, 120]);
  });

  test('counts for the skill that called it', () => {
    const { combat, call } = falconer();
    spawn(combat, { x: 400, y: 0 }, WOLF).doDmg(5, { source: call() });

    expect(StatisticCollect.inst.dpsStat.getNames()).toEqual(['唤鹰']);
  });

  test('makes the oldest give way, also when the cap has dropped', () => {
    const { summonMgr, call } = falconer();
    // The first hawk belongs to skill 0 and is counted apart from the others. The last call allows
    // only two for its skill, itself included, so two of the three before it have to go.
    const hawks = [
      call({ skillId: 0 }),
      call({ cap: 3 }),
      call({ cap: 3 }),
      call({ cap: 3 }),
      call({ cap: 2 }),
    ];

    expect([...summonMgr.summons.values()]).toEqual([hawks[0], hawks[3], hawks[4]]);
  });

  test('goes with its time, its status, its skill or its owner', async () => {
    const { hero, summonMgr, call } = falconer();
    // The high cap keeps the hawks from pushing each other out. Each has one reason to go before
    // the others: its 500 milliseconds, status 9, the skill `CALL`, and for the last, with neither
    // skill nor time limit, only the owner's death.
    const hawks = [{ remainTime: 500 }, { statusUuid: 9 }, {}, { skillId: 0, remainTime: 0 }].map(more =>
      call({ ...more, cap: 9 }),
    );
    const standing = () => hawks.filter(hawk => hawk.liveEntity).length;

    await pass(0.45);
    expect(standing()).toBe(4);
    await pass(0.05);
    expect(standing()).toBe(3);
    summonMgr.onStatusRemoved(9);
    expect(standing()).toBe(2);
    summonMgr.onOwnerSkillRemoved(hero, CALL);
    expect(standing()).toBe(1);
    hero.doLose(hero.hp);
    await pass(0.35);
    expect(standing()).toBe(0);
  });

  // The hawk is put at a set distance and must end within the two bounds. A gap of 1200 closed in
  // 0.05 seconds tells the jump from a walk.
  test.each([
    ['stays where it is', 70, 0.5, 70, 70],
    ['walks up to him', 200, 1, 70, 80],
    ['jumps to him', 1200, 0.05, 30, 70],
  ])('%s', async (_, distance, seconds, nearest, farthest) => {
    const { hero, call } = falconer();
    const { entity } = call();
    entity?.moveTo(450 + distance, 450);
    await pass(seconds);

    const gap = entity && hero.entity?.distance(entity);
    expect(gap).toBeGreaterThanOrEqual(nearest);
    expect(gap).toBeLessThanOrEqual(farthest);
  });

  test('is not made of an unknown row, and costs no other its place', () => {
    const { hero, summonMgr, call } = falconer();
    call();

    // The unknown row has to be turned down before any place is freed, or the hawk that already
    // stands would be lost for nothing.
    expect(summonMgr.genSummon({ npcId: 7, owner: hero, skillId: CALL })).toBeNull();
    expect([summonMgr.summons.size, takeErrors().length]).toEqual([1, 1]);
  });
});
