// What the equipment tables say, looked up the other way round or read with care.
import { Data } from '../../core/config/data';
import type { EquipConfigRow, EquipTypeRow } from '../../core/config/rows';
import { HashDict } from '../../framework/containers';
import { Career } from '../../hero/role/career';
import { LEGENDARY } from './rarities';

/** The kinds of pieces that make up each set, in ascending order. */
export const eqSetId2EqConfIds = new HashDict<number, number[]>();

export function initEquipTables(): void {
  eqSetId2EqConfIds.clear();
  for (const id of Data.equip_config.keys) {
    const set = Data.equip_config.get(id)?.set;
    if (set) eqSetId2EqConfIds.setValue(set, [...(eqSetId2EqConfIds.getValue(set) ?? []), id]);
  }
}

/** One kind of piece: its row and that of its type. */
export interface EquipKind {
  readonly config: EquipConfigRow;
  readonly type: EquipTypeRow;
}

export function kindOf(confId: number): EquipKind | undefined {
  const config = Data.equip_config.get(confId);
  const type = config && Data.equip_type.get(config.type);
  return config && type && { config, type };
}

/** Who may use it; empty: everybody. */
export function careersOf({ config, type }: EquipKind): readonly number[] {
  if (config.class.length === 0) return type.clast;
  if (type.clast.length === 0) return config.class;
  return type.clast.filter(career => config.class.includes(career));
}

export function fitsCareer(kind: EquipKind, career: number): boolean {
  const careers = careersOf(kind);
  return careers.length === 0 || careers.includes(career);
}

/** The kinds that the collection counts, in the order of the table. */
export function legendaryKinds(): EquipKind[] {
  return Data.equip_config.keys
    .flatMap(id => kindOf(id) ?? [])
    .filter(kind => kind.config.rare[0] >= LEGENDARY);
}

const ID_MEMBERS = ['id', 'affix', 'confId', 'ConfigId'];

/** The affixes that a cell of `equip_config` names for this career, or without one for any. */
export function readAffixIds(cell: unknown, career: number = Career.NONE): number[] {
  const entries: readonly unknown[] = Array.isArray(cell) ? cell : [cell];
  return entries.flatMap(entry => readEntry(entry, career)).filter(id => id > 0);
}

function readEntry(entry: unknown, career: number): number[] {
  if (typeof entry === 'number') return [entry];
  if (typeof entry === 'string') return entry.split(/[|,;]/).map(part => Number.parseInt(part, 10));
  if (Array.isArray(entry)) {
    const [id, owner] = entry;
    if (typeof owner !== 'number' || !(owner in Career)) return readAffixIds(entry, career);
    const isAnybodys = owner === Career.NONE || career === Career.NONE;
    return isAnybodys || owner === career ? readEntry(id, career) : [];
  }
  if (typeof entry !== 'object' || entry === null) return [];
  return readEntry(ID_MEMBERS.map(member => Reflect.get(entry, member)).find(Boolean), career);
}
