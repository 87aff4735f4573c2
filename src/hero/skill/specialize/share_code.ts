// Trees as a text that players pass on: Base64 of a zlib stream of
//
//   {"21000":{"m":21000,"s":{"21101":5,"21201":2}},"career":2}
//
// with a member for each tree: "m" is its main skill, "s" the levels of its learnt sub-skills.
import { Data } from '../../../core/config/data';
import {
  deflate,
  fromBase64,
  fromUtf8,
  inflate,
  isRecord,
  parseJson,
  toBase64,
  toUtf8,
} from '../../../framework/codec';
import { spSkillConf } from '../skill_tables';

export interface SpLevel {
  readonly SkId: number;
  readonly SkLv: number;
}

/** The points of one tree, as the server's records tell them. */
export interface SpPlan {
  /** 0: a skill that the game does not know. */
  readonly MainSkId: number;
  readonly Sks: readonly SpLevel[];
}

export interface SharedPlans {
  readonly data: readonly SpPlan[];
  /** 0: the code does not say. */
  readonly career: number;
}

/** Far above any real code; a pasted one may have been made to fill the memory. */
const MAX_TEXT_BYTES = 64 * 1024;
const CAREER = 'career';

export function serialize({ data, career }: SharedPlans): string {
  // Members named by whole numbers come out in ascending order, and before all others.
  const trees = data.map(({ MainSkId, Sks }) => [
    MainSkId,
    { m: MainSkId, s: Object.fromEntries(Sks.map(({ SkId, SkLv }) => [SkId, SkLv])) },
  ]);
  return toBase64(deflate(toUtf8(JSON.stringify({ ...Object.fromEntries(trees), [CAREER]: career }))));
}

/** Takes any text. What is no share code has no plans and no career. */
export function unserialize(code: string): SharedPlans {
  const members = membersOf(unpack(code));
  const career = members.get(CAREER);
  members.delete(CAREER);
  return { data: [...members.values()].map(readPlan), career: isCount(career) ? career : 0 };
}

function unpack(code: string): unknown {
  try {
    return parseJson(fromUtf8(inflate(fromBase64(code), MAX_TEXT_BYTES)));
  } catch {
    return null;
  }
}

function readPlan(tree: unknown): SpPlan {
  const members = membersOf(tree);
  const main = members.get('m');
  if (!isCount(main) || !Data.skill.get(main)) return { MainSkId: 0, Sks: [] };
  const Sks: SpLevel[] = [];
  for (const [id, level] of membersOf(members.get('s'))) {
    const row = spSkillConf.getValue(Number(id));
    if (!row || String(row.skill) !== id) continue;
    if (!isCount(level)) break;
    Sks.push({ SkId: row.skill, SkLv: Math.min(level, row.max) });
  }
  return { MainSkId: main, Sks };
}

/** The own members of a plain object; anything else has none. */
function membersOf(value: unknown): Map<string, unknown> {
  return new Map(isRecord(value) ? Object.entries(value) : []);
}

function isCount(value: unknown): value is number {
  return typeof value === 'number' && Number.isInteger(value) && value > 0;
}
