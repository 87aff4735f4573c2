import { outside as playerOutside } from '../../core/player/outside';
import { EquipMgr } from './equip_mgr';
import { initEquipTables } from './equip_tables';
import { initRpc } from './pushes';

export { load } from './package';

export function init(): void {
  initEquipTables();
  initRpc();
  playerOutside.equipMgr = EquipMgr.inst;
}
