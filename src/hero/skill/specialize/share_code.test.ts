/*
 * Checks share codes in both directions and against damaged or strange input. `serialize` is
 * compared with what Node's own zlib unpacks, and `unserialize` is fed with codes packed by Node,
 * so neither is tested only against the other. The rest shows that a broken code yields no plans,
 * while a readable one with odd contents keeps the part that makes sense.
 */
import { deflateSync, inflateSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { fillData } from '../../../core/config/data';
import { fillSkillTables } from '../skill_tables';
import { serialize, unserialize } from './share_code';

fillData(
  {
    skill: { 9000: {}, 21000: {} },
    specialize: { 1: { skill: 21011, max: 5 }, 2: { skill: 21021, max: 5 } },
  },
  null,
);
// Reading a plan looks up its sub-skills in these tables, so they must be filled after the data
// and before the first test.
fillSkillTables();

const pack = (text: string) => deflateSync(text).toString('base64');
const plan = (MainSkId: number, ...levels: [number, number][]) => ({
  MainSkId,
  Sks: levels.map(([SkId, SkLv]) => ({ SkId, SkLv })),
});
const shared = { data: [plan(9000), plan(21000, [21011, 5], [21021, 2])], career: 2 };
const text = '{"9000":{"m":9000,"s":{}},"21000":{"m":21000,"s":{"21011":5,"21021":2}},"career":2}';

test('a code is compact JSON in a plain zlib stream, whoever has packed it', () => {
  // The trees go in backwards and still come out with 9000 before 21000, because members named by
  // whole numbers are sorted.
  const code = serialize({ ...shared, data: shared.data.toReversed() });
  expect(inflateSync(Buffer.from(code, 'base64')).toString()).toBe(text);
  expect(unserialize(pack(text))).toEqual(shared);
});

test('a code that is cut off anywhere holds nothing', () => {
  // Without the padding each cut takes away a letter that carries data.
  const code = pack(text).replace(/=+$/, '');
  for (let length = 0; length < code.length; length++) {
    expect(unserialize(code.slice(0, length)), `${length}`).toEqual({ data: [], career: 0 });
  }
});

test('a code with one wrong letter is never another plan', () => {
  const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/';
  const code = serialize(shared);
  const texts = [...code].flatMap((_, at) =>
    [...letters].map(letter => code.slice(0, at) + letter + code.slice(at + 1)),
  );
  const read = new Set(texts.map(text => JSON.stringify(unserialize(text))));
  // Every place is also tried with its own letter, so the unharmed plan is among the results.
  // Beside it only the empty answer may appear.
  expect([...read].sort()).toEqual([JSON.stringify({ data: [], career: 0 }), JSON.stringify(shared)].sort());
});

// The spaces after the last text are valid JSON, so it is its 50 million bytes, far above the
// limit of 64 KiB, that get it refused.
test.each([
  ['is not Base64', '这不是方案！'],
  ['is not packed', Buffer.from(text).toString('base64')],
  ['is not JSON', pack('{"21000":')],
  ['is a list', pack('[{"m":21000}]')],
  ['unpacks to megabytes', pack(text + ' '.repeat(50_000_000))],
])('a text that %s holds nothing', (_what, code) => {
  expect(unserialize(code)).toEqual({ data: [], career: 0 });
});

test.each([
  ['a level above the highest is the highest', '{"m":21000,"s":{"21011":99}}', plan(21000, [21011, 5])],
  ['an unknown sub-skill is left out', '{"m":21000,"s":{"7":1,"21011":1}}', plan(21000, [21011, 1])],
  ['an id is written as a whole number', '{"m":21000,"s":{"21011":1,"21011.0":2}}', plan(21000, [21011, 1])],
  ['a level of 0 ends the plan', '{"m":21000,"s":{"21011":0,"21021":1}}', plan(21000)],
  ['so does a fraction', '{"m":21000,"s":{"21011":5,"21021":1.5}}', plan(21000, [21011, 5])],
  ['and an endless level', '{"m":21000,"s":{"21011":1e999}}', plan(21000)],
  ['and a text', '{"m":21000,"s":{"21011":"5"}}', plan(21000)],
  ['an unknown main skill has no plan', '{"m":4,"s":{"21011":5}}', plan(0)],
  ['nothing is inherited', '{"__proto__":{"m":21000,"s":{"21011":5}}}', plan(0)],
  ['an empty member has no plan', 'null', plan(0)],
])('%s', (_what, tree, read) => {
  // The career is a text here, so it reads as 0 in each case, without harm to the plan. The member
  // name "1" does not matter either, as the main skill comes from "m".
  expect(unserialize(pack(`{"1":${tree},"career":"2"}`))).toEqual({ data: [read], career: 0 });
});
