import { create } from '@bufbuild/protobuf';
import { afterEach, beforeEach, expect, vi } from 'vitest';
import { fillRow, tableOf } from '../../tools/tables/build';
import type { Source } from '../../tools/tables/sources';
import type { Rows } from '../core/config/rows';
import { readTables, useTables } from '../core/config/testing';
import * as rpc from '../core/network/rpc';
import { ResourceMgr } from '../core/player/resource_mgr';
import { runFrames } from '../engine/testing';
import { initEquipTables } from '../equipment/equip/equip_tables';
import { logErrorsTo } from '../framework/test_log';
import { testClock } from '../framework/testing';
import { Career } from '../hero/role/career';
import { Leader } from '../hero/role/leader';
import { fillSkillTables } from '../hero/skill/skill_tables';
import { RoleSchema } from '../messages/role_pb';
import { CombatFlow } from './combat_flow';
import type { CombatUnit } from './fighters/combat_unit';
import type { PlayerChar } from './hero/player_char';
import { setOutside, unwatched } from './outside';
import { StatusDef } from './skills/statuses/status_def';
import { seedRandom } from './testing';

const errors: string[] = [];

/** The errors logged so far; those that are not taken fail the test. */
export function takeErrors(): string[] {
  return errors.splice(0);
}

/** To be called once, at the top of a test file. Rows need hold only what differs from an empty one. */
export function setUpBattleTests(rows: { [T in keyof Rows]?: Source<T> } = {}): void {
  const tables = readTables();
  for (const [name, own] of Object.entries(rows)) {
    const table = tableOf(name);
    for (const [id, cells] of Object.entries(own)) if (table) tables[name][id] = fillRow(table, id, cells);
  }
  useTables(tables);
  fillSkillTables();
  initEquipTables();
  ResourceMgr.init();
  logErrorsTo(errors);
  vi.spyOn(rpc, 'rpcPush').mockReturnValue();
  beforeEach(() => {
    seedRandom(1);
    setOutside(unwatched);
    newHero();
  });
  afterEach(() => {
    CombatFlow.inst.destroyCombat();
    expect(takeErrors()).toEqual([]);
  });
}

/** A hero who wears nothing, with these skills from slot 3 on. */
export function newHero({
  career = Career.HUNTER,
  level = 10,
  skills = [] as readonly number[],
} = {}): PlayerChar {
  Leader.resetInst();
  const SkPos = skills.map((SkillId, at) => ({ Pos: 3 + at, Sk: { SkillId, Level: 1 } }));
  Leader.inst.initWithProto(
    create(RoleSchema, { Brief: { Career: career, Level: level, CLevel: 3 }, SkSet: { SkPos } }),
  );
  return Leader.inst.playerChar;
}

/** Lets so many seconds of frames pass. */
export function pass(seconds: number, frame?: number): Promise<void> {
  return runFrames(testClock, seconds, frame);
}

/** Gives a fighter a status, from itself. */
export function carry(unit: CombatUnit, ...ids: string[]): void {
  for (const id of ids) StatusDef.add(id, unit, unit, 0, null, null, 1);
}

/** Sets properties until the fighter's next calculation: "EDR.3" names a sub-key. */
export function setProps(unit: CombatUnit, values: Readonly<Record<string, number | undefined>>): void {
  for (const [name, value = 0] of Object.entries(values)) {
    const [key, subKey = '0'] = name.split('.');
    unit.setPropVal(key, subKey, value);
  }
}
