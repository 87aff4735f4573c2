/*
 * Finds the titles of a battle, from its type and from the leader's current stage, adventure or
 * rift.
 */
import { formatStr } from '../../../core/misc/values';
import { Leader } from '../../../hero/role/leader';
import { CombatType } from '../../../messages/battle_pb';
import type { Combat } from '../../combat';

const UNKNOWN = '未知关卡';

/** Such a battle never ends by itself. */
export function isTraining(combat: Combat): boolean {
  return combat.oside.constraint.noFinishCheck === true;
}

export function titlesOf(combat: Combat): [short: string, full: string] {
  const { stage, adventure, rift } = Leader.inst;
  // Asked before the type, so a training battle gets this name whatever type it has.
  if (isTraining(combat)) return ['训练场', '训练场'];
  if (combat.type === CombatType.RIFT) return ['幽域', formatStr('幽域{0}层', rift.curRift?.riftId)];
  // Every type but rift and adventure is named after the stage.
  const ground = combat.type === CombatType.ADVENTURE ? adventure.curAdventure : stage.curStage;
  return ground ? [ground.title, ground.titleWithId] : [UNKNOWN, UNKNOWN];
}
