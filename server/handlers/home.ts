/*
 * Redeems gift codes and runs developer commands. A gift code is looked up, checked against the
 * account's lasting counts and paid out as a reward. A command line is cut into words, of which
 * the first picks an entry of the commands table and the rest become its arguments. Those entries
 * check their arguments with need or found before they change the player.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { ResType2Info } from '../../src/core/player/res_type';
import type { ExchangeCodeReplySchema } from '../../src/messages/home_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import type { Handlers } from '../link/protocol';
import type { Player } from '../player';
import { found, need, refuse } from '../refusal';
import { addCount, countOf } from '../rules/counts';
import { newPiece } from '../rules/pieces';
import { Res } from '../rules/resources';
import { grant, granted, item, readReward, resource, takePiece } from '../rules/rewards';
import { passStage } from './stage';

const codes: Readonly<Record<string, string>> = { SAMPLE: 'resource:2:100' };
const WRONG_CODE = 1;
const USED_CODE = 2;
/** More than anybody needs for a test, and far from where numbers end. */
const MOST = 1_000_000_000;

/** A whole number from 1 on in a command. */
function numberIn(word: string | undefined, most: number): number {
  // A missing word becomes NaN and an empty one 0, so both fail the check below just as "2.5" or
  // "-1" does.
  const value = Number(word);
  need(Number.isInteger(value) && value >= 1 && value <= most);
  return value;
}

/** What developers can ask for, by the first word of the command. */
const commands: Readonly<Record<string, (player: Player, words: string[]) => void>> = {
  additem(player, [id = '', count]) {
    need(player.tables.item_config.get(id));
    grant(player, [item(id, numberIn(count, MOST))]);
  },

  addres(player, [kind, count]) {
    need(ResType2Info[Number(kind)]);
    // Experience has a lower ceiling than the other resources: 10,000,000 in one command.
    const most = Number(kind) === Res.exp ? 10_000_000 : MOST;
    grant(player, [resource(Number(kind), numberIn(count, most))]);
  },

  addequip(player, [config = '', level, rare]) {
    const row = found(player.tables.equip_config.get(config));
    const rarity = numberIn(rare, 5);
    // The range check lets 1 to 5 through, but a piece may come in fewer rarities, which its own
    // row lists.
    need(row.rare.includes(rarity));
    takePiece(player, newPiece(player, row._id_, numberIn(level, 1000), rarity));
  },

  addgem(player, [config = '', affix = '']) {
    need(player.tables.gem_config.get(config) && player.tables.gem_random_affix.get(affix));
    grant(player, [{ kind: 'sp_gem', id: `${config}_${affix}`, amount: 1 }]);
  },

  pass(player, [stage]) {
    const { role, tables } = player;
    const last = numberIn(stage, tables.world_config.keys.length);
    for (let id = 1; id <= last; id++) {
      // Stages with a record are skipped: with 1 to 3 recorded, "pass 5" calls passStage for 4 and
      // 5.
      if (!role.stages[id]) passStage(player, id, found(tables.world_config.get(id)).time1, 0);
    }
  },
};

function exchangeCode(player: Player, code: string): MessageInitShape<typeof ExchangeCodeReplySchema> {
  // Object.hasOwn keeps words such as "constructor" from matching what plain objects inherit.
  const reward = Object.hasOwn(codes, code) ? codes[code] : undefined;
  if (!reward) return { Errcode: WRONG_CODE };
  const { ever } = player.account;
  if (countOf(ever, `code ${code}`) > 0) return { Errcode: USED_CODE };
  // The count sits in the account's lasting counts, so a code works once per account, whichever
  // role is played.
  addCount(ever, `code ${code}`);
  return { Rewards: granted(player, [readReward(reward)]) };
}

export const home = {
  [MessageID.C2S_EXCHANGE_GIFT_CODE]: (player, { Code }) => exchangeCode(player, Code.trim()),

  [MessageID.C2S_GM_COMMAND](player, { Command }) {
    // "addequip 12 30 4" gives the name "addequip" and the words 12, 30 and 4; an empty line gives
    // an empty name, which is refused.
    const [name = '', ...words] = Command.trim().split(/\s+/);
    const command = Object.hasOwn(commands, name) ? commands[name] : undefined;
    if (!command) refuse();
    command(player, words);
  },
} satisfies Partial<Handlers>;
