// What the connection asks of the launch and of the screens; both put it here.

export interface GameServer {
  host: string;
  port: number;
  /** For secure sockets. */
  wsshost: string;
  wssport: number;
}

/** The file "serverlist_" + channel. */
export interface ServerListFile {
  /** 0: open. */
  status: number;
  /** What players read during the maintenance. */
  message: string;
  servers: GameServer[];
}

export const outside: {
  /** Covers the screen while the server is asked or the connection is repaired; a text tells why it takes long. */
  netMask: { show(text?: string): void; hide(): void } | null;
  /** Gives the list that the update has brought, or that of the client's files. */
  loadServerList: (() => Promise<ServerListFile | null>) | null;
} = { netMask: null, loadServerList: null };
