import { DIZZY } from '../consts';
import { countDown } from '../numbers';
import type { Status } from './status';

/** Lets the statuses of a fighter in battle age, and those with a period act. */
export class StCtrl {
  /** He is stunned. */
  dizzy = false;
  private readonly sts = new Map<string, Status>();
  /** Those for which time matters. The list is replaced and never changed, since steps add and remove statuses. */
  private timed: readonly Status[] = [];

  canCast(): boolean {
    return !this.dizzy;
  }

  getSt(id: string): Status | undefined {
    return this.sts.get(id);
  }

  /** Also for one that it holds already: unless that has a period, it may act again at once. */
  addSt(status: Status): void {
    if (!status.def.isInterval) status.cd = 0;
    this.sts.set(status.id, status);
    this.onChanged();
  }

  /** Without `runDel` it is only forgotten here. */
  delSt(id: string, runDel = true): void {
    const status = this.sts.get(id);
    if (!status) return;
    this.sts.delete(id);
    this.onChanged();
    if (runDel) status.del();
  }

  step(dt: number): void {
    for (const status of this.timed) {
      if (status.owner && status.def.maxDu > 0) this.age(status, dt);
      if (status.owner && status.def.maxCd > 0) this.coolDown(status, dt);
    }
  }

  private age(status: Status, dt: number): void {
    status.du = countDown(status.du, dt);
    if (status.du === 0) this.delSt(status.id);
  }

  /** A period begins anew whether or not conditions and odds let the status act. */
  private coolDown(status: Status, dt: number): void {
    if (status.cd > 0) {
      status.cd = countDown(status.cd, dt);
    } else if (status.def.isInterval) {
      status.interval();
      status.cd = status.maxCd;
    }
  }

  private onChanged(): void {
    this.dizzy = this.sts.has(DIZZY);
    this.timed = [...this.sts.values()].filter(({ def }) => def.maxDu > 0 || def.maxCd > 0);
  }
}
