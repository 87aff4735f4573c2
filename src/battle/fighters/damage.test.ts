/*
 * Pins down how a shot's damage is worked out and what a blow, a loss or a heal does to the life
 * of those involved. A table of fighter and status definitions is registered first, and `duel`
 * then stages a new fight for each case. From there the cases take two paths: `fireShot` rolls the
 * numbers through `calcDmg` and takes no life, while `hit` hands a ready amount to `doDmg`, so
 * properties of defence play no part in it. Chance is pinned through `setRandom` wherever a roll
 * decides the result.
 */
import { describe, expect, test } from 'vitest';
import { setRandom } from '../../framework/random';
import { Leader } from '../../hero/role/leader';
import { TriggerTiming } from '../../hero/skill/consts';
import { DamageType, DeathState } from '../consts';
import { Skill } from '../skills/skill';
import { StatisticCollect } from '../skills/statistics/statistic_collect';
import { carry, pass, setProps, setUpBattleTests } from '../test_setup';
import { beginLocalCombat, spawn } from '../testing';
import { TargetComponent } from '../world/stores';

const [DUMMY, SHOT] = [3000, 90000];
const FIRE = 3;
const constant = (amount: number) => [['0', '0', '', '', String(amount)]];
/**
 * What a status answers is added to the value, or, with `multiple`, raises it by that share: 0.5
 * makes it one and a half times as large.
 */
const answers = (value: number) => [['VAL', '', '0', '', '', String(value), '0']];

setUpBattleTests({
  npc_config: { [DUMMY]: { name: '木桩', mhp: 1, dmg: 1, aggroRange: 100 } },
  skill: { [SHOT]: { name: '射击', ranged: 2 } },
  status: {
    1: { shield_value: constant(30), repeat_type: 1 },
    2: { shield_value: constant(50) },
    undying: { trigger_timing: TriggerTiming.PreDie, trigger_modify: answers(1) },
    half: { trigger_timing: TriggerTiming.PreDmg, multiple: 1, trigger_modify: answers(0.5) },
    nothing: { trigger_timing: TriggerTiming.PreDmg, multiple: 1, trigger_modify: answers(-1) },
    ten: { trigger_timing: TriggerTiming.PreDmg, trigger_modify: answers(10) },
    bleeds: {
      trigger_timing: TriggerTiming.AftHurt,
      trigger_action: 9,
      trigger_fixed_value: [['1', 'THP', '0', '1']],
    },
  },
});

/** The hero of level 10 and a monster with 1000 life, far apart; neither has any luck or defence. */
function duel() {
  const combat = beginLocalCombat();
  const hero = Leader.inst.playerChar;
  const monster = spawn(combat, { x: 400, y: 0 }, DUMMY);
  // With these chances at 0, a roll can succeed only where a case raises them itself.
  setProps(hero, { CHC: 0, AOC: 0, THP: 1000 });
  setProps(monster, { DGC: 0, THP: 1000 });
  // Comes after `THP` is set, because `setHp` derives the lost life from it. At half life the hero
  // has room for the healing that some cases expect.
  hero.setHp(500);
  monster.setHp(1000);
  const skill = new Skill(SHOT, hero);
  const hit = (amount: number) => monster.doDmg(amount, { source: hero, skill, isHit: true });
  const fireShot = () => hero.calcDmg(monster, { dmg: 100, skill, element: FIRE });
  const texts = () => monster.popupMgr.drain().map(({ text }) => text);
  return { combat, hero, monster, fireShot, hit, texts };
}

