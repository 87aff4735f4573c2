// Battles of which the server knows nothing, for tests and measurements of what is seen.
import { Vec2 } from '../../framework/geometry';
import { Leader } from '../../hero/role/leader';
import { CombatType } from '../../messages/battle_pb';
import type { Combat } from '../combat';
import { EnhanceArg } from '../combat_arg';
import { CombatFlow } from '../combat_flow';
import type { Monster } from '../fighters/monster';

export interface Brawl {
  /** Rows of `npc_config`, one for each monster. */
  monsters?: readonly number[];
  rare?: number;
  /** Factors of their life and their damage. */
  life?: number;
  damage?: number;
  map?: number;
  /** How far from the hero they stand, in a ring. */
  distance?: number;
}

/** It goes on until `endBrawl`. */
export function startBrawl(brawl: Brawl = {}): { combat: Combat; monsters: Monster[] } {
  const { monsters: ids = [], rare = 1, life = 1, damage = 0, map = 9999, distance = 200 } = brawl;
  const { level, playerChar } = Leader.inst;
  const enhance = new EnhanceArg({ rwd: 1, mhp: life, bdm: damage, amr: 1 });
  const { reason } = CombatFlow.inst.startLocalCombat({
    type: CombatType.TEST,
    map: { id: map, segVec: [1, 1], ranges: [1], events: [0], ridx: 1, eidx: 1 },
    npc: { mpool: [], bpool: [], levels: [level, level], enhance },
    constraint: { noFinishCheck: true },
    op: { notifyResult: async () => null },
  });
  const { combat } = CombatFlow.inst;
  const centre = playerChar.liveEntity?.pos;
  if (reason || !combat || !centre) throw new Error(`The battle did not begin: ${reason}`);
  const monsters = ids.flatMap((id, index) => {
    const place = centre.add(new Vec2(distance, 0).rotate((2 * Math.PI * index) / ids.length));
    return combat.oside.genMonster(id, place, rare, 1) ?? [];
  });
  for (const monster of monsters) {
    monster.entInView = true;
    combat.oside.addMonster(monster);
  }
  combat.oside.start();
  return { combat, monsters };
}

export function endBrawl(): void {
  CombatFlow.inst.destroyCombat();
}
