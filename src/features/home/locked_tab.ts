import { formatStr } from '../../core/misc/values';
import { Leader } from '../../hero/role/leader';
import type { Button } from '../../kit/controls/button';
import { setOwnPage } from '../../screens/own_members';
import type { UnlockFuncId } from './unlock_func_id';
import { UnlockMgr } from './unlock_mgr';

/** Until its function opens, the tab takes no touches and tells with which stage it will. */
export function lockTabUntil(
  tab: Button,
  func: UnlockFuncId,
  title: string,
  lockedTitle = '{0}关解锁',
): void {
  const show = () => {
    const isOpen = UnlockMgr.inst.checkUnlock(func);
    setOwnPage(tab, 'lock', isOpen ? 1 : 0);
    tab.touchable = isOpen;
    tab.title = isOpen ? title : formatStr(lockedTitle, UnlockMgr.inst.getUnlockLevel(func));
  };
  Leader.inst.stage.watchPropImmediate('maxPassedStageId', show, tab);
}
