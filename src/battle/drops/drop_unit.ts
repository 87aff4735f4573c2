import { ObservableModel, observable } from '../../framework/model';
import type { RewardListItem } from '../../messages/reward_pb';
import { genUnitUUID } from '../consts';
import type { Entity } from '../world/entity';

/** Drops that are no reward. */
const SpDropId = { SP_DROP_ID_RIFT_PRO: 'rift_pro' } as const;

/** What lies on the map, for its view. It is only a show: the server has granted the reward already. */
export class DropUnit extends ObservableModel {
  readonly uuid = genUnitUUID();
  @observable accessor rwdId: string = SpDropId.SP_DROP_ID_RIFT_PRO;

  /** Without a reward it is an orb of a rift's progress. */
  constructor(
    readonly entity: Entity,
    readonly rwdItem: RewardListItem | null,
  ) {
    super();
    if (rwdItem) this.rwdId = rwdItem.Id;
  }
}
