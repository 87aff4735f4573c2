// Starts the game on this machine: the local game server and the client, with reload on change.
// "--lan" lets phones in the same network play, "--port N" chooses the page's port.
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { createServer, type Plugin } from 'vite';
import { gameServerPlugin } from './game_server';
import './generate';
import { root } from './generators/generator';

const { values } = parseArgs({
  options: { lan: { type: 'boolean', default: false }, port: { type: 'string', default: '5173' } },
});
const host = values.lan ? '0.0.0.0' : '127.0.0.1';

/** Vite starts an editor on this machine for whoever asks. */
const noEditor: Plugin = {
  name: 'no-editor',
  configureServer({ middlewares }) {
    middlewares.use('/__open-in-editor', (_request, response) => void response.writeHead(403).end());
  },
};

// Not before: the server is made of generated files.
const { startServer } = await import('../server/server');
const game = await startServer({ host, port: 0, folder: join(root, 'server/data') });
const page = await createServer({
  root,
  // The client's sources and nothing else: the accounts lie in the same project.
  server: { host, port: Number(values.port), fs: { allow: ['index.html', 'src', 'node_modules'] } },
  plugins: [gameServerPlugin(game.port), noEditor],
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
