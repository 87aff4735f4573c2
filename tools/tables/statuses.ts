// The cells by which a status says when it acts and what it does.
import { conditions } from '../../src/battle/skills/statuses/codes';
import { silentTimings, TriggerTiming } from '../../src/hero/skill/consts';
import {
  among,
  asText,
  flag,
  fraction,
  type Kind,
  num,
  optional,
  ref,
  rows,
  text,
  textRef,
  whole,
} from './kinds';

const timings = Object.values(TriggerTiming).filter(value => typeof value === 'number');

/** A moment that comes. */
export const timing: Kind = {
  ...among(...timings.filter(value => !silentTimings.includes(value))),
  type: 'TriggerTiming',
};

const int = asText(whole(Number.MIN_SAFE_INTEGER));
const skill = asText(ref('skill'));
const status = textRef('status');

const parameters: Record<keyof typeof conditions, readonly Kind[]> = {
  nothing: [],
  leastDamage: [optional(asText(whole()), '')],
  number: [asText(num(0))],
  share: [asText(fraction)],
  skill: [skill],
  status: [status],
  equipType: [asText(ref('equip_type'))],
  radiusAndCount: [asText(whole(1)), asText(whole())],
};

const parametersOf = new Map(
  Object.entries(conditions).flatMap(([kind, codes]) =>
    codes.map(code => [`${code}`, parameters[kind as keyof typeof conditions]]),
  ),
);

/** [condition, parameter, second parameter] */
export const condition = rows([text, text, text], 1, ([code, ...given], hasRow) => {
  const wanted = parametersOf.get(code);
  if (!wanted) return `there is no condition ${code}`;
  const extra = given.slice(wanted.length).find(cell => cell !== '');
  if (extra) return `condition ${code} has no parameter "${extra}"`;
  for (const [i, kind] of wanted.entries()) {
    const wrong = kind.check(given[i] ?? '', hasRow);
    if (wrong) return `parameter of condition ${code}: ${wrong}`;
  }
  return null;
});

/** By the type of a cast: a skill, the same skill again, the slotted skill of a tier. */
const castIds: Readonly<Record<string, Kind>> = { 1: skill, 2: text, 3: asText(whole(1, 5)) };

/** [type, id, 0 for the same target or 1 for the nearest] */
export const cast = rows([asText(whole(1, 3)), text, asText(flag)], 3, ([type, id], hasRow) =>
  castIds[type].check(id, hasRow),
);

/** [who, status or "0" for itself, 1 to give or -1 to take, number of stacks instead] */
export const statusChange = rows(
  [asText(whole(0, 2)), optional(status, '0'), int, int],
  4,
  ([, , operation, count]) =>
    ['1', '-1'].includes(operation) || count !== '0' ? null : 'it neither gives nor takes anything',
);
