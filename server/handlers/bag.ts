/*
 * Uses up items from the bag and grants what they hold: random draws from a reward table, or
 * entries the player picks from it. Drawn items also count towards a bonus, whose progress stays
 * in role.uses between messages.
 */
import { MessageID } from '../../src/messages/message_id_pb';
import type { Handlers } from '../link/protocol';
import type { Player } from '../player';
import { amount, found, need, refuse } from '../refusal';
import { addCount, countOf } from '../rules/counts';
import { drawTable, granted, item, pay, type Reward } from '../rules/rewards';

/** Uses of an item that bring its certain reward once there are enough of them. */
function bonus(player: Player, id: string, uses: number): Reward[] {
  const { role, tables } = player;
  const [needed, table] = found(tables.item_config.get(id)).bonus_reward;
  if (needed === undefined || table === undefined) return [];
  addCount(role.uses, id, uses);
  // With 10 needed, 7 counted before and 5 used now, the count is 12: one bonus is drawn, 10 are
  // taken off and 2 stay for next time.
  const times = Math.floor(countOf(role.uses, id) / Number(needed));
  addCount(role.uses, id, -times * Number(needed));
  return times > 0 ? drawTable(player, String(table), times) : [];
}

/** The chosen entries of a reward table, by their places in it. */
function choose(player: Player, table: string, places: readonly number[], times: number): Reward[] {
  const rows = found(player.tables[`info_reward_${table}`]);
  return places.map(place => {
    // Places count from 1, so place 1 is keys[0], and a place outside the table is refused.
    const row = found(rows.get(found(rows.keys[place - 1])));
    return { kind: row.type, id: row.item, amount: (row.amount[0] ?? 0) * times };
  });
}

export const bag = {
  [MessageID.C2S_USE_ITEM](player, { ItemId, Amount, SelectIdxs }) {
    const row = found(player.tables.item_config.get(ItemId));
    const times = amount(Amount);
    pay(player, [item(ItemId, times)]);
    if (row.usable === 'REWARD') {
      const drawn = drawTable(player, row.reward, times);
      return granted(player, [...drawn, ...bonus(player, ItemId, times)]);
    }
    if (row.usable !== 'SELECT') refuse();
    // Exactly as many picks as the item allows, and no place twice.
    need(SelectIdxs.length === row.selectable && new Set(SelectIdxs).size === SelectIdxs.length);
    return granted(player, choose(player, row.reward, SelectIdxs, times));
  },
} satisfies Partial<Handlers>;
