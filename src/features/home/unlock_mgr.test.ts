import { beforeEach, expect, test, vi } from 'vitest';
import { useTables } from '../../core/config/testing';
import { TipToaster } from '../../framework/tips';
import { Leader } from '../../hero/role/leader';
import { outside } from './outside';
import { UnlockFuncId as Func } from './unlock_func_id';
import { UnlockMgr } from './unlock_mgr';

const tip = vi.spyOn(TipToaster.inst, 'tip').mockImplementation(() => {});
const announced: number[] = [];
let homeShown = true;

beforeEach(() => {
  // The keys are stages and `page` is the function. DEPOT has stage 7 here, but the fixed stage 10
  // is set later in the constructor and wins.
  const function_unlock = { 3: { page: Func.EXPLORE }, 5: { page: Func.SHOP }, 7: { page: Func.DEPOT } };
  useTables({ function_unlock });
  Leader.resetInst();
  UnlockMgr.inst = new UnlockMgr();
  announced.length = 0;
  homeShown = true;
  tip.mockClear();
  outside.isHomeShown = () => homeShown;
  outside.showFunctionUnlock = async funcId => void announced.push(funcId);
});

// BP has no row of its own: it takes the 5 of SHOP.
test.each([
  { func: Func.SHOP, stage: 5 },
  { func: Func.BP, stage: 5 },
  { func: Func.DEPOT, stage: 10 },
  { func: Func.EQ_REFINE, stage: 60 },
])('function $func opens with stage $stage', ({ func, stage }) => {
  Leader.inst.stage.maxPassedStageId = stage - 1;
  expect(UnlockMgr.inst.checkUnlock(func, true)).toBe(false);
  expect(tip.mock.calls).toEqual([[`通过第${stage}关开启`]]);
  Leader.inst.stage.maxPassedStageId = stage;
  expect(UnlockMgr.inst.checkUnlock(func, true)).toBe(true);
  // Still one call, since a check that passes gives no tip.
  expect(tip).toHaveBeenCalledOnce();
});

test('a function without a stage is always open', () => {
  expect(UnlockMgr.inst.checkUnlock(Func.EQ_AUTO_SPLIT, true)).toBe(true);
});

test('what a battle opens is announced once, when the player is back on the main window', async () => {
  const manager = UnlockMgr.inst;
  manager.onStageMaxUnlockChanged(2, 3);
  // No rise from 3 to 3, so EXPLORE stays pending from the call before.
  manager.onStageMaxUnlockChanged(3, 3);
  homeShown = false;
  await manager.showPendingUnlocks();
  expect(announced).toEqual([]);
  homeShown = true;
  await manager.showPendingUnlocks();
  await manager.showPendingUnlocks();
  expect(announced).toEqual([Func.EXPLORE]);
});
