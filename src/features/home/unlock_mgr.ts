import { Data } from '../../core/config/data';
import { formatStr } from '../../core/misc/values';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { TipToaster } from '../../framework/tips';
import { Leader } from '../../hero/role/leader';
import { outside } from './outside';
import { UnlockFuncId } from './unlock_func_id';

/** Functions whose stages no table can change. */
const fixedStages: readonly (readonly [UnlockFuncId, number])[] = [
  [UnlockFuncId.DEPOT, 10],
  [UnlockFuncId.ACTIVITY, 20],
  [UnlockFuncId.ADVENTURE_GOLD, 30],
  [UnlockFuncId.ADVENTURE_DUNGEON, 40],
  [UnlockFuncId.CAMP, 10],
  [UnlockFuncId.EQ_HARDEN, 40],
  [UnlockFuncId.EQ_REFINE, 60],
];

/** Knows with which stage each function opens, and tells the player when one does. */
export class UnlockMgr {
  @singleton static accessor inst: UnlockMgr;

  private readonly stages = new Map<number, number>();
  /** Opened, and not yet announced; 0: none. */
  private pendingFunc = 0;

  constructor() {
    for (const stage of Data.function_unlock.keys) {
      const row = Data.function_unlock.get(stage);
      if (row) this.stages.set(row.page, stage);
    }
    for (const [funcId, stage] of fixedStages) this.stages.set(funcId, stage);
    this.stages.set(UnlockFuncId.BP, this.getUnlockLevel(UnlockFuncId.SHOP));
  }

  /** The stage that has to be passed; 0: none. */
  getUnlockLevel(funcId: number): number {
    return this.stages.get(funcId) ?? 0;
  }

  getUnlockHint(funcId: number): string {
    return formatStr('通过第{0}关开启', this.getUnlockLevel(funcId));
  }

  /** With `showTip` the player reads what he still has to do. */
  checkUnlock(funcId: number, showTip = false): boolean {
    const unlocked = Leader.inst.stage.maxPassedStageId >= this.getUnlockLevel(funcId);
    if (!unlocked && showTip) TipToaster.inst.tip(this.getUnlockHint(funcId));
    return unlocked;
  }

  /** To be called after every report of a stage's battle, with the highest passed stage before and after it. */
  onStageMaxUnlockChanged(oldMax: number, newMax: number): void {
    Logger.log('onStageMaxUnlockChanged', oldMax, newMax);
    const opened = newMax > oldMax ? Data.function_unlock.get(newMax) : undefined;
    if (opened) this.pendingFunc = opened.page;
  }

  /** Announces what a battle has opened, once the player is back on the main window. */
  async showPendingUnlocks(): Promise<void> {
    const funcId = this.pendingFunc;
    if (!funcId || !outside.isHomeShown?.()) return;
    this.pendingFunc = 0;
    await this.debugShowFunctionUnlock(funcId);
  }

  async debugShowFunctionUnlock(funcId: number): Promise<void> {
    try {
      await outside.showFunctionUnlock?.(funcId);
    } catch (error) {
      Logger.warn('show function unlock panel failed', funcId, error);
    }
  }
}

/** For developers, in the console of the page. */
export function testFunctionUnlock(id: unknown): void {
  const funcId = Number(id);
  if (funcId) void UnlockMgr.inst.debugShowFunctionUnlock(funcId);
  else Logger.warn('invalid function unlock id', id);
}
