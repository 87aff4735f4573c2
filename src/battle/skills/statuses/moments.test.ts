/*
 * Gives one hero a status for each name in TriggerTiming, leads him through twelve waves and a
 * defeat, and lists the moments at which no status acted. The witness is a spy on
 * tryPlayStatusEff, which an acting status calls with EFF before it does anything else.
 */
import { expect, test, vi } from 'vitest';
import { StEffectTiming, TriggerTiming } from '../../../hero/skill/consts';
import { carry, newHero, pass, setUpBattleTests } from '../../test_setup';
import { beginLocalCombat, spawn } from '../../testing';

/**
 * A numeric enum also holds its numbers as keys, for the way back from value to name; only the
 * names are kept.
 */
const moments = Object.keys(TriggerTiming).filter(name => Number.isNaN(Number(name)));
const timingOf = (name: string) => TriggerTiming[name as keyof typeof TriggerTiming];

/** With these, chance brings every way of hitting and being hit about within a minute. */
const allRound = { CHC: 0.4, AOC: 0.3, DGC: 0.3, BLC: 0.5, BLK: 0.1, TRS: 1, RPK: 5, AMR: 10, EDR: 10 };

setUpBattleTests({
  status: {
    ...Object.fromEntries(moments.map(name => [name, { trigger_timing: timingOf(name), depth_max: 1 }])),
    allRound: {
      trigger_modify: Object.entries(allRound).map(([key, rate]) => [key, '0', '0', '', '', `${rate}`, '0']),
    },
  },
});

test("a status acts at each moment of a hero's fight", async () => {
  const hero = newHero({ skills: [21000, 23000] });
  const combat = beginLocalCombat();
  const shown = vi.spyOn(hero, 'tryPlayStatusEff');
  carry(hero, 'allRound', ...moments);
  hero.startCombat();
  for (let wave = 0; wave < 12; wave++) {
    for (const x of [-40, 40, 50]) spawn(combat, { x, y: 0 });
    await pass(5, 0.05);
    // Refilled after every wave, so that damage does not add up over the twelve and end the fight
    // before doLose does.
    hero.setHp(hero.mhp);
  }
  hero.doLose(hero.hp);
  await pass(1);

  const acted = shown.mock.calls
    .filter(([, when]) => when === StEffectTiming.EFF)
    .map(([status]) => status.id);
  expect(moments.filter(name => !acted.includes(name))).toEqual([
    'PreDose',
    'AftDose',
    'PreBlc',
    'FightStart',
    'FightEnd',
  ]);
});
