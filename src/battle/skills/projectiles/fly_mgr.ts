import { UnitStore } from '../../world/unit_store';
import type { FlyUnit } from './fly_unit';

/** The projectiles of a battle, for its views. */
export class FlyMgr extends UnitStore<FlyUnit> {}
