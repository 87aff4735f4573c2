/*
 * Builds the set lookup from the tables, then registers the push handlers.
 */
import { initEquipTables } from './equip_tables';
import { initRpc } from './pushes';

export { load } from './package';

export function init(): void {
  initEquipTables();
  initRpc();
}
