import { randomPointInRing } from '../../core/misc/values';
import { ObservableModel, observable } from '../../framework/model';
import { CObjType } from '../consts';
import { CombatObj } from '../world/stores';
import type { CombatUnit } from './combat_unit';
import { enterWorld, stopFighting } from './enter_world';
import { Summon } from './monster';

export interface Summoning {
  /** Row of `npc_config`. */
  readonly npcId: number;
  readonly owner: CombatUnit;
  /** Milliseconds; 0 for no end. */
  readonly remainTime?: number;
  /** The skill that calls it, and how many of its summons the owner may have. */
  readonly skillId?: number;
  readonly cap?: number;
  /** The status that cast the skill: the summon goes with it. */
  readonly statusUuid?: number;
}

/** The summons of both sides. Only one that is killed is seen to die; all others just vanish. */
export class SummonMgr extends ObservableModel {
  /** By uuid, the oldest first. */
  readonly summons = new Map<number, Summon>();
  /** Rises when one comes. */
  @observable accessor sig = 0;

  /** Null when the owner is not in the battle, or the tables do not know the summon. */
  genSummon({
    npcId,
    owner,
    remainTime = 10_000,
    skillId = 0,
    cap = 1,
    statusUuid = 0,
  }: Summoning): Summon | null {
    const { liveEntity, side } = owner;
    const summon = new Summon(owner, remainTime);
    if (!liveEntity || !side || !summon.initWithConfId(npcId, owner.level || 1)) return null;
    summon.fromSkillId = skillId;
    summon.fromStatusUuid = statusUuid;
    if (skillId > 0) this.makeRoom(owner, skillId, cap);
    const record = new CombatObj(summon, CObjType.T_SUMMON, side.sideType);
    enterWorld(record, side, randomPointInRing(liveEntity.position, 40, 80));
    this.summons.set(summon.uuid, summon);
    this.sig++;
    summon.playEnterEffect();
    summon.startCombat();
    return summon;
  }

  /** The oldest give way. */
  private makeRoom(owner: CombatUnit, skillId: number, cap: number): void {
    const kin = this.summonsOf(owner).filter(summon => summon.fromSkillId === skillId);
    for (const { uuid } of kin.slice(0, Math.max(0, kin.length + 1 - cap))) this.onSummonDie(uuid);
  }

  summonsOf(owner: CombatUnit): Summon[] {
    return [...this.summons.values()].filter(summon => summon.owner === owner);
  }

  start(): void {
    for (const summon of this.summons.values()) summon.startCombat();
  }

  syncSummonsByOwner(owner: CombatUnit): void {
    for (const summon of this.summonsOf(owner)) summon.syncFromOwner();
  }

  onSummonDie(uuid: number): void {
    const summon = this.summons.get(uuid);
    if (!summon) return;
    this.summons.delete(uuid);
    summon.onDead();
    summon.entity?.world.deleteEntity(summon.entity);
  }

  onOwnerDeath(owner: CombatUnit): void {
    this.dismiss(summon => summon.owner === owner);
  }

  onOwnerSkillRemoved(owner: CombatUnit, skillId: number): void {
    this.dismiss(summon => summon.owner === owner && summon.fromSkillId === skillId);
  }

  onStatusRemoved(statusUuid: number): void {
    if (statusUuid > 0) this.dismiss(summon => summon.fromStatusUuid === statusUuid);
  }

  private dismiss(goes: (summon: Summon) => boolean): void {
    for (const summon of this.summons.values()) if (goes(summon)) this.onSummonDie(summon.uuid);
  }

  /** Their entities go with the world. */
  destroy(): void {
    const summons = [...this.summons.values()];
    this.summons.clear();
    for (const summon of summons) {
      stopFighting(summon);
      summon.destroy();
    }
    this.sig = 0;
  }
}
