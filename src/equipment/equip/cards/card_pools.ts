// Windows borrow their cards: opening one builds none.
import { ObjectPool } from '../../../framework/pool';
import { EquipInfoCom } from './equip_info_com';
import { EquipPreviewCom } from './equip_preview_com';

export const equipInfoComPool = new ObjectPool(10, () => EquipInfoCom.create());
export const equipPreviewComPool = new ObjectPool(10, () => EquipPreviewCom.create());
