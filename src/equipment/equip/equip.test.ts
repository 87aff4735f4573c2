/*
 * Checks pieces, their comparison with what is worn, set bonuses and previews against the game
 * tables. The tables are loaded once with a few rows changed, and the leader is made a hunter;
 * both are shared by all tests, as pieces take their career from the leader. Most cases build
 * pieces from small records through the helpers of `testing`, and the comparison cases also fix
 * the scores. The last test sweeps whole tables for broken texts.
 */
import { beforeAll, describe, expect, test } from 'vitest';
import { Data } from '../../core/config/data';
import { Career } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import { PropDict } from '../../hero/role/prop_dict';
import { BagMgr } from '../bag/bag_mgr';
import { autoPosOf, compareEquipScore, compareWithWorn, EquipHint, leadAt } from './comparison';
import type { Equip } from './equip';
import { readAffixIds } from './equip_tables';
import { EquipWear } from './equip_wear';
import { EquipPos } from './positions';
import { PreviewAffix } from './preview_affix';
import { PreviewEquip } from './preview_equip';
import { loadTables, piece, rolled } from './testing';

const { MainHand, OffHand, Head, Chest, Feet, LeftRing, RightRing } = EquipPos;
const { Leading, Trailing, Deuce } = EquipHint;
const [KNIFE, LEGENDARY_KNIFE, BOW, STAFF, SHIELD, HELMET, RING, ANYBODYS_KNIFE] = [
  701, 705, 10701, 10401, 1201, 5101, 5901, 9001,
];

beforeAll(async () => {
  // The changed rows keep the expected numbers below in view: affix 1003 scores 100, and set 1 has
  // skill 71040 for three pieces and nothing for four.
  loadTables({
    equip_config: { [ANYBODYS_KNIFE]: { like: KNIFE, class: [Career.MAGE] } },
    equip_random_affix: { 1003: { like: 1003, score: 100 } },
    equip_set: { 1: { like: 1, set3: [71040], set4: [] } },
  });
  Leader.inst.career = Career.HUNTER;
});

describe('a piece', () => {
  const Affixs = [
    rolled(1008, 0, { Idx: 1, RefineCnt: 2 }),
    rolled(404, 0, { RefineCnt: 5 }),
    rolled(1007, 0.2, { RefineCnt: 1 }),
  ];

  // The suffix is `UpgradeCnt`, and a record without it gets none. At rarity 5 the same affixes no
  // longer enter the name.
  test.each([
    [{ Rare: 4, UpgradeCnt: 3, Affixs }, '锋芒之洞察的飞刀+3'],
    [{ Rare: 5, UpgradeCnt: 3, Affixs }, '飞刀+3'],
    [{ Affixs: [rolled(1003)] }, '巨熊的飞刀'],
  ])('is named after its first affixes: %#', (record, name) => {
    expect(piece(KNIFE, record).name).toBe(name);
  });

  test('leaves out an unknown affix, and shows what the others add to its base', () => {
    const knife = piece(KNIFE, { Affixs });
    // Affix 404 is dropped together with its 5 refinements, which leaves 2 + 1 = 3.
    expect([knife.refineCnt, knife.refinedAffix?.confId]).toEqual([3, 1007]);
    // The base 32 / 1.2 = 26.67 shows as 27, and 36.67 in all as 37. Damage per second is taken
    // before rounding: 36.67 x 1.2 = 44.0, where 37 would give 44.4.
    expect(knife.baseDesc.split('\n').slice(1)).toEqual([
      '[color=#00ffff]伤害：37(27)[/color]',
      '攻击频率：1.20',
      '秒伤：44.0',
      '',
    ]);
  });

  // The main hand replaces the hero's attack rate of 0.5 by the weapon's 1.2. The off hand leaves
  // it alone and puts the same damage into `ODM` instead of `BDM`.
  test.each([
    { WearPos: MainHand, sets: { APS: 1.2, BDM: 10 + 32 / 1.2, ODM: 0 } },
    { WearPos: OffHand, sets: { APS: 0.5, BDM: 0, ODM: 10 + 32 / 1.2 } },
  ])('gives the hero the damage of the hand that holds it: $WearPos', ({ WearPos, sets }) => {
    const props = new PropDict({ DEX: 20, APS: 0.5 });
    piece(KNIFE, { WearPos }).calculate(props, Career.HUNTER);
    expect(Object.keys(sets).map(key => props.getNumber(key))).toEqual(Object.values(sets));
  });

  test('fits the off hand only for those who may hold two; careers that exclude each other bar nobody', () => {
    expect(piece(KNIFE).allPos).toEqual([MainHand, OffHand]);
    // Positions and career fit are settled when a piece is made, so both are built as a mage and
    // still answer so afterwards. The hunter is put back before `expect`, so that a failure here
    // does not spill into later tests.
    Leader.inst.career = Career.MAGE;
    const [knife, odd] = [piece(KNIFE), piece(ANYBODYS_KNIFE)];
    Leader.inst.career = Career.HUNTER;
    expect([knife.allPos, knife.isCareerFit(), odd.isCareerFit()]).toEqual([[MainHand], false, true]);
  });

  // [1, 2] leaves 1 and [2, 3] leaves 3, while [1007, 1008] keeps both. The second 3 is not
  // repeated, `5x` reads as 5, and `y` and 0 drop out.
  test('reads its own affixes in every form', () => {
    const cell = [[1, 2], [2, 3], 3, ' 4|5x;y', { affix: 6 }, [1007, 1008], 0];
    expect(readAffixIds(cell, Career.HUNTER)).toEqual([1, 3, 4, 5, 6, 1007, 1008]);
  });

  test('marks the main attribute of a piece also for other careers', () => {
    expect(piece(STAFF, { Affixs: [rolled(1002)] }).affixDesc).toContain('·智力');
  });

  // `eq` is a function because the table of cases is built before `beforeAll` has loaded the data.
  // Fractions are cut off, not rounded: 6.92 gives 6, 251.8 gives 251 and 1199.6 gives 1199.
  test.each([
    // (5 + 3.2 x 0.6) x 1
    { what: 'a plain weapon', eq: () => piece(KNIFE, { Level: 1 }), score: 6 },
    // (50 + 100 x 1.15 x 1.1) x 1.2 + 40
    { what: 'a perfect roll', eq: () => piece(HELMET, { Rare: 2, Affixs: [rolled(1003, 0.5)] }), score: 251 },
    // 50 + 8 x 67 x 1.1 + 560
    { what: 'eight affixes', eq: () => piece(HELMET, { Affixs: Array(8).fill(rolled(1003)) }), score: 1199 },
    // 1500 + 960 x 0.15 + 0.8 x 250 x 1.2 x 1.3 + 40
    { what: 'weapon damage', eq: () => piece(KNIFE, { Level: 300, Affixs: [rolled(1007)] }), score: 1948 },
  ])('scores $score for $what', ({ eq, score }) => {
    expect(eq().score).toBe(score);
  });
});

