import { System } from '../../world/component';
import { StatusComponent } from '../../world/stores';

/** The heartbeat of all statuses. */
export class StatusHb extends System {
  /** Set while the player chooses a blessing. */
  pause = false;

  step(dt: number): void {
    if (this.pause) return;
    this.world.getComponent(StatusComponent).forEach(statuses => {
      statuses.step(dt);
    });
  }
}
