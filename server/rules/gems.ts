// Gems: the slots that hold them, which of them can be worn together, and how the client sees them.
import type { MessageInitShape } from '@bufbuild/protobuf';
import type { Tables } from '../../src/core/config/data';
import type { GemSchema } from '../../src/messages/gem_pb';
import type { Player } from '../player';
import { found } from '../refusal';
import type { Gem, Role } from '../store/records';
import { pick } from './chance';

export const LEGENDARY = 5;

/** Slots of the positions 1 to 13. */
const slotCounts = [3, 3, 2, 2, 3, 2, 3, 2, 2, 2, 2, 2, 2];

export interface Slot {
  id: number;
  pos: number;
  idx: number;
}

export const slots: readonly Slot[] = slotCounts
  .flatMap((count, i) => Array.from({ length: count }, (_, idx) => ({ pos: i + 1, idx: idx + 1 })))
  .map((slot, i) => ({ id: i + 1, ...slot }));

/** The first slots of the main hand and of the chest. */
export const firstSlots = slots
  .filter(({ pos, idx }) => idx === 1 && (pos === 1 || pos === 5))
  .map(s => s.id);

const gemType = (gem: Pick<Gem, 'config'>): number => Math.floor(gem.config / 100);

export const gemRarity = (tables: Tables, gem: Gem): number => found(tables.gem_config.get(gem.config)).rare;

export function gemFits(tables: Tables, gem: Gem, pos: number): boolean {
  const { pos: fitting } = found(tables.gem_config.get(gem.config));
  return fitting[0] === -1 || fitting.includes(pos);
}

export const isOpen = (role: Role, pos: number, idx: number): boolean =>
  slots.some(slot => slot.pos === pos && slot.idx === idx && role.openSlots.includes(slot.id));

/** Whether the career can use what the affix gives. */
export function serves(tables: Tables, affix: number, career: number): boolean {
  const careers = tables.gem_random_affix.get(affix)?.class ?? [];
  return careers.length === 0 || careers.includes(career);
}

export const gemIn = (role: Role, pos: number, idx: number): Gem | undefined =>
  role.gems.find(gem => gem.pos === pos && gem.slot === idx);

/** One gem of each type and affix, and of each type one legendary affix. */
export function goTogether(tables: Tables, gem: Gem, worn: Gem): boolean {
  if (gemType(gem) !== gemType(worn)) return true;
  if (gem.affix === worn.affix) return false;
  return gemRarity(tables, gem) < LEGENDARY || gemRarity(tables, worn) < LEGENDARY;
}

/** A cell of the gem's level row for its rarity: "res", "cost", "eng", "elite" or "echo". */
export function levelCell(
  tables: Tables,
  gem: Gem,
  cell: 'res' | 'cost' | 'eng' | 'elite' | 'echo',
  level = gem.level,
): number {
  const row = found(tables.gem_level_new.get(level)) as unknown as Record<string, number>;
  return row[`${cell}${gemRarity(tables, gem)}`] ?? 0;
}

export function echoValue(tables: Tables, role: Role): number {
  return role.gems.filter(gem => gem.pos > 0).reduce((sum, gem) => sum + levelCell(tables, gem, 'echo'), 0);
}

/** Its affix is one that the hero can use, if none is given. */
export function newGem(player: Player, config: number, affix?: number): Gem {
  const { role, tables, random } = player;
  const { rare } = found(tables.gem_config.get(config));
  const fitting = tables.gem_random_affix.keys.filter(id => {
    const row = found(tables.gem_random_affix.get(id));
    return (
      row.gem_type.includes(gemType({ config })) &&
      row.gem_rare.includes(rare) &&
      serves(tables, id, role.career)
    );
  });
  return {
    id: player.newId(),
    config,
    level: 1,
    origin: 1,
    affix: affix ?? found(pick(random, fitting)),
    pos: 0,
    slot: 0,
    locked: false,
    isNew: true,
  };
}

export function dropGem(player: Player, rare: number): Gem {
  const { tables, random } = player;
  const kinds = tables.gem_config.keys.filter(id => tables.gem_config.get(id)?.rare === rare);
  return newGem(player, found(pick(random, kinds)));
}

export function gemMessage(gem: Gem): MessageInitShape<typeof GemSchema> {
  return {
    Id: BigInt(gem.id),
    ConfigId: gem.config,
    Level: gem.level,
    OriginLevel: gem.origin,
    Amount: 1,
    Lock: gem.locked,
    IsNew: gem.isNew,
    Affixs: [{ ConfigId: gem.affix }],
  };
}
