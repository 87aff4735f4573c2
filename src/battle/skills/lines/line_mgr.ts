import { UnitStore } from '../../world/unit_store';
import type { LineUnit } from './line_unit';

/** The lines and rays of a battle, for its views. */
export class LineMgr extends UnitStore<LineUnit> {}