describe("the hero's fire shot of 100", () => {
  // Rows give the hero's properties, the monster's, and the part of the result that matters.
  // Breaking armour lowers the reduction, not the armour: 0.5 - 0.2 leaves 0.3, hence 70.
  // Resistance adds 300 for fire to 200 for all, and the 900 under another element stays out. The
  // increases give (100 + 10 + 10) × 1.5 × 2 × 2 = 720, to which `ARI` adds nothing.
  test.each([
    ['meets nothing', {}, {}, { dmg: 100 }],
    ['is halved by 50 armour a level', {}, { AMR: 500 }, { dmg: 50 }],
    ['gains from negative armour', {}, { AMR: -100 }, { dmg: 117 }],
    ['breaks armour', { BKA: 0.2 }, { AMR: 500 }, { dmg: 70 }],
    [
      'meets the resistance against fire and against all',
      {},
      { 'EDR.3': 300, EDR: 200, 'EDR.2': 900 },
      { dmg: 50 },
    ],
    [
      'breaks resistance by element and by skill',
      { 'BKE.3': 0.1, [`SKE.${SHOT}`]: 0.2 },
      { EDR: 500 },
      { dmg: 80 },
    ],
    [
      'loses a half at most to each reduction, then the flat one',
      {},
      { DMR: 0.9, RMR: 0.9, CSR: 0.5, DDM: 5 },
      { dmg: 20 },
    ],
    ['does 1 at least', {}, { DDM: 99.9 }, { dmg: 1 }],
    ['is dodged', {}, { DGC: 0.3, TRS: 30 }, { dmg: 0, dodged: true, thorns: 0 }],
    ['hits with enough skill', { HTC: 0.2 }, { DGC: 0.3, BLC: 0.3 }, { dodged: false, blocked: false }],
    ['loses three quarters at most to a block', {}, { BLC: 3, BLK: 0.9 }, { dmg: 25, blocked: true }],
    ['meets thorns', {}, { TRS: 30 }, { dmg: 100, thorns: 30 }],
    [
      'grows with each kind of increase',
      { EDM: 10, [`EDM.${SHOT}`]: 10, DMI: 0.5, SDI: 1, 'EDI.3': 1, ARI: 9 },
      {},
      { dmg: 720 },
    ],
    ['is critical', { CHC: 0.2, SK_CHC: 0.2, [`SK_CHD.${SHOT}`]: 0.5 }, {}, { dmg: 200, critical: true }],
    ['splashes with all of it at most', { AOC: 0.9, AOE: 1.4 }, {}, { splash: 100 }],
  ])('%s', (_, own, theirs, result) => {
    const { hero, monster, fireShot } = duel();
    setProps(hero, own);
    setProps(monster, theirs);
    // This roll lies between the chances in the table: it succeeds against 0.3, but fails once
    // `HTC` has taken 0.2 off. For the critical hit, neither 0.2 would do alone, but their sum of
    // 0.4 does.
    setRandom(() => 0.25);

    expect(fireShot()).toMatchObject(result);
  });

  test('is neither dodged nor splashes beyond their limits', () => {
    const { hero, monster, fireShot } = duel();
    setProps(hero, { AOC: 2 });
    setProps(monster, { DGC: 2 });
    // Both chances stand at 2, so a roll of 0.75 can fail only because each is capped.
    setRandom(() => 0.75);

    expect(fireShot()).toMatchObject({ dodged: false, splash: 0 });
  });

  test('gains what statuses add before what they multiply; a factor of 0 changes nothing', () => {
    const { hero, fireShot } = duel();
    carry(hero, 'half', 'nothing', 'ten');

    // The addition comes first, whatever the order of gaining: 100 + 10 = 110, then × 1.5 = 165.
    // The answer of -1 makes a factor of 0, which `trigger` skips instead of wiping out the
    // damage.
    expect(fireShot().dmg).toBe(165);
  });
});

