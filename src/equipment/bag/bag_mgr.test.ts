/*
 * Feeds a new bag with item records, and checks what it lists and which counts it reports to a
 * watcher.
 */
import { create } from '@bufbuild/protobuf';
import { expect, test } from 'vitest';
import { ItemDataSchema } from '../../messages/item_pb';
import { loadTables } from '../equip/testing';
import { BagMgr } from './bag_mgr';

const owning = (Id: string, Amount: number) => create(ItemDataSchema, { Id, Amount });

test('lists what is owned; an item outside the table comes only by push, and a new role begins anew', async () => {
  loadTables();
  const bag = new BagMgr();
  const listed = () => bag.getCollectedItems().map(({ id }) => id);
  const counts: number[] = [];
  bag.watchProp('collectedCnt', count => counts.push(count));

  bag.init([owning('CL0001', 3), owning('BX0001', 1), owning('X9', 1)]);
  for (const [id, amount] of [
    ['CL0001', 5],
    ['BX0001', 0],
    ['X9', 1],
    ['X10', 1],
  ] as const) {
    bag.updateItem(owning(id, amount));
  }
  // The first X9 is ignored, which makes 2. Going from 3 to 5 pieces reports nothing, losing the
  // box makes 1, and X9 and X10 make 2 and 3. Neither has a row, so both sort as 0, and by id X10
  // comes before X9.
  expect([listed(), counts]).toEqual([
    ['X10', 'X9', 'CL0001'],
    [2, 1, 2, 3],
  ]);

  bag.init([owning('BX0004', 1)]);
  expect([listed(), bag.getItemUseInfo('BX0004')?.bonusCnt, bag.getItemUseInfo('BX0001')]).toEqual([
    ['BX0004'],
    10,
    undefined,
  ]);
});
