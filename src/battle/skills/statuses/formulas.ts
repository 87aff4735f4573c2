// The amounts that rows of the status table name.
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { GemMgr } from '../../../gems_crafting/gem/gem_mgr';
import { getMainAttr } from '../../../hero/role/stats';
import type { CombatUnit } from '../../fighters/combat_unit';
import { findNeighbours } from '../casting/targets';
import { type Cells, dec, int, perAttack } from '../numbers';
import type { Quantity } from './codes';
import { distanceBetween, type Moment, type Occasion, whoIs } from './moment';
import type { Status } from './status';

type Reader = (unit: CombatUnit, moment: Moment, subKey: string) => number;

/** The keys that name no property. */
const readers: Readonly<Record<Quantity, Reader>> = {
  LVL: unit => unit.level,
  PLV: unit => unit.plevel,
  CD: (_, { skill }) => skill?.def.calcCd(skill.owner) ?? 0,
  COST: (_, { skill }) => skill?.def.getCostRate(skill.owner) ?? 0,
  APS: unit => perAttack(1, unit),
  EQ_RARE: (_, { status }, rare) =>
    status.from.isLeader && int(rare) > 0 ? EquipMgr.inst.getEquipRareAmount(int(rare)) : 0,
  MAIN: unit => getMainAttr(unit.career, unit.getPropDict()),
  VAL: (_, { value }) => value,
  GEM: () => GemMgr.inst.curWear?.getAllGems().length ?? 0,
  DIST: (_, { status, target }) => distanceBetween(status.from, target),
  LOST_HP: unit => (unit.getPropVal('THP') > 0 ? 1 - unit.hp / unit.getPropVal('THP') : 0),
  TAR: unit => unit.getEnemyCountInAtkRange(),
  FRIEND: unit => findNeighbours(unit, Number.POSITIVE_INFINITY).length,
};

export function quantityOf(unit: CombatUnit, key: string, subKey: string, moment: Moment): number {
  const read: Reader | undefined = readers[key as Quantity];
  return read?.(unit, moment, subKey) ?? unit.getPropVal(key, subKey);
}

export function finite(value: number): number {
  return Number.isFinite(value) ? value : 0;
}

/** The factor of everything that a status does. The value in question has no part in it. */
export function calcRate(moment: Moment): number {
  const rows = moment.status.def.row.value_rate;
  return rows.length > 0 ? product(rows, { ...moment, value: 0 }) : 1;
}

/** What one stack of a shield holds; 0 for what is no shield. */
export function calcShieldBase(status: Status, occasion: Occasion): number {
  const { def, owner } = status;
  if (!def.isShield || !owner) return 0;
  const moment = { ...occasion, status, owner, extra: {} };
  return Math.max(0, product([...def.row.shield_value, ...def.row.value_rate], moment));
}

/** A row of [who, key, sub-key, rate]. */
export function calcPropertyRow([who, key, subKey, rate]: Cells, moment: Moment): number {
  return (whoIs(int(who, -1), moment)?.getPropVal(key, subKey) ?? 0) * dec(rate);
}

/** The amount itself, or with a key that many times a property. */
export function calcAmount(unit: CombatUnit, key: string, subKey: string, amount: number): number {
  return key === '' || key === '0' ? amount : unit.getPropVal(key, subKey) * amount;
}

function product(rows: readonly Cells[], moment: Moment): number {
  return rows.reduce((result, row) => result * calcFormulaRow(row, moment), 1);
}

/** Kind 0 is the rate itself, 1 multiplies it by a quantity, 2 by the stacks of a status. */
function calcFormulaRow([who, kind, key, subKey, rate]: Cells, moment: Moment): number {
  const unit = Number.isNaN(int(who, Number.NaN)) ? null : whoIs(int(who), moment);
  if (!unit) return 0;
  switch (int(kind, -1)) {
    case 0:
      return dec(rate);
    case 1:
      return finite(quantityOf(unit, key, subKey, moment) * dec(rate));
    case 2:
      return int(subKey) === 1 ? (unit.getStatus(key)?.depth ?? 0) * dec(rate) : 0;
    default:
      return 0;
  }
}
