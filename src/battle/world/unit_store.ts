import { ObservableModel, observable } from '../../framework/model';
import type { Entity } from './entity';

/** What a view draws of a projectile, line or drop. */
export interface Unit {
  readonly uuid: number;
  readonly entity: Entity;
}

/** The units of one kind, each for as long as its entity lives. */
export class UnitStore<U extends Unit> extends ObservableModel {
  readonly units = new Map<number, U>();
  /** Rises when a unit comes. That one goes, its entity tells. */
  @observable accessor sig = 0;

  add(unit: U): void {
    this.units.set(unit.uuid, unit);
    unit.entity.watchProp('expired', () => this.units.delete(unit.uuid));
    this.sig++;
  }

  destroy(): void {
    this.units.clear();
    this.sig = 0;
  }
}
