// Lists of pieces, and the pool that they all take their cells from.
import { ObjectPool } from '../../../framework/pool';
import type { List } from '../../../kit/lists/list';
import type { KitObject } from '../../../kit/objects/object';
import type { Equip } from '../equip';
import { EquipItemCom } from './equip_item_com';

/** A list waits this long for further changes before it is filled anew. */
export const REFILL_DELAY_MS = 100;

export const equipItemComPool = new ObjectPool(100, () => EquipItemCom.create());

/** Only the cells in view exist. */
export function fillEquipList(list: List, pieces: readonly Equip[], onClick: (piece: Equip) => void): void {
  list.pool = equipItemComPool;
  list.virtual = true;
  list.renderItem = (index, cell: EquipItemCom) => {
    cell.bindEquip(pieces[index]);
    cell.clickCb = onClick;
  };
  list.itemCount = pieces.length;
}

/**
 * Shows the note of a list that has nothing to show, or else the empty places that the package has laid behind it.
 * They stand still, so they go when it can move.
 */
export function showVacancy(list: List, note: KitObject, isEmpty = list.itemCount === 0): void {
  note.visible = isEmpty;
  const blanks = list.parent?.child('_blanks');
  if (blanks) blanks.visible = !isEmpty && (list.scroll?.contentHeight ?? 0) <= list.height;
}