describe('against what is worn', () => {
  // An own `score` hides the computed one, so the cases depend on the given numbers and not on the
  // tables.
  const scoring = (confId: number, score: number, Rare = 1) =>
    Object.defineProperty(piece(confId, { Rare }), 'score', { value: score });

  // At equal rarity 300 against 310 has a tolerance of 15, so it is even; at another rarity the
  // tolerance is 0. Around 100 the floor of 10 decides: 9 points are even, 11 are not.
  test.each([
    [300, 310, 1, Deuce],
    [300, 310, 2, Trailing],
    [109, 100, 1, Deuce],
    [111, 100, 1, Leading],
  ])('%i against %i of rarity %i', (own, theirs, rare, hint) => {
    expect(compareEquipScore(scoring(RING, own), scoring(RING, theirs, rare))).toBe(hint);
  });

  type Spec = Parameters<typeof scoring>;
  // Worn pieces are keyed by position: 1 and 2 are the hands, 11 and 12 the rings. The bow of 150
  // trails because both hands add up to 200. A knife of 120 stays below 1.25 x 100 and goes to the
  // off hand, while 126 takes the main hand. The worse ring leads nowhere and falls back to its
  // first position.
  test.each<[string, Record<number, Spec>, Spec, EquipHint[], EquipPos]>([
    ['a bow, empty hands', {}, [BOW, 1], [Leading], MainHand],
    ['a bow against both hands', { 1: [KNIFE, 100], 2: [SHIELD, 100] }, [BOW, 150], [Trailing], MainHand],
    ['a bow beside a shield', { 2: [SHIELD, 200] }, [BOW, 150], [Leading], MainHand],
    ['a knife beside a bow', { 1: [BOW, 100] }, [KNIFE, 120], [Leading, Deuce], MainHand],
    ['a shield beside a bow', { 1: [BOW, 100] }, [SHIELD, 500], [Deuce], OffHand],
    ['a second knife', { 1: [KNIFE, 100] }, [KNIFE, 500], [Leading, Leading], OffHand],
    [
      'a slightly better knife',
      { 1: [KNIFE, 100], 2: [KNIFE, 90] },
      [KNIFE, 120],
      [Leading, Leading],
      OffHand,
    ],
    ['a much better knife', { 1: [KNIFE, 100], 2: [KNIFE, 90] }, [KNIFE, 126], [Leading, Leading], MainHand],
    ['a second ring', { 11: [RING, 100] }, [RING, 50], [Trailing, Leading], RightRing],
    ['a ring for the weaker', { 11: [RING, 50], 12: [RING, 100] }, [RING, 200], [Leading, Leading], LeftRing],
    ['a worse ring', { 11: [RING, 200], 12: [RING, 100] }, [RING, 50], [Trailing, Trailing], LeftRing],
    ["a mage's staff", {}, [STAFF, 500], [], MainHand],
    ['a legendary copy', { 2: [LEGENDARY_KNIFE, 900, 5] }, [LEGENDARY_KNIFE, 500, 5], [Trailing], OffHand],
  ])('%s', (_, worn, spec, hints, pos) => {
    const wear = new EquipWear(0);
    for (const [at, each] of Object.entries(worn)) wear.pos2Equip.setValue(Number(at), scoring(...each));
    const eq: Equip = scoring(...spec);
    // Must be set before the next line: `cmpHints` and the fallback of `autoPosOf` both read it.
    eq.comparisons = compareWithWorn(eq, wear);
    expect([eq.cmpHints, autoPosOf(eq, wear)]).toEqual([hints, pos]);
    // The card, which counts every point, never says the opposite of the list.
    const there = eq.comparisons.find(comparison => comparison.pos === pos)?.hint;
    // A positive lead rules out Trailing, any other lead rules out Leading. Deuce, or no hint at
    // that position, passes either way.
    expect(leadAt(eq, pos, wear) > 0 ? Trailing : Leading).not.toBe(there);
  });
});

