import { createHash, randomBytes, randomInt } from 'node:crypto';
import type { MessageInitShape } from '@bufbuild/protobuf';
import { readableName } from '../../src/core/player/player_name';
import { KickOut_ReasonEnum as Reason } from '../../src/messages/home_pb';
import {
  type AccountArchivesSchema,
  AccountErrcode,
  type LoginArg,
  ServerStatus_StatusEnum as Status,
} from '../../src/messages/login_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import { type Handlers, pushFrame } from '../link/protocol';
import type { Player } from '../player';
import { found, need } from '../refusal';
import { briefMessage, resourcesMessage } from '../rules/briefs';
import { Res, sharedResources } from '../rules/resources';
import { pay, resource } from '../rules/rewards';
import { passTime } from '../rules/time';
import { careers, newAccount } from '../store/new_records';
import { matchesPassword, sealPassword } from '../store/passwords';
import type { Account } from '../store/records';
import { resumeTelling } from '../sync';
import { craftedMessage } from './equip';

/** The channel of accounts with a name and a password. */
const BY_NAME = '';
/** The channel of a host that names none. */
const ANY_HOST = 'host';
/** So long after its last request an account counts as in the game: phones sleep. */
const SEAT_SECONDS = 24 * 3600;
const RENAME_PRICE = [resource(Res.jade, 50)];

const accepted = (IsNewAcc = false): MessageInitShape<typeof AccountArchivesSchema> => ({
  ServerSt: { Status: Status.Normal },
  Ok: true,
  IsNewAcc,
});

function register(player: Player, channel: string, id: string, password: string): Account {
  const { accounts } = player.game;
  need(id.length > 0 && id.length <= 64 && channel.length <= 64 && accounts.isFree(channel, id));
  const login = { channel, id, password };
  return accounts.add(uid => newAccount(uid, login, player.now));
}

/** The account that is in the game under that name, as far as this server or the one before it knows. A client that
 * logs in again shows no password, so it has to come from the same place as before. */
function playing({ address, game, now }: Player, { ChannelID, LoginChannel }: LoginArg): Account {
  const channels = LoginChannel ? [LoginChannel] : [BY_NAME, ANY_HOST];
  const seated = channels
    .flatMap(channel => game.accounts.find(channel, ChannelID) ?? [])
    .filter(({ seat }) => seat.address === address && now - seat.at <= SEAT_SECONDS);
  need(seated.length === 1);
  return found(seated[0]);
}

function loginAccount(player: Player, arg: LoginArg): Account {
  const proven = player.game.accounts.get(player.proven);
  if (proven?.login.id === arg.ChannelID) return proven;
  need(arg.IsReLogin);
  return playing(player, arg);
}

/** Puts the account's older connection out, and answers whether its client may hold a role. */
function takeOver(player: Player, account: Account): boolean {
  const other = [...player.game.players.values()].find(({ uid }) => uid === account.uid);
  // The server was started anew.
  if (!other) return account.roles[account.career] !== undefined;
  const holdsRole = other.told !== null;
  if (other !== player) other.link.send(pushFrame(MessageID.S2C_KICK_OUT, { Reason: Reason.Relogin }));
  other.uid = 0;
  other.proven = 0;
  other.told = null;
  return holdsRole;
}

export const login = {
  [MessageID.C2S_REGISTER_ACCOUNT](player, { Account: name, Password }) {
    need(Password.length > 0);
    player.proven = register(player, BY_NAME, name, sealPassword(Password)).uid;
    return accepted(true);
  },

  [MessageID.C2S_ACCOUNT_LOGIN](player, { Account: name, ChannelID, Password }) {
    const { accounts } = player.game;
    // A damaged file may be the one, and be mended.
    const code = accounts.areWhole ? AccountErrcode.AeNoAccount : undefined;
    const account = found(accounts.find(BY_NAME, ChannelID || name), code);
    need(matchesPassword(Password, account.login.password));
    player.proven = account.uid;
    return accepted();
  },

  // The host has checked who its player is; here its word is taken. A mini-game names nobody but shows a login code,
  // which a real server trades for the player at the host: here the same code is the same player.
  [MessageID.C2S_SDK_ACCOUNT_LOGIN](player, { SdkAccount }) {
    const { ChannelID: named, LoginChannel, SdkToken } = found(SdkAccount);
    const ChannelID = named || (SdkToken && createHash('sha256').update(SdkToken).digest('hex'));
    const channel = LoginChannel || ANY_HOST;
    const known = player.game.accounts.find(channel, ChannelID);
    player.proven = (known ?? register(player, channel, ChannelID, '')).uid;
    return { ...accepted(!known), ChannelID };
  },

  [MessageID.C2S_TOURIST_REGISTER_ACCOUNT](player) {
    const Password = randomBytes(12).toString('hex');
    const name = `guest${randomInt(1e9, 1e10)}`;
    register(player, BY_NAME, name, sealPassword(Password));
    return { Account: name, Password };
  },

  [MessageID.C2S_LOGIN](player, arg) {
    const account = loginAccount(player, arg);
    const { career, resources, roles } = account;
    const holdsRole = takeOver(player, account);
    passTime({ account, tables: player.tables }, player.now);
    player.proven = account.uid;
    player.uid = account.uid;
    player.told = null;
    if (arg.IsReLogin && holdsRole) resumeTelling(player);
    return {
      Uid: BigInt(account.uid),
      Name: account.name,
      Level: roles[career]?.level ?? 1,
      HeadUrl: account.avatar,
      TotalRecharge: BigInt(account.paid),
      CreateTime: account.createdAt,
      Resources: resourcesMessage(resources, sharedResources),
      RoleList: {
        Roles: careers.map(id => (roles[id] ? briefMessage(player, roles[id]) : { Career: id, Level: 1 })),
        CurRoleCareer: career,
      },
      EqOpCnt: craftedMessage(player),
      IsAdult: true,
    };
  },

  [MessageID.C2S_BIND_INVITE_CODE]: () => {},
  [MessageID.C2S_FATIGUE_CERTIFICATION]: () => {},
  [MessageID.C2S_PING]: ({ now }) => ({ ServerTime: BigInt(now) }),

  [MessageID.C2S_MODIFY_NAME](player, { Force, Name }) {
    const { account, game } = player;
    const length = [...Name].length;
    need(length >= 1 && length <= 12 && readableName(Name) === Name && !/\p{Cc}/u.test(Name));
    need(game.accounts.all().every(other => other.name !== Name));
    if (Force) need(account.unnamed);
    else pay(player, RENAME_PRICE);
    account.name = Name;
    account.unnamed = false;
  },

  [MessageID.C2S_UPDATE_HEADIMG]({ account }, { HeadUrl }) {
    need(HeadUrl.length <= 1000 && URL.canParse(HeadUrl) && new URL(HeadUrl).protocol === 'https:');
    account.avatar = HeadUrl;
  },
} satisfies Partial<Handlers>;
