// Whether a status acts at its moment, and the order of what it does then.
import { logError } from '../../../framework/callbacks';
import { random } from '../../../framework/random';
import { StEffectTiming } from '../../../hero/skill/consts';
import { int } from '../numbers';
import {
  castSkills,
  changeCooldowns,
  changeLife,
  changeResources,
  changeStatuses,
  move,
  tint,
} from './actions';
import { calcAmount } from './formulas';
import type { Moment } from './moment';
import { changeProperties } from './property_changes';

/** Odds are so many in this. */
const CERTAIN = 10_000;

export function trigger(moment: Moment): number {
  const { status, owner } = moment;
  const { def } = status;
  // What it does may bring its own moment about: damage that answers damage must come to an end.
  if (owner.actingStatuses.has(def.id) || !def.conditions.every(holds => holds(moment))) return 0;
  // Bad luck costs the cooldown too.
  if (def.maxCd > 0) status.cd = def.maxCd;
  if (!isLucky(moment)) return 0;

  owner.actingStatuses.add(def.id);
  try {
    return act(moment);
  } finally {
    owner.actingStatuses.delete(def.id);
  }
}

function act(moment: Moment): number {
  moment.owner.tryPlayStatusEff(moment.status, StEffectTiming.EFF);
  safely(changeLife, moment);
  const result = changeProperties(moment);
  safely(castSkills, moment);
  changeResources(moment);
  changeCooldowns(moment);
  move(moment);
  tint(moment);
  changeStatuses(moment);
  return result;
}

/** Odds that come to nothing are no odds: the status always acts. */
function isLucky({ status, owner }: Moment): boolean {
  let chance = 0;
  for (const [key, subKey, rate] of status.def.row.trigger_odd)
    chance += calcAmount(owner, key, subKey, int(rate));
  return chance <= 0 || random.next() * CERTAIN <= chance;
}

/** For actions that reach far into the battle: a failure there does not cost the others. */
function safely(action: (moment: Moment) => void, moment: Moment): void {
  try {
    action(moment);
  } catch (error) {
    logError(error);
  }
}
