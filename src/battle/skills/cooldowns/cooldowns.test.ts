/*
 * Checks how starting one skill's cooldown holds back its group, how running cooldowns are
 * shortened, and when they stand still. The cases start cooldowns by hand through the skill set,
 * let battle time pass and read the result off the skill objects.
 */
import { describe, expect, it } from 'vitest';
import type { SkillRow } from '../../../core/config/rows';
import { GCDComponent, SkillComponent } from '../../world/stores';
import { arena, friend, pass, useArena } from '../testing';
import { GcdCollect } from './gcd_collect';
import { SkillCd } from './skill_cd';
import { EVERY_SKILL } from './skill_set';

useArena();

/** Without an enemy he casts nothing by himself. */
function barOf(rows: Partial<SkillRow>[], hasGroups = true) {
  const caster = friend();
  // Without this component the set finds no group cooldown to start, so a cast holds nobody back.
  if (hasGroups) caster.entity?.addComponent(GCDComponent, new GcdCollect());
  const set = caster.entity?.getComData(SkillComponent);
  if (!set) throw new Error('No skill set');
  return { set, skills: rows.map(row => caster.learns(row)) };
}

describe('cooldowns', () => {
  it.each([
    ['group 2 for its second', { gcd: 2, cd: 3 }, true, 1],
    ['group 1 for the whole cooldown', { gcd: 1, cd: 3 }, true, 3],
    ['a group for a moment after an attack', { gcd: 2, apscd: 1 }, true, 0.1],
    ['nothing without a group', { gcd: 0, cd: 3 }, true, 0],
    ["nothing of a monster's", { gcd: 2, cd: 3 }, false, 0],
  ])('hold back %s', (_, row, hasGroups, held) => {
    const { set, skills } = barOf([row, { gcd: row.gcd }, { gcd: 3 }], hasGroups);
    const [cast, mate, stranger] = skills;

    set.enterCd(cast.skId);

    expect([mate.cd, mate.isInCd(), stranger.isInCd()]).toEqual([held, held > 0, false]);
    pass(held);
    expect(mate.isInCd()).toBe(false);
  });

  it('show the length of the group while that holds a skill back, and then its own again', () => {
    const { set, skills } = barOf([
      { gcd: 1, cd: 5 },
      { gcd: 1, cd: 2 },
    ]);
    const [long, short] = skills;
    set.enterCd(short.skId);
    pass(2);

    // Group 1 spreads the whole 5 seconds, which lifts the short skill's maxCd from 2 to 5;
    // originalMaxCd keeps the 2 until the release puts it back.
    set.enterCd(long.skId);
    expect(short.maxCd).toBe(5);
    pass(5);
    expect([short.cd, short.maxCd]).toEqual([0, 2]);
  });

  it.each([
    ['one skill down to its group', { gcd: 2, cd: 3 }, 0, false, 1],
    ['one skill below its group to nothing', { gcd: 2, cd: 3 }, 2.5, false, 0],
    ['one skill without a group to a moment', { cd: 3 }, 0, false, 0.1],
    ['all skills to nothing', { gcd: 2, cd: 3 }, 0, true, 0],
    ['no attack', { apscd: 1 }, 0, true, 1],
  ])('are shortened for %s', (_, row, waited, all, left) => {
    const { set, skills } = barOf([row]);
    set.enterCd(skills[0].skId);
    pass(waited);

    // Taking off 5 exceeds every cooldown here, so the floor decides: with 3 left it is the
    // group's 1 second, but with 0.5 left, already below that, it is 0.
    set.modifyCd(all ? EVERY_SKILL : skills[0].skId, 5);

    expect(skills[0].cd).toBe(left);
  });

  it('run on for a skill that is off the bar, and stand still during a pause', () => {
    const { set, skills } = barOf([{ cd: 3 }]);
    set.enterCd(skills[0].skId);
    set.setSk(3, null);
    pass(1);
    // Paused, the system returns before it steps any set, so only the first second counts.
    Object.assign(arena.world.getSystem(SkillCd) ?? {}, { pause: true });
    pass(1);

    expect(skills[0].cd).toBeCloseTo(2);
  });
});
