/*
 * Refreshes the in-view flags in each step from the view rectangle of the hero's fighter, and
 * raises the opposing side's sig at most once a step; without a rectangle the old flags stay.
 */
import type { Combat } from '../combat';
import { SideType } from '../consts';
import { System } from '../world/component';
import { CombatObjComponent } from '../world/stores';

/** Tells each fighter of a rift whether the camera sees it. */
export class CheckInView extends System {
  constructor(private readonly combat: Combat) {
    super(combat.world);
  }

  step(): void {
    const { mside, oside } = this.combat;
    const view = mside.playerChar?.viewRect;
    if (!view) return;
    let changed = false;
    this.world.getComponent(CombatObjComponent).forEach(({ unit, sideType }) => {
      const inView = unit.checkInView(view);
      // Must compare before the next line overwrites the old flag.
      changed ||= sideType === SideType.OP_SIDE && inView !== unit.entInView;
      unit.entInView = inView;
    });
    if (changed) oside.sig++;
  }
}
