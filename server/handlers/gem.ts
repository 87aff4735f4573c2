/*
 * Handles the gems of a role: wearing them in slots, upgrading them, taking them apart and opening
 * new slots. Gems stay in one list on the role, and place 0 marks a loose one, so wearing and
 * taking out just rewrite place and slot. Upgrading and taking apart share `price`, which makes a
 * refund equal to what was paid. Most handlers first check that gems are unlocked for the player.
 */
import { MessageID } from '../../src/messages/message_id_pb';
import type { Handlers } from '../link/protocol';
import type { Player } from '../player';
import { found, need } from '../refusal';
import { bestGems } from '../rules/best_gems';
import { gemFits, gemIn, gemMessage, gemRarity, goTogether, isOpen, levelCell, slots } from '../rules/gems';
import { announceUpgradedGem } from '../rules/news';
import { Res } from '../rules/resources';
import { granted, pay, type Reward, readParts, resource } from '../rules/rewards';
import { needUnlocked } from '../rules/unlocks';
import type { Gem } from '../store/records';

/**
 * Ids are bigint in messages and numbers in the store, so without the conversion the strict
 * comparison would never match.
 */
const gemOf = ({ role }: Player, target: { Id: bigint } | undefined): Gem =>
  found(role.gems.find(gem => gem.id === Number(target?.Id ?? 0)));

function putInto(gem: Gem, pos: number, idx: number): void {
  gem.pos = pos;
  gem.slot = idx;
}

const takeOut = (gem: Gem): void => putInto(gem, 0, 0);

function goesInto(player: Player, gem: Gem, pos: number, idx: number): boolean {
  const { role, tables } = player;
  const replaced = gemIn(role, pos, idx);
  // The gem to be replaced does not count, so a gem may take the slot of its own kind. The new gem
  // has to be loose, or it would be compared with itself.
  const others = role.gems.filter(other => other.pos > 0 && other !== replaced);
  return (
    isOpen(role, pos, idx) &&
    gemFits(tables, gem, pos) &&
    others.every(other => goTogether(tables, gem, other))
  );
}

/**
 * The price of going from `level` to the next one.
 */
const price = ({ tables }: Player, gem: Gem, level: number): Reward[] => [
  resource(Res.gemEnergy, levelCell(tables, gem, 'res', level)),
  resource(Res.gemEssence, levelCell(tables, gem, 'cost', level)),
];

/** An upgraded gem goes back to what it was found as; another one is destroyed. */
function takeApart(player: Player, gem: Gem): Reward[] {
  const { role, tables } = player;
  if (gem.level === gem.origin) {
    role.gems = role.gems.filter(other => other !== gem);
    return [
      resource(Res.gemEnergy, levelCell(tables, gem, 'eng')),
      resource(Res.gemEssence, levelCell(tables, gem, 'elite')),
    ];
  }
  const paid: Reward[] = [];
  // A gem found at level 1 and now at 3 gives back the prices of levels 1 and 2. The level is
  // reset after the loop, which still needs it as its end.
  for (let level = gem.origin; level < gem.level; level++) paid.push(...price(player, gem, level));
  gem.level = gem.origin;
  return paid;
}

const isLoose = (gem: Gem): boolean => gem.pos === 0 && !gem.locked;

export const gem = {
  [MessageID.C2S_FETCH_ROLE_GEM]: ({ role }) => ({
    Gems: role.gems.filter(({ pos }) => pos === 0).map(gemMessage),
  }),

  [MessageID.C2S_CHANGE_GEM](player, { Pos, PosIdx, Gem: target }) {
    needUnlocked(player, 'gem');
    const { role } = player;
    const replaced = gemIn(role, Pos, PosIdx);
    if (target) {
      const gem = gemOf(player, target);
      need(gem.pos === 0 && goesInto(player, gem, Pos, PosIdx));
      if (replaced) takeOut(replaced);
      putInto(gem, Pos, PosIdx);
    } else {
      need(Pos > 0);
      takeOut(found(replaced));
    }
  },

  [MessageID.C2S_AUTO_CHANGE_GEM](player) {
    needUnlocked(player, 'gem');
    const best = bestGems(player);
    // Without a result the worn gems stay as they are.
    if (!best) return;
    // Every gem comes out before the first goes in. In a single pass, a gem already placed could
    // be taken out again.
    for (const gem of player.role.gems) takeOut(gem);
    for (const [slot, gem] of best) putInto(gem, slot.pos, slot.idx);
  },

  [MessageID.C2S_LOCK_GEM](player, { Gem: target, Lock }) {
    gemOf(player, target).locked = Lock;
  },

  [MessageID.C2S_SET_GEM_NOT_NEW](player, target) {
    gemOf(player, target).isNew = false;
  },

  [MessageID.C2S_UPGRADE_GEM](player, { MainGem }) {
    needUnlocked(player, 'gem');
    const gem = gemOf(player, MainGem);
    // The last row of the table is the highest level, and from there the request is refused.
    need(player.tables.gem_level_new.get(gem.level + 1));
    // The price depends on the present level, so it has to be paid before the level goes up.
    pay(player, price(player, gem, gem.level));
    gem.level += 1;
    announceUpgradedGem(player, gem);
  },

  [MessageID.C2S_DISASSEMBLE_GEM](player, { MaterialGems }) {
    needUnlocked(player, 'gem');
    // Ids that name the same gem collapse into one entry, so no gem is paid out twice.
    const gems = new Set(MaterialGems.map(target => gemOf(player, target)));
    // A lock keeps a gem from being destroyed, not from going back.
    need(gems.size > 0 && [...gems].every(gem => isLoose(gem) || (gem.pos === 0 && gem.level > gem.origin)));
    return granted(
      player,
      [...gems].flatMap(gem => takeApart(player, gem)),
    );
  },

  [MessageID.C2S_BATCH_DISASSEMBLE_GEM](player, { Rares }) {
    needUnlocked(player, 'gem');
    const { role, tables } = player;
    // Upgraded gems are left alone here, so each gem this request takes is destroyed and none
    // merely goes back to its found level.
    const gems = role.gems.filter(
      gem => isLoose(gem) && gem.level === gem.origin && Rares.includes(gemRarity(tables, gem)),
    );
    return granted(
      player,
      gems.flatMap(gem => takeApart(player, gem)),
    );
  },

  [MessageID.C2S_UNLOCK_SLOT_GEM](player, { SlotId }) {
    needUnlocked(player, 'gem');
    const { role, tables } = player;
    need(slots.some(({ id }) => id === SlotId) && !role.openSlots.includes(SlotId));
    // The price follows the number of slots unlocked so far, not the slot that was chosen.
    pay(player, readParts(found(tables.jeweler_level.get(role.slotLevel + 1)).cost));
    role.slotLevel += 1;
    role.openSlots.push(SlotId);
  },
} satisfies Partial<Handlers>;