// A gift of 1 does not lift a single worn piece, and 0.9 adds nothing to two. With 2.7 two pieces
// reach the bonus for three.
test.each([
  { worn: 1, gift: 1, skills: [], bonuses: ['2件(1/2)', '3件(1/3)'] },
  { worn: 2, gift: 0.9, skills: [71020], bonuses: ['2件', '3件(2/3)'] },
  { worn: 2, gift: 2.7, skills: [71020, 71040], bonuses: ['2件', '3件'] },
])('$worn pieces of a set, with a gift of $gift', ({ worn, gift, skills, bonuses }) => {
  const wear = new EquipWear(1, { fixProps: new PropDict({ EQ_SET_SUB: gift }) });
  const pieces = [
    [Head, 5105],
    [Chest, 5305],
    [Feet, 5605],
  ];
  for (const [Pos, ConfigId] of pieces)
    wear.updatePosEquip({ Pos, Eq: { Id: Pos, ConfigId, Level: 1, Rare: 5 } });
  // All three are put on first and the surplus taken off again, so the counts must also be right
  // after a removal.
  for (const [Pos] of pieces.slice(worn)) wear.updatePosEquip({ Pos });
  expect(wear.getAllSetSkIds()).toEqual(skills);
  // Takes only the head of each bonus, up to the full-width colon; the count in brackets is there
  // while the bonus is incomplete.
  expect(wear.getEquipSet(1)?.desc.match(/\d件[^：]*/g)).toEqual(bonuses);
});

test.each([
  [
    { ConfigId: HELMET, Level: 1, Rare: 3 },
    ['#c00ffff·体能+1 - 1#n', '#c999999随机词条#n', '#c999999随机词条#n'],
  ],
  [
    { ConfigId: LEGENDARY_KNIFE, Level: 60, Rare: 2 },
    ['#c00ffff·敏捷+36 - 54#n', '#c00ffff·武器伤害+50 - 75#n'],
  ],
])('a preview names the ranges of %j', (record, lines) => {
  expect(
    PreviewEquip.from({ Id: 0, ...record })
      .affixDesc.split('\n')
      .slice(1, -1),
  ).toEqual(lines);
});

test('every piece, affix, set and item of the tables has whole texts', () => {
  // Every affix goes onto every piece at once. The odd roll of 0.37 and seven upgrades bring out
  // fractions that rounder numbers would hide.
  const Affixs = Data.equip_random_affix.keys.map(id => rolled(id, 0.37, { UpgradeCnt: 7 }));
  const pieces = Data.equip_config.keys.flatMap(ConfigId => [
    piece(ConfigId, { Level: 37, Affixs }),
    PreviewEquip.from({ Id: 0, ConfigId, Level: 37, Rare: 5 }),
  ]);
  const texts = [
    ...pieces.flatMap(eq => [eq.name, eq.typeName, eq.posName, eq.baseDesc + eq.affixDesc + eq.desc]),
    ...Affixs.map(({ ConfigId }) => new PreviewAffix(ConfigId)).map(
      each => each.name + each.getDesc(37, 1, 7, 1.2),
    ),
    ...Data.equip_set.keys.map(id => new EquipWear(0).getEquipSet(id)?.desc),
    ...Data.item_config.keys.map(id => BagMgr.inst.getItem(id)).flatMap(item => [item?.name, item?.desc]),
  ];
  // Reports empty or missing texts, unfilled placeholders, `undefined`, `NaN`, `#TEXT` and numbers
  // with three or more decimals. Comparing with an empty list makes a failure print the bad texts
  // themselves.
  expect(texts.filter(text => !text || /[{}$]|undefined|NaN|#TEXT|\.\d{3}/.test(text))).toEqual([]);
});
