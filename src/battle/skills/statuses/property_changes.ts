// What a status adds to its owner's properties, and to the value in question.
import { getMainAttrKey } from '../../../hero/role/stats';
import { dec, int } from '../numbers';
import { formulaQuantities } from './codes';
import { calcRate, finite, quantityOf } from './formulas';
import type { Moment } from './moment';

/** As an attribute: the result of the status. As a key: the value in question. */
const VAL = 'VAL';
const MAIN = 'MAIN';
const formulasOnly: ReadonlySet<string> = new Set(formulaQuantities);

type Base = (moment: Moment, key: string, subKey: string) => number;

/** By the kind of a row: what its rate is a share of. */
const bases: Readonly<Record<number, Base | undefined>> = {
  0: () => 1,
  1: ofSource,
  2: ({ owner }, id, subKey) => {
    const carried = owner.getStatus(id);
    if (!carried) return 0;
    return int(subKey) === 1 ? carried.depth : 1;
  },
  3: (moment, key, subKey) => moment.value * (key === VAL ? 1 : ofSource(moment, key, subKey)),
  4: (moment, key, subKey) => (key === VAL ? 1 : ofSource(moment, key, subKey)),
};

/** Changes add up for as long as the status lasts. Gives the result. */
export function changeProperties(moment: Moment): number {
  const { status } = moment;
  const rows = status.def.row.trigger_modify;
  if (rows.length === 0) return 0;
  const factor = calcRate(moment);
  let result = 0;
  for (const row of rows) {
    if (row.length !== 7) continue;
    const [attribute, attributeSubKey, kind, key, subKey, rate, cap] = row;
    const base = bases[int(kind, -1)]?.(moment, key, subKey) ?? 0;
    const change = capped(finite(base * dec(rate) * factor), dec(cap));
    if (attribute === VAL) result += change;
    else raise(moment, attribute, attributeSubKey, change);
  }
  return result;
}

/** Nothing for a status that its own action has just ended: nobody would take the change away again. */
function raise({ status }: Moment, attribute: string, subKey: string, change: number): void {
  const { owner } = status;
  const key = owner && attribute === MAIN ? getMainAttrKey(owner.career) : attribute;
  if (key) owner?.tempModifyPropVal(key, attribute === MAIN ? null : subKey, change, status.id);
}

/** Here every quantity is that of whoever gave the status; only the cost is its owner's. */
function ofSource(moment: Moment, key: string, subKey: string): number {
  const { status, owner, skill } = moment;
  if (key === 'CD') return skill?.def.calcCd(status.from) ?? 0;
  if (key === 'COST') return skill?.def.getCostRate(owner) ?? 0;
  return formulasOnly.has(key) ? 0 : quantityOf(status.from, key, subKey, moment);
}

/** A cap above 0 is the most, one below 0 the least. */
function capped(change: number, cap: number): number {
  if (cap === 0) return change;
  return cap > 0 ? Math.min(change, cap) : Math.max(change, cap);
}
