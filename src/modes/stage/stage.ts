import { Data } from '../../core/config/data';

/** The number of the test battle, which is no step of the road. */
const TEST_STAGE = 9999;

/** One step of the road through the world, a row of `world_config`. */
export class Stage {
  passed = false;
  /** How many players have passed it. */
  svrTotalPassCnt = 0;

  constructor(
    readonly stageId: number,
    private readonly previous: Stage | undefined,
  ) {}

  isUnlock(): boolean {
    return this.stageId !== TEST_STAGE && (this.previous?.passed ?? true);
  }

  get title(): string {
    return Data.world_config.get(this.stageId)?.name ?? '';
  }

  get titleWithId(): string {
    return `${this.stageId}.${this.title}`;
  }

  /** The resource path of its ground; "" for none. */
  get map(): string {
    const mapId = Data.world_config.get(this.stageId)?.map;
    return (mapId && Data.map_config.get(mapId)?.res) || '';
  }
}
