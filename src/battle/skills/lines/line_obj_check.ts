import { System } from '../../world/component';
import { LineObjComponent } from '../../world/stores';

/** Keeps lines and rays on their fighters, lets rays pulse, and takes away those that have ended. */
export class LineObjCheck extends System {
  step(dt: number): void {
    this.world.getComponent(LineObjComponent).forEach((beam, entity) => {
      beam.update();
      if (beam.step(dt)) this.world.deleteEntity(entity);
    });
  }
}
