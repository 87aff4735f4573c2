import { ModelBinding, observes } from '../../../framework/binding';
import type { ObservableModel } from '../../../framework/model';
import { Component } from '../../../kit/objects/component';
import { Entity } from '../../world/entity';
import type { Unit } from '../../world/unit_store';

/** The view of a drop, projectile or line: a point on the map, around which it draws. It is bound once. */
export abstract class UnitCom<U extends Unit> extends Component {
  declare protected unit: U;
  declare private onGone: () => void;

  /** `onGone` is called when the unit has left the battle. */
  bind(unit: U, onGone: () => void): void {
    this.unit = unit;
    this.onGone = onGone;
    this.draw();
    ModelBinding.bind(this, this.model);
    ModelBinding.bind(this, unit.entity);
  }

  /** Makes what is seen of the unit. */
  protected abstract draw(): void;

  /** What else it follows. */
  protected get model(): ObservableModel | null {
    return null;
  }

  @observes(() => Entity, 'expired')
  protected leave(expired: boolean): void {
    if (expired) this.onGone();
  }

  protected override cleanUp(): void {
    ModelBinding.unbindAll(this);
    super.cleanUp();
  }
}
