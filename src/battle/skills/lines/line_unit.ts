import { ObservableModel, observable } from '../../../framework/model';
import { genUnitUUID } from '../../consts';
import type { Entity } from '../../world/entity';
import type { LineObj } from './line_obj';

/** A line or ray as its view draws it. */
export class LineUnit extends ObservableModel {
  readonly uuid = genUnitUUID();
  /** Its start. */
  @observable accessor fx = 0;
  @observable accessor fy = 0;
  /** Radians. */
  @observable accessor rot = 0;
  /** Length and width; with a width of 0 the clip keeps its own. */
  @observable accessor l = 0;
  @observable accessor w = 0;

  constructor(
    readonly obj: LineObj,
    readonly entity: Entity,
    readonly lineEff: string,
  ) {
    super();
  }
}
