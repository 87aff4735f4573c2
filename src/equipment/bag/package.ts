import * as role from '../../hero/role';
import * as equip from '../equip';
import { bagItemComPool } from './page/bag_item_com';

/** Brings what the role page is built of; the bag has no package of its own. */
export async function load(): Promise<boolean> {
  if (!(await equip.load()) || !(await role.load())) return false;
  bagItemComPool.init();
  return true;
}
