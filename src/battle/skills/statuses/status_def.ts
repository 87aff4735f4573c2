import { Data } from '../../../core/config/data';
import type { StatusRow } from '../../../core/config/rows';
import { calcDesc } from '../../../equipment/equip/calc_desc';
import { Color } from '../../../framework/geometry';
import { Logger } from '../../../framework/logger';
import { TriggerTiming } from '../../../hero/skill/consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import { blankStatus } from '../blank_rows';
import { describe, withoutValue } from '../descriptions';
import { type Displacement, readDisplacements } from '../hits/displacements';
import type { Cells } from '../numbers';
import type { Skill } from '../skill';
import { addStatus, delStatus } from './carrying';
import { type Condition, readConditions } from './conditions';
import { changeProperties } from './property_changes';
import type { Status } from './status';
import { trigger } from './trigger';

/** What some moments tell of their hit. */
export interface TriggerExtra {
  readonly isCritical?: boolean;
  /** Its element. */
  readonly etype?: number;
  /** It comes from a cast that a status has set off. */
  readonly isStsTrigger?: boolean;
}

const allStDef = new Map<string, StatusDef>();

/** A row of the status table, one for each id; and the only way to give and take statuses. */
export class StatusDef {
  static getStDef(id: string): StatusDef | null {
    const known = allStDef.get(id);
    if (known) return known;
    const row = Data.status.get(id);
    if (!row) return null;
    const def = new StatusDef(id, { ...blankStatus, ...row });
    allStDef.set(id, def);
    return def;
  }

  /**
   * Gives, renews or stacks a status; false when it is refused. A duration of 0 asks for that of the table. `target`
   * and `stVal` are what its formulas read.
   */
  static add(
    id: string,
    owner: CombatUnit,
    from: CombatUnit,
    du: number,
    skill: Skill | null,
    target: CombatUnit | null,
    level: number,
    stVal = 0,
  ): boolean {
    const def = StatusDef.getStDef(id);
    if (!def) Logger.warn(`[StatusDef] unknown status ${id}`);
    return def !== null && addStatus(def, owner, du, level, { source: from, skill, target, value: stVal });
  }

  /** Without `notify` the owner's row of icons is not told. */
  static del(id: string, owner: CombatUnit, notify = true): void {
    delStatus(id, owner, notify);
  }

  /** The kinds of status that it counts among. */
  readonly stypes: readonly number[];
  readonly tint: Color | null;
  readonly conditions: readonly Condition[];
  readonly displacements: readonly Displacement[];
  /** The statuses of a skill are named after it: "24000", "24000_1". */
  readonly skillKey: string;

  private constructor(
    readonly id: string,
    readonly row: StatusRow,
  ) {
    const kinds = String(row.stype).split(/[|,]/);
    this.stypes = [...new Set(kinds.filter(kind => kind.trim() !== '').map(Number))].filter(Number.isFinite);
    this.tint = readTint(row.color, id);
    this.conditions = readConditions(row.trigger_cond, id);
    this.displacements = readDisplacements(row.trigger_move);
    [this.skillKey] = id.split('_');
  }

  get name(): string {
    return this.row.name;
  }

  /** Its icon; without one it is not shown. */
  get url(): string {
    return this.row.icon;
  }

  /** Seconds; 0 for ever. */
  get maxDu(): number {
    return this.row.du;
  }

  /** The least seconds between two actions and between two gains; or its period. */
  get maxCd(): number {
    return this.isInterval && this.row.cd <= 0 ? 1 : this.row.cd;
  }

  get triggerTime(): TriggerTiming {
    return this.row.trigger_timing;
  }

  get isInterval(): boolean {
    return this.triggerTime === TriggerTiming.Interval;
  }

  /** 0: its result is added to the value in question; else that is multiplied by 1 + the result. */
  get multipleVal(): number {
    return this.row.multiple;
  }

  get isShield(): boolean {
    return this.row.shield_value.length > 0;
  }

  get effects(): readonly Cells[] {
    return this.row.effect;
  }

  get effectPlayTiming(): number {
    return this.row.effect_play_timing;
  }

  /** Lets the status act if this is its moment; gives what it makes of the value in question. */
  trigger(
    status: Status,
    timing: TriggerTiming,
    skill: Skill | null = null,
    target: CombatUnit | null = null,
    value = 0,
    extra: TriggerExtra = {},
    source: CombatUnit | null = null,
  ): number {
    const { owner } = status;
    if (timing !== this.triggerTime || status.cd > 0 || !owner) return 0;
    if (owner.entity?.expired && timing !== TriggerTiming.DelSt) return 0;
    return trigger({ status, owner, skill, target, value, extra, source });
  }

  /** Works its changes of properties out anew, so that they follow its owner's new numbers. */
  reTriggerModify(status: Status): void {
    const { owner, skill } = status;
    if (!owner) return;
    owner.removePropModify(this.id);
    changeProperties({ status, owner, skill, target: owner, value: 0, extra: {}, source: null });
  }

  /** Its tooltip, in colour markup. */
  getDetail(status: Status): string {
    const detail = describe(this.name, this.descFor(status));
    const [left, full] = [status.shieldRemaining, status.shieldMax].map(value =>
      Math.max(0, Math.floor(value)),
    );
    return full > 0 ? `${detail}\n#cy剩余护盾：${left}/${full}#n` : detail;
  }

  private descFor({ skill, from, level }: Status): string {
    const { desc } = this.row;
    if (!skill) return withoutValue(desc);
    const learnt = skill.def.bonus(from, 'SK_LEVEL');
    const value = from.getPropVal('SDA', this.skillKey);
    return calcDesc(value ? desc : withoutValue(desc), value || '', learnt > 0 ? learnt : level);
  }
}

function readTint(color: string, id: string): Color | null {
  if (/^#(.{6}|.{8})$/.test(color)) return Color.fromHex(color);
  if (color) Logger.warn(`[StatusDef] 无效的颜色格式: ${color}, 状态ID: ${id}`);
  return null;
}
