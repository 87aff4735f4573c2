/*
 * Checks buildTables by the text of its faults, once on the real sources from readSources and
 * otherwise on small tables written in place. faultsOf turns the outcome into a string, so that
 * success and failure are compared in the same way. The listed cases go from single cells of a
 * skill, through statuses, to faults between rows. They share nothing but the constant skill rows.
 */
import { expect, test } from 'vitest';
import { buildTables, type Row, type Tables } from './build';
import { readSources } from './sources';

/**
 * With these three empty rows the skill table is accepted, so a fault comes from the cells that a
 * case puts in. Without row 10150 the table is refused, as a case further down shows.
 */
const skill = { 10010: {}, 10020: {}, 10150: {} };

/**
 * Gives the message of whatever buildTables throws, one fault a line, or an empty string when it
 * accepts the tables.
 */
function faultsOf(tables: Tables): string {
  try {
    buildTables(tables);
    return '';
  } catch (error) {
    return (error as Error).message;
  }
}

test('the tables of the game are right', async () => {
  // The whole message is compared, so a failure here lists all faults that were collected.
  expect(faultsOf(await readSources())).toBe('');
});

test('empty cells get the default of their column', () => {
  const built = buildTables({ skill: { ...skill, 10010: { cd: 2 } } });
  // The key 10010 comes back as a number in _id_ and the given cd stays; the other three columns
  // were left out of the row. Columns not listed here are not compared.
  expect(built.skill?.[10010]).toMatchObject({ _id_: 10010, cd: 2, target_type: 210, bind: [], name: '' });
});

test.each<[string, Row, string]>([
  ['a text for a number', { cd: '2' }, 'cd: "2" is not a number'],
  ['out of range', { gcd: 4 }, 'gcd: 4 is not within 0 to 3'],
  ['unknown column', { cooldown: 2 }, 'cooldown: there is no such column'],
  ['unknown skill', { bind: [10010, 7] }, 'bind: skill has no row 7'],
  ['unknown status', { self_status: ['dizy'] }, 'self_status: status has no row "dizy"'],
  ['unknown text', { name: '#TEXT_5' }, 'name: there is no text 5'],
  ['open brace', { desc: '伤害+{$value' }, 'desc: a brace of "伤害+{$value" is not closed'],
  ['foreign code', { desc: '{alert(1)}' }, 'desc: "{alert(1)}" is not an expression'],
  ['too few cells', { spadd: [['2']] }, 'spadd: ["2"] does not have 2 cells'],
  ['sub-key of a plain property', { dmg: [['0', 'BDM', '3', '1']] }, 'dmg: property BDM has no sub-key "3"'],
])('a wrong cell is named with its place: %s', (_, cells, expected) => {
  // The cells replace the empty row 10010. The match is exact, so a second fault would fail the
  // case: bind [10010, 7] names only 7, because 10010 is a row of the same table.
  expect(faultsOf({ skill: { ...skill, 10010: cells } })).toBe(`skill 10010, ${expected}`);
});

test.each<[string, Row, string]>([
  ['a moment that never comes', { trigger_timing: 21 }, 'trigger_timing: 21 is none of 1, 2, 3'],
  ['an unknown condition', { trigger_cond: [['45']] }, 'trigger_cond: there is no condition 45'],
  [
    'a condition on a status that nobody has',
    { trigger_cond: [['101', 'dizy']] },
    'trigger_cond: parameter of condition 101: status has no row "dizy"',
  ],
  [
    'an empty sub-key',
    { trigger_action: 10, trigger_fixed_value: [['1', 'THP', '', '0.1']] },
    'trigger_fixed_value: property THP needs a sub-key',
  ],
  [
    'an amount that only formulas know',
    { trigger_modify: [['DMI', '0', '1', 'LOST_HP', '', '1', '0']] },
    'trigger_modify: LOST_HP is always 0 here',
  ],
  [
    'a property that nothing reads',
    { trigger_modify: [['AGC', '0', '0', '', '', '1', '0']] },
    'trigger_modify: there is no property "AGC"',
  ],
  [
    'a change of a value where there is none',
    { trigger_modify: [['VAL', '', '0', '', '', '1', '0']] },
    'trigger_modify: at the moment 101 there is no VAL',
  ],
  [
    'a condition on the damage where none is told',
    { trigger_timing: 4, trigger_cond: [['17']], trigger_skill: [['2', '0', '0']] },
    'trigger_cond: condition 17 needs a value, and at the moment 4 there is none',
  ],
  [
    'a share of the damage where none is told',
    { trigger_timing: 4, trigger_action: 3, value_rate: [['0', '0', '', '', '0.1']] },
    'value_rate: it is a share of a value, and at the moment 4 there is none',
  ],
  ['healing by no amount', { trigger_action: 10 }, 'trigger_action: it needs an amount'],
])('a status that would do nothing is refused: %s', (_, cells, expected) => {
  // Only a part of the message has to match, so a case may raise further faults besides its own.
  expect(faultsOf({ status: { 10800120: {}, dizzy: cells } })).toContain(`status dizzy, ${expected}`);
});

test.each<[string, Tables, string]>([
  ['no such table', { skil: {} }, 'skil: there is no such table'],
  ['gap', { summon_level: { 1: {}, 3: {} } }, 'summon_level: row 2 is missing before row 3'],
  ['a row that the game names', { skill: { 10010: {}, 10020: {} } }, 'skill: row 10150 is missing'],
  [
    'unknown item in a price',
    { depot_level: { 1: { cost: [['item', 'CL9999', '1']] } } },
    'depot_level 1, cost: "CL9999" is no id of a reward of kind "item"',
  ],
  [
    'unknown kind in a reward table',
    { info_reward_5: { 1: { type: 'gold', item: '1' } } },
    'info_reward_5 1, item: there is no reward of kind "gold"',
  ],
])('a fault between rows is named: %s', (_, tables, expected) => {
  // Exact again, so each case has a single fault.
  expect(faultsOf(tables)).toBe(expected);
});
