import type { RewardListItem } from '../../messages/reward_pb';
import { genUnitUUID } from '../consts';
import type { Entity } from '../world/entity';

/** What lies on the map, for its view. It is only a show: the server has granted the reward already. */
export class DropUnit {
  readonly uuid = genUnitUUID();

  /** Without a reward it is an orb of a rift's progress. */
  constructor(
    readonly entity: Entity,
    readonly rwdItem: RewardListItem | null,
  ) {}
}
