import { formatStr } from '../../core/misc/values';
import type { UnlockFuncId } from '../../features/home/unlock_func_id';
import { UnlockMgr } from '../../features/home/unlock_mgr';
import { Leader } from '../../hero/role/leader';
import type { UI_chk_function1 } from '../../screen_bindings/basic';

/** Until its function opens, the tab takes no touches and tells with which stage it will. */
export function lockTabUntil(tab: UI_chk_function1, func: UnlockFuncId, title: string): void {
  const show = () => {
    const isOpen = UnlockMgr.inst.checkUnlock(func);
    tab.ctr_lock.selectedIndex = isOpen ? 1 : 0;
    tab.touchable = isOpen;
    tab.title = isOpen ? title : formatStr('{0}关解锁', UnlockMgr.inst.getUnlockLevel(func));
  };
  Leader.inst.stage.watchPropImmediate('maxPassedStageId', show, tab);
}
