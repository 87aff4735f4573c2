/*
 * Pins the texts and values of affixes, from filling a template through single lines to summaries.
 * The tables are loaded once before the tests, with a quick knife, a rune and a gem row added for
 * cases that need known numbers. Most tests build a piece or an affix from a rolled record and
 * compare the finished line, colour codes included, so a change of wording or rounding shows up
 * here.
 */
import { beforeAll, expect, test } from 'vitest';
import { PropDict } from '../../hero/role/prop_dict';
import { Affix, upgradeRatioAt } from './affix';
import { mergedGemLines, mergedPieceLines, singleLines } from './affix_summary';
import { calcDesc } from './calc_desc';
import { PreviewAffix } from './preview_affix';
import { loadTables, piece, rolled } from './testing';

const [KNIFE, BOW, HELMET, QUICK_KNIFE] = [701, 10701, 5101, 9001];
const [VITALITY, WEAPON_DAMAGE, CRITICAL, SKILL, RUNE, GEM] = [1003, 1007, 1008, 1101, 9001, 9002];

beforeAll(() =>
  loadTables({
    equip_config: { [QUICK_KNIFE]: { like: KNIFE, aps: 1.25 } },
    equip_random_affix: { [RUNE]: { like: VITALITY, rune_base_grow: 50, score: 100, extra1: [51] } },
    gem_random_affix: {
      [GEM]: { title: '锐', desc: '暴击{$value*100}%', prop: ['CHC'], skill: [], base: 0.07, force_int: 0 },
    },
  }),
);

// Without a percent sign behind the braces one decimal is kept: (1+4)/3 prints 1.7. What cannot be
// calculated prints 0, and an unclosed brace stays as text while its $value is still replaced.
test.each<[Parameters<typeof calcDesc>, string]>([
  [['攻击速度提高{$value*100}%', 0.05], '攻击速度提高5%'],
  [['攻击速度提高{$value*100}%', 0.07], '攻击速度提高7%'],
  [['{$value}', [3, 7.5]], '3 - 7.5'],
  [['$value', [3, 7.5]], '3到7.5'],
  [['$SKLV级{(1+$sklv)/3}', 0, 4], '4级1.7'],
  [['{$value}', 2.5, 1, true], '3'],
  [['{alert(1)}{1/0}，{$value', 2], '00，{2'],
])('the template %j reads %s', (args, text) => {
  expect(calcDesc(...args)).toBe(text);
});

// The roll of -1 counts as 0, and 5 of at most 7.5 is 67%. The bow is two-handed, which doubles
// 7.5 to 15. Three upgrades add 6% of the highest value: 7.5 + 0.45 = 7.95, or 106%, shown as 8.
test.each([
  { on: HELMET, affix: rolled(VITALITY, -1), value: 5, line: '#c00ffff·体能+5#n #c999999[67%]#n' },
  { on: BOW, affix: rolled(VITALITY, 0.5), value: 15, line: '#c00ffff体能+15#n #c999999[100%]#n' },
  {
    on: HELMET,
    affix: rolled(VITALITY, 0.5, { RefineCnt: 1, UpgradeCnt: 3 }),
    value: 7.95,
    line: '#c00ffff↺体能+8#n #c999999[106%]#n',
  },
  {
    on: HELMET,
    affix: rolled(CRITICAL, 0.25),
    value: 0.025,
    line: '#c00ffff暴击几率提高2.50%#n #c999999[83%]#n',
  },
  { on: BOW, affix: rolled(SKILL), value: 0, line: '施放技能后有15%几率再次施放' },
])('on a piece it reads $line', ({ on, affix, value, line }) => {
  const [made] = piece(on, { Affixs: [affix] }).affixs;
  const props = new PropDict();
  made.calculate(props);
  expect(made.desc).toBe(line);
  expect(props.getNumber(made.prop[0])).toBeCloseTo(value, 9);
});

// 101 per second at 1.25 attacks per second is 80.8 per hit: 81 in the line, 80 in displayValue.
test('weapon damage is shown per hit: rounded in its line, rounded down for sums', () => {
  const [affix] = piece(QUICK_KNIFE, { Level: 101, Affixs: [rolled(WEAPON_DAMAGE)] }).affixs;
  expect([affix.eqAdm, affix.displayValue.val]).toEqual([101, 80]);
  expect(affix.desc).toContain('武器伤害+81');
});

test('upgrades add whole hundredths', () => {
  expect([0, 3, 11].map(upgradeRatioAt)).toEqual([0, 0.06, 0.22]);
});

// The rune's 50 * 0.31 = 15.5 rounds to 16; its upper bound 0.404 is cut to 0.4, so the most is 20
// and the score 100 * 16 / 20 = 80. The gem ignores its roll of 0.9: 0.07 * 2 levels gives 14%.
test('a rune is worth its roll, a gem its level', () => {
  const rune = new Affix(rolled(RUNE), null, { level: 100, rare: 4, isBookAffix: true });
  rune.updateConfId(RUNE, 0.31, 0.1, 0.404);
  expect([rune.desc, rune.numValMax, rune.score]).toEqual(['#cffffff体能+16#n', 20, 80]);
  const gem = new Affix(rolled(GEM, 0.9), null, { level: 2, rare: 1, isGemAffix: true });
  expect([gem.desc, gem.hint]).toEqual(['#c00ffff暴击14%#n', '[每级+7%]']);
});

// In each range the upper end is the lower one raised by half, as 16 to 24. The affix that only
// gives a skill has no range and yields an empty text.
test.each<[number, Parameters<PreviewAffix['getDesc']>, string]>([
  [WEAPON_DAMAGE, [10, 1, 107, 1.25, true], '#c00ffff武器伤害+16 - 24#n'],
  [RUNE, [8, 1, 51], '#c00ffff体能+6 - 9#n'],
  [CRITICAL, [10, 1, 51], '#c00ffff暴击几率提高2 - 3%#n'],
  [SKILL, [10, 1, 51], ''],
])('the range of %i on %j', (id, args, text) => {
  expect(new PreviewAffix(id).getDesc(...args)).toBe(text);
});

// The values 5 and 7.5 are added before rounding down, giving 12. The gems' levels 2, 3 and 5 make
// 10, and 10 * 0.07 is 70%.
test('a summary puts skills first and adds up the affixes of one kind', () => {
  const { affixs } = piece(KNIFE, { Affixs: [rolled(VITALITY), rolled(SKILL), rolled(VITALITY, 0.5)] });
  expect(singleLines(affixs).map(line => /\d+%/.exec(line)?.[0])).toEqual(['15%', '67%', '100%']);
  expect(mergedPieceLines(affixs)).toEqual(['#cffcc00施放技能后有15%几率再次施放#n', '#c00ffff体能+12#n']);
  const gems = [2, 3, 5].map(level => new Affix(rolled(GEM), null, { level, rare: 1, isGemAffix: true }));
  expect(mergedGemLines(gems)).toEqual(['#c00ffff暴击70%#n #c999999[总等级10 数量3]#n']);
});
