import { TipToaster } from '../framework/tips';
import { CombatType } from '../messages/battle_pb';
import { CombatFlow } from './combat_flow';

export const RIFT_REFUSAL = '霜岚幽域禁止更换装备/技能';

/** The hero stays as he is while he fights in the rift. The player is told so when he tries a change. */
export function refusedInRift(): boolean {
  const inRift = CombatFlow.inst.combat?.type === CombatType.RIFT;
  if (inRift) TipToaster.inst.tip(RIFT_REFUSAL);
  return inRift;
}