describe('a blow', () => {
  test.each([
    [['2', '1'], { 2: 20 }],
    [['2', '1', '1'], { 1: 20 }],
  ])('is absorbed before life, by renewed shields last: %j', (gained, left) => {
    const { monster, hit, texts } = duel();
    carry(monster, ...gained);

    expect([hit(60), monster.hp, texts()]).toEqual([0, 1000, ['吸收']]);
    // The shields hold 30 + 50, so 20 remain after 60. Gained once, status 1 is used up first;
    // renewed, it waits until the 50 of status 2 are gone and gives just 10.
    expect(Object.fromEntries(monster.sts.map(status => [status.id, status.shieldRemaining]))).toEqual(left);
    expect([hit(60), monster.hp]).toEqual([40, 960]);
  });

  test('that would kill is shown, but takes nothing from whom a status saves', () => {
    const { monster, hit, texts } = duel();
    carry(monster, 'undying', '1');

    // A saved victim skips the shields and loses 0, yet the full amount is still shown and
    // returned.
    expect([hit(1000), monster.hp, texts()]).toEqual([1000, 1000, ['1000']]);
    expect(monster.getStatus('1')?.shieldRemaining).toBe(30);
  });

  test('kills once, however many follow, and the monster leaves 300 ms later', async () => {
    const { combat, hero, monster, hit } = duel();
    setProps(hero, { RPK: 900 });

    // The return value is not cut to the life that was left. The second blow gives 0 because the
    // victim is no longer `ALIVE`.
    expect([hit(1500), hit(1500)]).toEqual([1500, 0]);
    // Life on kill is capped at a fifth of `THP`: 200 of the 900, which lifts the hero from 500 to
    // 700.
    expect([combat.mside.comboKillCnt, hero.hp]).toEqual([1, 700]);
    await pass(0.28);
    expect([monster.deathState, combat.oside.monsters.size]).toEqual([DeathState.DEATH_EFFECT, 1]);
    await pass(0.05);
    expect([monster.deathState, monster.liveEntity, combat.oside.monsters.size]).toEqual([
      DeathState.DEAD,
      null,
      0,
    ]);
  });

  test('gets the kill when a status answers it with a loss of life', () => {
    const { combat, monster, hit } = duel();
    carry(monster, 'bleeds');
    // The status takes the remaining life while `blowsUnderWay` is above 0, so the death is left
    // to `doDmg`, which credits the hero as it finishes.
    hit(1);

    expect([monster.deathState, combat.mside.comboKillCnt]).toEqual([DeathState.DEATH_EFFECT, 1]);
  });

  test('gives life on hit, a hundredth of all at most', () => {
    const { hero, hit } = duel();
    setProps(hero, { RPH: 100, APS: 2 });
    hit(1);

    // 100 / 2 gives 50 before the skill's own factor, and the cap of 0.01 × 1000 lets 10 through.
    expect(hero.hp).toBe(510);
  });

  test('does not land while the hero is down', () => {
    const { hero, hit } = duel();
    hero.doLose(500);

    expect([hero.deathState, hit(10)]).toEqual([DeathState.DEATH_EFFECT, 0]);
  });

  test('turns its victim and the pack around it on the attacker', () => {
    const { combat, hero, monster, hit } = duel();
    // One stands inside the `aggroRange` of 100 around the victim, the other just outside.
    const others = [90, 110].map(y => spawn(combat, { x: 400, y }, DUMMY));
    hit(1);

    const chases = [monster, ...others].map(
      ({ entity }) => entity?.getComData(TargetComponent) === hero.entity,
    );
    expect(chases).toEqual([true, true, false]);
  });

  test('counts in the statistics: what the hero deals in full, what he takes as far as he had life', () => {
    const { hero, monster } = duel();
    const label = { name: '灼烧', icon: '', detail: '火' };
    monster.doDmg(40, { source: hero, label, type: DamageType.Status });
    hero.doDmg(900, { source: monster, label, type: DamageType.Status });

    const { dpsStat, htsStat } = StatisticCollect.inst;
    expect(dpsStat.getItem('灼烧（间接）')?.dmg).toBe(40);
    // The hero had 500 life, so 500 of the 900 count. The attacker's name goes before the label's,
    // and without a skill the icon ends in the attacker's element.
    expect(htsStat.getItem('木桩（间接）')).toMatchObject({
      dmg: 500,
      icon: 'skill/10',
      detail: '[间接伤害] 木桩\n火',
    });
  });
});

test('healing shows its whole amount, and brings back nobody who has fallen', () => {
  const { monster, hit, texts } = duel();
  setProps(monster, { HLI: 0.5 });
  monster.doLose(100);
  monster.doHeal(200, null, true);
  // 200 × 1.5 = 300 is shown, though only 100 fitted below the maximum.
  expect([monster.hp, texts()]).toEqual([1000, ['+300']]);

  hit(1000);
  monster.doHeal(200);
  expect(monster.hp).toBe(0);
});
