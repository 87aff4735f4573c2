// The game server for one machine: accounts, sessions and rules, without money, operators or protection of its own.
import type { IncomingMessage } from 'node:http';
import { type AddressInfo, isIP } from 'node:net';
import { WebSocketServer } from 'ws';
import { loadTables } from '../tools/tables/load';
import { Game } from './game';
import { Links, type Pipe } from './link/links';
import type { Random } from './rules/chance';
import { Accounts } from './store/accounts';
import { claim } from './store/claim';

export interface ServerOptions {
  /** 0 or nothing takes a free one. */
  port?: number;
  host?: string;
  /** Where the accounts are kept. */
  folder: string;
  random?: Random;
  /** Milliseconds since 1970. */
  now?: () => number;
}

export interface RunningServer {
  port: number;
  close(): Promise<void>;
}

function listen(server: WebSocketServer): Promise<number> {
  return new Promise((resolve, reject) => {
    server.once('listening', () => resolve((server.address() as AddressInfo).port));
    server.once('error', reject);
  });
}

/** Apps name no page. Of pages only those of this machine may play, not any that the developer happens to visit. */
function isOwnPage({ headers: { host, origin } }: IncomingMessage): boolean {
  if (origin === undefined) return true;
  if (!URL.canParse(origin) || !URL.canParse(`ws://${host}`)) return false;
  const page = new URL(origin).hostname;
  if (page === 'localhost') return true;
  // Any other name may be somebody else's, and made to point here.
  return isIP(page.replace(/^\[|\]$/g, '')) !== 0 && page === new URL(`ws://${host}`).hostname;
}

export async function startServer(options: ServerOptions): Promise<RunningServer> {
  const { folder, host = '127.0.0.1', now = Date.now, port = 0, random = Math.random } = options;
  const release = await claim(folder);
  const seconds = () => Math.floor(now() / 1000);
  const game = new Game({ accounts: new Accounts(folder), tables: loadTables(), random, now: seconds });
  const links = new Links(
    { opened: (link, address) => game.join(link, address), ended: link => game.leave(link) },
    seconds,
  );
  const verifyClient = ({ req }: { req: IncomingMessage }) => isOwnPage(req);
  const server = new WebSocketServer({ host, port, maxPayload: 1 << 21, verifyClient });

  server.on('connection', (socket, request) => {
    const pipe: Pipe = { send: bytes => socket.send(bytes), close: () => socket.close() };
    const visitor = links.visit(pipe, request.socket.remoteAddress ?? '');
    socket.on('message', (data, isBinary) => {
      if (isBinary) visitor.receive(data as Buffer);
    });
    socket.on('close', () => visitor.broken());
    socket.on('error', () => socket.terminate());
  });

  const close = async (): Promise<void> => {
    for (const socket of server.clients) socket.terminate();
    await new Promise(resolve => server.close(resolve));
    release();
  };
  try {
    return { port: await listen(server), close };
  } catch (error) {
    release();
    throw error;
  }
}
