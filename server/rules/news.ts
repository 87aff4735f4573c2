// What everybody in the game hears about one player.
import type { DescMessage, MessageInitShape } from '@bufbuild/protobuf';
import {
  BroadcastCustomArgSchema,
  BroadcastEquipDataSchema,
  BroadcastGemDataSchema,
  BroadcastGoldDataSchema,
  BroadcastType,
} from '../../src/messages/home_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import { encode, pushFrame } from '../link/protocol';
import type { Player } from '../player';
import type { Gem, Piece } from '../store/records';

/** The templates of the broadcasts, by their rows. */
const Template = { pieceFound: 1, pieceForged: 2, gemFound: 3, gemUpgraded: 4, goldGathered: 5 } as const;
/** Gems are news at every so many levels. */
const GEM_STEP = 5;

/**
 * Queues the frame in player.news, which goes to everybody before the present reply, and not in
 * player.pushes. Until then forgetPushes can still drop it.
 */
function announce<D extends DescMessage>(
  player: Player,
  Type: number,
  schema: D,
  data: MessageInitShape<D>,
): void {
  // The data is encoded twice: first by its own schema, then as bytes inside an envelope that
  // names the template. The schema therefore has to be the one that belongs to the template.
  const Arg = encode(BroadcastCustomArgSchema, { Type, Arg: encode(schema, data) });
  // This Type says that the broadcast uses a template; the one inside Arg says which.
  player.news.push(pushFrame(MessageID.S2C_PUSH_BROADCAST, { Type: BroadcastType.Template, Arg }));
}

function announcePiece(player: Player, template: number, { config }: Piece): void {
  const data = { Name: player.account.name, EqConfId: config };
  announce(player, template, BroadcastEquipDataSchema, data);
}

/**
 * Name, level and affix are copied into the frame now, so a later change to the gem does not alter
 * the news.
 */
function announceGem(player: Player, template: number, { affix, config, level }: Gem): void {
  const data = { Name: player.account.name, Level: level, GemConfId: config, AffixId: affix };
  announce(player, template, BroadcastGemDataSchema, data);
}

export const announceFoundPiece = (player: Player, piece: Piece): void =>
  announcePiece(player, Template.pieceFound, piece);

export const announceForgedPiece = (player: Player, piece: Piece): void =>
  announcePiece(player, Template.pieceForged, piece);

export const announceFoundGem = (player: Player, gem: Gem): void =>
  announceGem(player, Template.gemFound, gem);

export function announceUpgradedGem(player: Player, gem: Gem): void {
  // The level is read as it stands at the call, so the upgrade has to be applied before. Levels 5
  // and 10 are announced, 7 is not, and a jump from 4 to 6 passes silently.
  if (gem.level % GEM_STEP === 0) announceGem(player, Template.gemUpgraded, gem);
}

export function announceGold(player: Player, amount: number): void {
  const data = { Name: player.account.name, Amount: amount };
  announce(player, Template.goldGathered, BroadcastGoldDataSchema, data);
}
