// The gems that the game chooses for a player who wants the best of them worn.
import type { Tables } from '../../src/core/config/data';
import type { Player } from '../player';
import type { Gem, Role } from '../store/records';
import { gemFits, gemRarity, goTogether, type Slot, serves, slots } from './gems';

/** Grows like the gem's share of the combat value. */
const worth = (tables: Tables, gem: Gem): number => gem.level ** 2 * (1 + gemRarity(tables, gem));

const total = (tables: Tables, gems: readonly Gem[]): number =>
  gems.reduce((sum, gem) => sum + worth(tables, gem), 0);

/** The open slots that the gem fits, first the one that it is in. */
function slotsFor(tables: Tables, role: Role, gem: Gem): Slot[] {
  const isOwn = ({ pos, idx }: Slot) => Number(gem.pos === pos && gem.slot === idx);
  return slots
    .filter(({ id, pos }) => role.openSlots.includes(id) && gemFits(tables, gem, pos))
    .sort((a, b) => isOwn(b) - isOwn(a));
}

/**
 * The gems with the highest combat value that can be worn, by their slots; null when the worn ones have a higher one.
 * What the career cannot use is never put in, and gives way to an equal that it can use.
 */
export function bestGems({ role, tables }: Player): ReadonlyMap<Slot, Gem> | null {
  const chosen = new Map<Slot, Gem>();
  /** Gems chosen before make room, if there are other slots for them. */
  const place = (gem: Gem, tried = new Set<Slot>()): boolean =>
    slotsFor(tables, role, gem).some(slot => {
      if (tried.has(slot)) return false;
      tried.add(slot);
      const other = chosen.get(slot);
      if (other && !place(other, tried)) return false;
      chosen.set(slot, gem);
      return true;
    });

  const worn = role.gems.filter(gem => gem.pos > 0);
  const useful = role.gems.filter(gem => serves(tables, gem.affix, role.career));
  // Of equal gems the first is taken.
  const candidates = new Set([...worn.filter(gem => useful.includes(gem)), ...useful, ...worn]);
  for (const gem of [...candidates].sort((a, b) => worth(tables, b) - worth(tables, a))) {
    if ([...chosen.values()].every(other => goTogether(tables, gem, other))) place(gem);
  }
  // A legendary gem with a common affix, which a developer can make, bars more than it is worth.
  return total(tables, [...chosen.values()]) < total(tables, worn) ? null : chosen;
}
