// An arena for tests of skills and statuses: a real battle, rows made up on the spot, and fighters of round numbers.
import { afterEach, beforeEach, expect, vi } from 'vitest';
import { fillRow } from '../../../tools/tables/build';
import { loadTables } from '../../../tools/tables/load';
import { schema } from '../../../tools/tables/schema';
import { ConfigTable } from '../../core/config/config_table';
import { Data } from '../../core/config/data';
import type { EffConfRow, SkillRow, StatusRow } from '../../core/config/rows';
import { Scheduler } from '../../engine/scheduler';
import { Logger } from '../../framework/logger';
import { testClock } from '../../framework/testing';
import { AtkMethod } from '../../hero/role/kinds';
import type { PropDict, PropRecord } from '../../hero/role/prop_dict';
import { MIN_ROLE_SKILL_POS } from '../../hero/skill/consts';
import { CombatType } from '../../messages/battle_pb';
import { Combat } from '../combat';
import { EnhanceArg } from '../combat_arg';
import { CObjType, CombatSt, SideType, UnitDir } from '../consts';
import type { CombatUnit } from '../fighters/combat_unit';
import type { Blow } from '../fighters/damage';
import { enterWorld } from '../fighters/enter_world';
import { Monster } from '../fighters/monster';
import { setOutside, unwatched } from '../outside';
import { seedRandom } from '../testing';
import { CombatObj, SkillComponent } from '../world/stores';
import { Skill } from './skill';
import type { Status } from './statuses/status';
import { StatusDef } from './statuses/status_def';

const FRAME = 1 / 60;
/** Places are given from here, so that nobody stands at an edge of the map. */
const CENTRE = 1000;

type Table = 'skill' | 'status' | 'npc_config' | 'eff_conf';

loadTables();
const madeUp: Partial<Record<Table, Record<string, Record<string, unknown>>>> = {};
// Definitions are kept for good, so no id may come twice.
let lastId = 900_000;

/** The first row for a table takes the place of all that the game has in it. */
function addRow(table: Table, cells: Record<string, unknown>, id: string | number): void {
  madeUp[table] = { ...madeUp[table], [id]: fillRow(schema[table], String(id), cells) };
  Object.assign(Data, { [table]: new ConfigTable(table, madeUp[table]) });
}

/** Unless told otherwise it is cast once in a test, and does its caster's damage. */
export function skillRow(cells: Partial<SkillRow> = {}, id = ++lastId): number {
  addRow('skill', { cd: 100, dmg: [['0', 'BDM', '0', '1']], ...cells }, id);
  return id;
}

export function statusRow(cells: Partial<StatusRow> = {}, id = String(++lastId)): string {
  addRow('status', cells, id);
  return id;
}

export function effectRow(name: string, cells: Partial<EffConfRow>): string {
  addRow('eff_conf', cells, name);
  return name;
}

/** A monster to summon, which stays where it is. */
export function npcRow(): number {
  addRow('npc_config', { mov: 0.001, akr: 1 }, ++lastId);
  return lastId;
}

/** What a status does when it makes this much of the value in question. */
export const answers = (value: number) => ({
  trigger_modify: [['VAL', '', '0', '', '', String(value), '0']],
});

/** A fighter who stands still, never dodges, and has no attack of his own. His blows land after 0.1 s. */
export class Puppet extends Monster {
  /** What he was dealt, and after how many seconds of the test. */
  readonly blows: { at: number; amount: number; label?: string }[] = [];

  constructor(private readonly given: PropRecord) {
    super();
    this.level = 1;
    this.atkMethod = AtkMethod.FAR;
    this.calculate();
  }

  get x(): number {
    return (this.entity?.x ?? 0) - CENTRE;
  }

  get y(): number {
    return (this.entity?.y ?? 0) - CENTRE;
  }

  get taken(): number[] {
    return this.blows.map(({ amount }) => amount);
  }

  /** To a tenth of a second. */
  get hitTimes(): number[] {
    return this.blows.map(({ at }) => Math.round(at * 10) / 10);
  }

  override get atkFrame(): number {
    return 1;
  }

