import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { AdventureType } from '../src/messages/adventure_pb';
import { KickOut_ReasonEnum } from '../src/messages/home_pb';
import { MessageID } from '../src/messages/message_id_pb';
import type { Role } from '../src/messages/role_pb';
import { type RunningServer, startServer } from './server';
import { TestClient } from './testing/client';
import { seededRandom } from './testing/random';

const HUNTER = 2;
const noon = new Date(2024, 4, 6, 12).getTime();

let folder: string;
let server: RunningServer;
let time: number;

async function start(): Promise<void> {
  server = await startServer({ folder, random: seededRandom(7), now: () => time });
}

const pass = (seconds: number) => {
  time += seconds * 1000;
};

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'game-server-'));
  time = noon;
  await start();
});

afterEach(async () => {
  await server.close();
  rmSync(folder, { recursive: true });
});

async function login(name: string): Promise<TestClient> {
  const client = await TestClient.connect(server.port);
  await client.call(MessageID.C2S_ACCOUNT_LOGIN, { ChannelID: name, Password: 'digest' });
  await client.call(MessageID.C2S_LOGIN, { ChannelID: name });
  return client;
}

const fetchRole = (client: TestClient): Promise<Role> =>
  client.call(MessageID.C2S_SET_AND_FETCH_ROLE_DATA, { Career: HUNTER });

async function newPlayer(name = 'lin'): Promise<TestClient> {
  const client = await TestClient.connect(server.port);
  await client.call(MessageID.C2S_REGISTER_ACCOUNT, { Account: name, ChannelID: name, Password: 'digest' });
  await client.call(MessageID.C2S_LOGIN, { ChannelID: name });
  await fetchRole(client);
  return client;
}

const command = (client: TestClient, Command: string) => client.call(MessageID.C2S_GM_COMMAND, { Command });

/** Wins all waves of a stage, 10 s each. */
async function winStage(client: TestClient, StageId: number): Promise<void> {
  await client.call(MessageID.C2S_START_STAGE_COMBAT, { StageId });
  for (let Range = 1; ; Range++) {
    pass(10);
    const { Result } = await client.call(MessageID.C2S_END_STAGE_COMBAT, {
      StageId,
      CalcArg: { Range, IsWin: true, Dps: 20 },
    });
    if (Result?.Reset) return;
  }
}

/** Puts a piece wherever it fits. */
async function wear(client: TestClient, EqId: number): Promise<void> {
  for (let Pos = 1; Pos <= 13; Pos++) {
    const { code } = await client.try(MessageID.C2S_CHANGE_EQUIP, { EqId, Pos });
    if (code === 0) return;
  }
  throw new Error(`Piece ${EqId} fits nowhere`);
}

/** Everything that a player can lose. */
async function possessions(client: TestClient) {
  const role = await fetchRole(client);
  const { RoleResources } = await client.call(MessageID.C2S_FETCH_AFT_RELOGIN_INFO);
  const { Equips } = await client.call(MessageID.C2S_FETCH_ROLE_EQUIP);
  const { Gems } = await client.call(MessageID.C2S_FETCH_ROLE_GEM);
  const { Mails } = await client.call(MessageID.C2S_FETCH_MAIL_LIST, { MinMailId: 0 });
  return { role, RoleResources, Equips, Gems, Mails };
}

describe('the game server', () => {
  it('plays the main road, and keeps all of it until the next login', async () => {
    const client = await newPlayer();
    for (const stage of [1, 2, 3]) await winStage(client, stage);

    const { Equips } = await client.call(MessageID.C2S_FETCH_ROLE_EQUIP);
    expect(Equips.length).toBeGreaterThanOrEqual(6);
    await wear(client, Equips[0]?.Id ?? 0);
    const worn = { Id: Equips[0]?.Id, WearSet: 1 };
    expect(client.look(MessageID.S2C_SYNC_POS_EQUIP).at(-1)).toMatchObject({ WearSet: 1, Eq: worn });

    const boxes = await client.call(MessageID.C2S_GET_ALL_STAGE_BOX_RWD);
    expect(boxes.RwdItems).toHaveLength(9);
    await client.call(MessageID.C2S_MOP_STAGE, { StageId: 3, UseTicket: false });
    expect(client.look(MessageID.S2C_SYNC_STAGE_MOP)).toMatchObject([{ RestFreeCnt: 2 }]);

    const { Mails } = await client.call(MessageID.C2S_FETCH_MAIL_LIST, { MinMailId: 0 });
    await client.call(MessageID.C2S_GET_MAIL_REWARD, { Ids: Mails.map(({ Id }) => Id) });
    await command(client, 'pass 20');
    await client.call(MessageID.C2S_EXCHANGE_GOODS, { ShopItemId: 3, Cnt: 2 });
    await client.call(MessageID.C2S_USE_ITEM, { ItemId: 'BX0003', Amount: 2 });
    const { Gems } = await client.call(MessageID.C2S_FETCH_ROLE_GEM);
    expect(Gems.length).toBeGreaterThanOrEqual(2);
    await client.call(MessageID.C2S_AUTO_CHANGE_GEM);
    expect(client.look(MessageID.S2C_SYNC_POS_GEM).length).toBeGreaterThanOrEqual(1);

    await command(client, 'additem CL0001 5');
    await command(client, 'addres 1 100000');
    await client.call(MessageID.C2S_FORGE_EQUIP, { ForgeConfIdx: 1 });
    expect(client.look(MessageID.S2C_SYNC_EQUIP_OP_CNT).at(-1)).toMatchObject({ ForgeCnt: 1 });
    await client.call(MessageID.C2S_GET_ACT_ITEM_REWARD, { ActId: 1, Id: 1 });
    await client.call(MessageID.C2S_GET_CAMP_TL_RWD);

    const before = await possessions(client);
    await server.close();
    await start();
    expect(await possessions(await login('lin'))).toEqual(before);
  });
});
