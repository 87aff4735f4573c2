import { random } from '../../framework/random';
import { type GameServer, outside } from './outside';

/** The servers that players may use, and which of them is next. */
export class ServerList {
  /** Where the login has sent the player; they take the place of all others. */
  redirects: readonly GameServer[] = [];
  message = '';
  private servers: readonly GameServer[] = [];
  private status = 1;
  private index = 0;

  get isMaintain(): boolean {
    return this.servers.length === 0 || this.status !== 0;
  }

  /** The server that was tried last. */
  get current(): GameServer | undefined {
    return this.servers[this.index % this.servers.length];
  }

  async load(): Promise<void> {
    const file = await outside.loadServerList?.();
    this.servers = file?.servers ?? [];
    this.status = file?.status ?? 1;
    this.message = file?.message ?? '';
    this.redirect(this.redirects);
  }

  redirect(servers: readonly GameServer[]): void {
    this.redirects = servers;
    if (servers.length > 0) this.servers = servers;
  }

  /** Begins anywhere, so that the players spread over the servers. */
  shuffle(): void {
    this.index = random.int(this.servers.length);
  }

  next(): GameServer | undefined {
    this.index++;
    return this.current;
  }
}
