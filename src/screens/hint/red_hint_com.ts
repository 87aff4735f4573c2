/*
 * Joins two sources in one dot: the counts of HintMgr decide `visible`, the hero's passed stage
 * decides `alpha`, so neither undoes the other. Whenever ids are added or removed, or one of their
 * counts changes, `evaluate` looks at all ids afresh.
 */
import { UnlockMgr } from '../../features/home/unlock_mgr';
import { Leader } from '../../hero/role/leader';
import type { StageMgr } from '../../modes/stage/stage_mgr';
import { UI_redhint } from '../../screen_bindings/basic';
import { HintMgr } from './hint_mgr';

/** A red dot: seen while any of its hints counts something, and not before its function is open. */
export class RedHintCom extends UI_redhint {
  private hintTypes: readonly number[] = [];
  private onStatus: ((shown: boolean) => void) | null = null;
  private unlockStage = 0;
  /** Watched while the dot waits for a function. */
  private stageMgr: StageMgr | null = null;

  addHintType(id: number, funcId = 0): void {
    this.addHintTypes([id], funcId);
  }

  addHintTypes(ids: readonly number[], funcId = 0): void {
    if (this.disposed) return;
    this.hintTypes = [...new Set([...this.hintTypes, ...ids])];
    // Not called back at once, as `evaluate` runs below for all ids together.
    for (const id of ids) HintMgr.inst.addHintListener(id, this.evaluate, this, false);
    // The last call decides for the whole dot: without a function it also ends the wait for an
    // earlier one.
    this.waitForFunction(funcId);
    this.evaluate();
  }

  removeHintType(id: number): void {
    if (this.hintTypes.includes(id)) this.removeHints([id]);
  }

  removeAllHint(): void {
    this.removeHints(this.hintTypes);
  }

  /** Calls back with every look at the hints, also when nothing has changed. */
  hookOnStatusChange(callback: (shown: boolean) => void): void {
    this.onStatus = callback;
  }

  protected override cleanUp(): void {
    this.waitForFunction(0);
    // Before the hints are removed, or their last `evaluate` would still tell the callback false.
    this.onStatus = null;
    this.removeAllHint();
    super.cleanUp();
  }

  private removeHints(ids: readonly number[]): void {
    for (const id of ids) HintMgr.inst.removeHintListener(id, this.evaluate, this);
    this.hintTypes = this.hintTypes.filter(id => !ids.includes(id));
    this.evaluate();
  }

  private evaluate(): void {
    const shown = this.hintTypes.some(id => HintMgr.inst.getHint(id) > 0);
    this.visible = shown;
    this.onStatus?.(shown);
  }

  private waitForFunction(funcId: number): void {
    // The old watch goes first, or it would compare with the new function's stage.
    this.stageMgr?.unwatchProp('maxPassedStageId', this.showFunction, this);
    this.stageMgr = null;
    this.unlockStage = funcId > 0 ? UnlockMgr.inst.getUnlockLevel(funcId) : 0;
    this.alpha = 1;
    if (this.unlockStage === 0) return;
    this.stageMgr = Leader.inst.stage;
    this.stageMgr.watchPropImmediate('maxPassedStageId', this.showFunction, this);
  }

  private showFunction(passedStage: number): void {
    // With an unlock stage of 30, 29 gives 0 and 30 gives 1.
    this.alpha = passedStage >= this.unlockStage ? 1 : 0;
  }
}