  /** The next free slot of his bar gets a new skill. */
  learns(cells: Partial<SkillRow> = {}, pos = MIN_ROLE_SKILL_POS + this.pos2Sk.size): Skill {
    const skill = new Skill(skillRow(cells), this);
    this.pos2Sk.set(pos, skill);
    this.entity?.getComData(SkillComponent)?.setSk(pos, skill);
    return skill;
  }

  /** He is given a new status, or again one that is known. */
  gets(row: Partial<StatusRow> | string, from: CombatUnit = this, skill: Skill | null = null): Status {
    const id = typeof row === 'string' ? row : statusRow(row);
    StatusDef.add(id, this, from, 0, skill, null, 1);
    const status = this.getStatus(id);
    if (!status) throw new Error(`He does not carry ${id}`);
    return status;
  }

  moveTo(x: number, y = 0): void {
    this.entity?.moveTo(CENTRE + x, CENTRE + y);
  }

  /** He is gone at once, without dying. */
  leaves(): void {
    if (this.entity) arena.world.deleteEntity(this.entity);
  }

  override doDmg(amount: number, blow: Blow): number {
    if (amount > 0) this.blows.push({ at: frames * FRAME, amount, label: blow.label?.name });
    return super.doDmg(amount, blow);
  }

  protected override calcFixProps(fixProps: PropDict): void {
    fixProps.assign({ THP: 10_000, BDM: 100, APS: 1, AKR: 300, DGC: 0, ...this.given });
  }
}

export let arena: Combat;
let frames = 0;
const log = { error: [] as string[], warn: [] as string[] };

function enter(sideType: SideType, x: number, y: number, props: PropRecord): Puppet {
  const puppet = new Puppet(props);
  const record = new CombatObj(puppet, CObjType.T_MONSTER, sideType, 9999);
  record.combatSt = CombatSt.ST_IN_COMBAT;
  enterWorld(record, sideType === SideType.MY_SIDE ? arena.mside : arena.oside, {
    x: CENTRE + x,
    y: CENTRE + y,
  });
  if (sideType === SideType.MY_SIDE) puppet.dir = UnitDir.D_RIGHT;
  else arena.oside.addMonster(puppet);
  return puppet;
}

export const friend = (x = 0, y = 0, props: PropRecord = {}) => enter(SideType.MY_SIDE, x, y, props);
export const enemy = (x = 100, y = 0, props: PropRecord = {}) => enter(SideType.OP_SIDE, x, y, props);

export function pass(seconds: number, frame = FRAME): void {
  for (let left = Math.round(seconds / frame); left > 0; left--) {
    frames += frame / FRAME;
    testClock.advance(frame * 1000);
    Scheduler.inst.step(frame);
  }
}

/** The lines logged so far. Those that a test has not taken when it ends make it fail. */
export const takeLog = (level: 'error' | 'warn') => log[level].splice(0);

/** Gives each test of the file an empty arena. */
export function useArena(): void {
  beforeEach(() => {
    for (const level of ['error', 'warn'] as const) {
      vi.spyOn(Logger, level).mockImplementation((...values) => log[level].push(values.join(' ')));
    }
    seedRandom(1);
    skillRow({ dmg: [] }, 10010);
    frames = 0;
    const npc = { mpool: [], bpool: [], levels: [1, 1] as const, enhance: new EnhanceArg() };
    const map = { id: 0, ridx: 1, eidx: 1, ranges: [], events: [], segVec: [1, 1] as const };
    const op = { notifyResult: async () => null };
    arena = new Combat(
      { type: CombatType.TEST, map, npc, op, constraint: { noFinishCheck: true } },
      () => {},
    );
    arena.start();
  });

  afterEach(() => {
    arena.destroy();
    setOutside(unwatched);
    vi.restoreAllMocks();
    expect([...takeLog('error'), ...takeLog('warn')]).toEqual([]);
  });
}

/** The player's setting. */
export function hide(what: keyof typeof unwatched.hide): void {
  setOutside({ ...unwatched, hide: { ...unwatched.hide, [what]: true } });
}
