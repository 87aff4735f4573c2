// A server of its own for a test, with time and chance in the test's hands.
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { MessageID } from '../../src/messages/message_id_pb';
import type { Role } from '../../src/messages/role_pb';
import type { Account } from '../records';
import { type RunningServer, startServer } from '../server';
import { TestClient } from './client';
import { seededRandom } from './random';

export const HUNTER = 2;

export class World {
  readonly folder = mkdtempSync(join(tmpdir(), 'game-server-'));
  /** Noon of a Monday. */
  private time = new Date(2024, 4, 6, 12).getTime();
  private server: RunningServer | null = null;

  static async begin(): Promise<World> {
    const world = new World();
    await world.start();
    return world;
  }

  /** In seconds. */
  get now(): number {
    return Math.floor(this.time / 1000);
  }

  get port(): number {
    return this.server?.port ?? 0;
  }

  async start(): Promise<void> {
    this.server = await startServer({ folder: this.folder, random: seededRandom(7), now: () => this.time });
  }

  async stop(): Promise<void> {
    await this.server?.close();
  }

  async end(): Promise<void> {
    await this.stop();
    rmSync(this.folder, { recursive: true });
  }

  /** Changes an account's file while no server runs. */
  async edit(uid: number, change: (account: Account) => object): Promise<void> {
    await this.stop();
    const file = join(this.folder, `${uid}.json`);
    writeFileSync(file, JSON.stringify(change(JSON.parse(readFileSync(file, 'utf8')))));
    await this.start();
  }

  pass(seconds: number): void {
    this.time += seconds * 1000;
  }

  /** Registers, and chooses a hunter. */
  async newPlayer(name = 'lin'): Promise<TestClient> {
    const client = await TestClient.connect(this.port);
    await client.call(MessageID.C2S_REGISTER_ACCOUNT, { Account: name, ChannelID: name, Password: 'digest' });
    await client.call(MessageID.C2S_LOGIN, { ChannelID: name });
    await fetchRole(client);
    return client;
  }

  async login(name = 'lin'): Promise<TestClient> {
    const client = await TestClient.connect(this.port);
    await client.call(MessageID.C2S_ACCOUNT_LOGIN, { ChannelID: name, Password: 'digest' });
    await client.call(MessageID.C2S_LOGIN, { ChannelID: name });
    return client;
  }

  /** Wins all waves of a stage, 10 s each. */
  async winStage(client: TestClient, StageId: number): Promise<void> {
    await client.call(MessageID.C2S_START_STAGE_COMBAT, { StageId });
    for (let Range = 1; ; Range++) {
      this.pass(10);
      const CalcArg = { Range, IsWin: true, Dps: 20 };
      const { Result } = await client.call(MessageID.C2S_END_STAGE_COMBAT, { StageId, CalcArg });
      if (Result?.Reset) return;
    }
  }
}

export const fetchRole = (client: TestClient): Promise<Role> =>
  client.call(MessageID.C2S_SET_AND_FETCH_ROLE_DATA, { Career: HUNTER });

/** Runs developers' commands. */
export async function command(client: TestClient, ...lines: string[]): Promise<void> {
  for (const Command of lines) await client.call(MessageID.C2S_GM_COMMAND, { Command });
}

export async function amountOf(client: TestClient, resource: number): Promise<number> {
  const { RoleResources } = await client.call(MessageID.C2S_FETCH_AFT_RELOGIN_INFO);
  return Number(RoleResources.find(({ Type }) => Type === resource)?.Amount ?? 0);
}

/** Everything that a player can lose. */
export async function possessions(client: TestClient) {
  const role = await fetchRole(client);
  const { RoleResources } = await client.call(MessageID.C2S_FETCH_AFT_RELOGIN_INFO);
  const { Equips } = await client.call(MessageID.C2S_FETCH_ROLE_EQUIP);
  const { Equips: depot } = await client.call(MessageID.C2S_FETCH_PUBLIC_EQUIP);
  const { Gems } = await client.call(MessageID.C2S_FETCH_ROLE_GEM);
  const { Mails } = await client.call(MessageID.C2S_FETCH_MAIL_LIST, { MinMailId: 0 });
  return { role, RoleResources, Equips, depot, Gems, Mails };
}
