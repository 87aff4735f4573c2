/*
 * Pins the hero's numbers for small, hand-checkable states. `numbersOf` fills a fresh `PropDict`
 * through `calcProps` and then `calcTransProps`, in that order because total life reads the
 * finished vitality.
 */
import { describe, expect, test } from 'vitest';
import { Career } from './career';
import { PropDict } from './prop_dict';
import { initFixProps } from './props';
import { calcProps, calcTransProps, type HeroState, type WornPiece } from './stats';

/**
 * The given state overrides the defaults: a hunter of level 10 and career level 3.
 */
function numbersOf(hero: Partial<HeroState>, ...keys: string[]): number[] {
  const props = new PropDict(initFixProps);
  calcProps(props, { level: 10, careerLevel: 3, career: Career.HUNTER, ...hero });
  calcTransProps(props);
  return keys.map(key => props.getNumber(key));
}

describe('the hero', () => {
  // Career level 3 gives 5 + 3 = 8 for both attributes. Base damage is half of that, 4, divided by
  // the starting attack speed of 0.5, so 8; times 0.5 it is 4 a second again.
  test('has these numbers at level 10, career level 3, with empty hands', () => {
    const keys = ['VIT', 'DEX', 'AKR', 'MOV', 'BDM', 'RPS', 'AMR', 'EDR', 'DPS', 'ODS', 'THP'];
    expect(numbersOf({}, ...keys)).toEqual([8, 8, 200, 100, 8, 5, 50, 50, 4, 0, 80]);
  });

  // 2.7 finds count as 2. Damage stays at 8 because `calcBase` sets it before it adds the bonus.
  test('gains attributes, but no damage, by whole finds of the collection', () => {
    expect(numbersOf({ collected: 2.7 }, 'DEX', 'VIT', 'BDM')).toEqual([10, 10, 8]);
  });

  // `INT` is filled as a fallback but does not count as a main attribute: it gives no damage, and
  // the echo of 5000 raises only vitality, from 8 to 12.
  test('of a career without rules has no main attribute', () => {
    expect(numbersOf({ career: Career.PALADIN, gemEcho: 5000 }, 'INT', 'VIT', 'BDM')).toEqual([8, 12, 0]);
  });

  // Fractions are rounded up: 10 * 1.015 = 10.15 becomes 11, while 203 and 109 come out whole and
  // must not gain one.
  test.each([
    [10, 150, 11],
    [200, 150, 203],
    [100, 900, 109],
  ])('with an attribute of %i and a gem echo of %i gets to %i', (value, gemEcho, raised) => {
    const talents = { calculate: (props: PropDict) => void props.setValue('DEX', null, value) };
    expect(numbersOf({ talents, gemEcho }, 'DEX')).toEqual([raised]);
  });

  test('strikes with the weapon in his hand, which counts what came before it', () => {
    const ring = {
      DMG: 0,
      APS: 0,
      getEqDps: () => 0,
      calculate: (props: PropDict) => void props.addValue('DEX', null, 12),
    };
    const bow: WornPiece = {
      DMG: 6,
      APS: 0.8,
      getEqDps: () => 7,
      // The ring comes first and lifts `DEX` to 20, so this gives 20 / 2 + 2 = 12. With the bow
      // first it would be 8 / 2 + 2 = 6.
      calculate: (props, career) => void props.setValue('BDM', null, props.getNumber('DEX') / 2 + career),
    };
    const armed = { pieces: [ring, bow], mainHand: bow, offHand: ring };
    expect(numbersOf(armed, 'BDM', 'DPS', 'ODS')).toEqual([12, 7, 0]);
    // With the ring in the main hand no weapon counts, and the bare formula applies: 12 * 0.5 = 6.
    expect(numbersOf({ ...armed, mainHand: ring }, 'DPS')).toEqual([6]);
  });

  // (10 * 8 + 20) * 1.5 = 150: the increase applies to the added life as well.
  test('lives longer with added life and its increase', () => {
    const props = new PropDict({ VIT: 8, MHP: 20, HPI: 0.5 });
    calcTransProps(props);
    expect(props.getNumber('THP')).toBe(150);
  });
});
