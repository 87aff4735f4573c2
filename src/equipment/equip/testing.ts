// For tests of the rules: the sample tables with rows of the test's own, and pieces made by hand.
import '../../engine/headless';
import type { TableFile } from '../../core/config/data';
import { readTables, useTables } from '../../core/config/testing';
import type { AffixRecord } from './affix';
import { Equip, type EquipRecord } from './equip';
import { initEquipTables } from './equip_tables';

/** Each own row begins as a copy of the row that its `like` names. */
export function loadTables(own: TableFile = {}): void {
  const all = readTables();
  for (const [name, rows] of Object.entries(own)) {
    for (const [id, row] of Object.entries(rows)) {
      all[name][id] = { ...all[name][String(row.like)], ...row, _id_: Number(id) };
    }
  }
  useTables(all);
  initEquipTables();
}

export function rolled(ConfigId: number, Float = 0, more: Partial<AffixRecord> = {}): AffixRecord {
  return { ConfigId, Float, Idx: 0, RefineCnt: 0, UpgradeCnt: 0, ...more };
}

let lastId = 0;

export function piece(ConfigId: number, more: Partial<EquipRecord> = {}): Equip {
  return Equip.from({ Id: ++lastId, ConfigId, Level: 10, Rare: 1, ...more });
}
