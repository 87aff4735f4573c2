/*
 * Puts drops on the map and lets an ending wait for them without being held up for long. Those who
 * wait share one promise, which awakeWaiting settles; otherwise the time limit ends the wait.
 */
import { Deferred } from '../../framework/async';
import type { RewardListItem } from '../../messages/reward_pb';
import type { CombatUnit } from '../fighters/combat_unit';
import type { Point } from '../world/entity';
import { DropObjComponent } from '../world/stores';
import { UnitStore } from '../world/unit_store';
import type { World } from '../world/world';
import { DropObj } from './drop_obj';
import { DropUnit } from './drop_unit';

const LONGEST_WAIT_MS = 2000;

/** The drops on the map. */
export class DropMgr extends UnitStore<DropUnit> {
  private allArrived: Deferred | null = null;

  constructor(private readonly world: World) {
    super();
  }

  /** Lets a reward fall, or without one an orb of progress. */
  drop(reward: RewardListItem | null, at: Point, hero: CombatUnit): void {
    const entity = this.world.createEntity(at.x, at.y);
    const motion = new DropObj(entity, hero);
    entity.addComponent(DropObjComponent, motion);
    // Not awaited: the motion runs on by itself, while the drop enters the store at once.
    void motion.fall();
    this.add(new DropUnit(entity, reward));
  }

  /** Ends when all have arrived, or after two seconds. */
  async startWaitUnits(): Promise<void> {
    if (this.units.size === 0) return;
    this.allArrived ??= new Deferred();
    await Promise.race([this.allArrived.promise, this.world.waitTime(LONGEST_WAIT_MS)]);
  }

  awakeWaiting(): void {
    // Cleared after resolving, or the next wait would find the settled promise and end at once.
    this.allArrived?.resolve();
    this.allArrived = null;
  }
}
