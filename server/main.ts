/*
 * Starts the game server with the host and port from the command line and the data folder beside
 * this module. A failed start prints its message and exits with code 1.
 */
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { startServer } from './server';

const { values } = parseArgs({
  options: {
    host: { type: 'string', default: '127.0.0.1' },
    port: { type: 'string', default: '8400' },
  },
});

const folder = fileURLToPath(new URL('data', import.meta.url));
try {
  const { port } = await startServer({ host: values.host, port: Number(values.port), folder });
  console.log(`The game server listens on ${values.host}:${port}`);
} catch (error) {
  console.error((error as Error).message);
  process.exit(1);
}
