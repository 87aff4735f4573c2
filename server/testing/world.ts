// A server of its own for a test, with time and chance in the test's hands.
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { LocalStorageKey } from '../../src/core/define';
import { MessageID } from '../../src/messages/message_id_pb';
import type { Role } from '../../src/messages/role_pb';
import { type RunningServer, startServer } from '../server';
import type { Account } from '../store/records';
import { TestClient } from './client';
import { seededRandom } from './random';

export const HUNTER = 2;
export const MAGE = 3;
/** Of every account that a test makes. */
const PASSWORD = 'digest';

/** What a player has done before the test begins. */
export interface Past {
  name?: string;
  career?: number;
  /** Developers' commands: "pass 20", "addres 1 5000". */
  commands?: readonly string[];
  /** Any other requests of his. */
  play?(client: TestClient): Promise<unknown>;
}

export class World {
  readonly folder = mkdtempSync(join(tmpdir(), 'game-server-'));
  /** Noon of a Monday. */
  private time = new Date(2024, 4, 6, 12).getTime();
  private server: RunningServer | null = null;

  /** `elapsed` tells the milliseconds that pass by themselves; without it only `pass` moves the time. */
  private constructor(
    private readonly elapsed: () => number,
    private readonly seed: number,
  ) {}

  static async begin(elapsed: () => number = () => 0, seed = 7): Promise<World> {
    const world = new World(elapsed, seed);
    await world.start();
    return world;
  }

  /** In seconds. */
  get now(): number {
    return Math.floor((this.time + this.elapsed()) / 1000);
  }

  get port(): number {
    return this.server?.port ?? 0;
  }

  async start(): Promise<void> {
    const { folder, port, seed } = this;
    this.server = await startServer({ folder, port, random: seededRandom(seed), now: () => 1000 * this.now });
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

  /** Registers, and chooses a career. */
  async newPlayer(name = 'lin', career = HUNTER): Promise<TestClient> {
    const client = await TestClient.connect(this.port);
    await client.call(MessageID.C2S_REGISTER_ACCOUNT, { Account: name, ChannelID: name, Password: PASSWORD });
    await client.call(MessageID.C2S_LOGIN, { ChannelID: name });
    await fetchRole(client, career);
    return client;
  }

  /** Makes an account with that past, and gives what a device keeps of it: it is the guest account there. */
  async newGuest({ name = 'lin', career, commands = [], play }: Past): Promise<Record<string, string>> {
    const client = await this.newPlayer(name, career);
    await command(client, ...commands);
    await play?.(client);
    client.cut();
    return {
      [LocalStorageKey.LSK_AGREE_PRIVACY]: 'true',
      [LocalStorageKey.LSK_TOURIST_ACCOUNT]: name,
      [LocalStorageKey.LSK_TOURIST_PASSWD]: PASSWORD,
      [LocalStorageKey.LSK_TOURIST_VERSION]: 'ok',
    };
  }

  async login(name = 'lin'): Promise<TestClient> {
    const client = await TestClient.connect(this.port);
    await client.call(MessageID.C2S_ACCOUNT_LOGIN, { ChannelID: name, Password: PASSWORD });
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

export const fetchRole = (client: TestClient, Career = HUNTER): Promise<Role> =>
  client.call(MessageID.C2S_SET_AND_FETCH_ROLE_DATA, { Career });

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
