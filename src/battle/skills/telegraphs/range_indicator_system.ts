/*
 * Hands expiry to the world's manager, which reads the clock itself.
 */
import { System } from '../../world/component';

/** Lets telegraphs expire. */
export class RangeIndicatorSystem extends System {
  step(): void {
    this.world.rangeIndicatorMgr.update();
  }
}
