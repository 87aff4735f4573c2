// Starts the game on this machine: the local game server and the client, with reload on change.
// "--lan" lets phones in the same network play, "--port N" chooses the page's port.
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { createServer } from 'vite';
import { startServer } from '../server/server';
import { gameServerPlugin } from './game_server';
import './generate';
import { root } from './generators/generator';

const { values } = parseArgs({
  options: { lan: { type: 'boolean', default: false }, port: { type: 'string', default: '5173' } },
});
const host = values.lan ? '0.0.0.0' : '127.0.0.1';

const game = await startServer({ host, port: 0, folder: join(root, 'server/data') });
const page = await createServer({
  root,
  server: { host, port: Number(values.port) },
  plugins: [gameServerPlugin(game.port)],
});
await page.listen();
page.printUrls();

async function stop(): Promise<void> {
  await Promise.all([page.close(), game.close()]);
  process.exit(0);
}
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
// Whoever ends npm ends only the shell between it and this process.
const shell = process.ppid;
setInterval(() => process.ppid !== shell && stop(), 500).unref();
