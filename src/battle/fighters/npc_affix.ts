import { Data } from '../../core/config/data';
import type { NpcAffixRow } from '../../core/config/rows';
import { random } from '../../framework/random';

/** A trait that a monster has drawn: a name, and passive skills. */
export class NpcAffix {
  constructor(private readonly row: NpcAffixRow) {}

  get name(): string {
    return this.row.name;
  }

  get skillIds(): readonly number[] {
    return this.row.skill;
  }
}

/** So many different ones of those that a monster of this rank may have. */
export function drawAffixIds(rare: number, count: number): number[] {
  if (!(count > 0)) return [];
  const allowed = Data.npc_affix.keys.filter(id => (Data.npc_affix.get(id)?.rare ?? 0) <= rare);
  return random.pick(allowed, count);
}
