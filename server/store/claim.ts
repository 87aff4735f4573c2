// Lets one server at a time have a folder of accounts: two would write over each other's.
import { once } from 'node:events';
import { existsSync, mkdirSync, readFileSync, realpathSync, rmSync, writeFileSync } from 'node:fs';
import { type AddressInfo, connect, createServer } from 'node:net';
import { join } from 'node:path';

const HOST = '127.0.0.1';
const PATIENCE_MS = 3000;

/**
 * Whether the process of the note lives and has this folder, which its port tells. Another process may have got the
 * number of one that was killed, and a copy of the folder brings a copy of the note.
 */
async function isServed(place: string, note: string): Promise<boolean> {
  const [pid, port] = readFileSync(note, 'utf8').split(' ').map(Number);
  try {
    process.kill(pid, 0);
    const [answer] = await once(connect(port, HOST), 'data', { signal: AbortSignal.timeout(PATIENCE_MS) });
    return String(answer) === place;
  } catch (error) {
    // A server that is suspended says nothing.
    return (error as Error).name === 'AbortError';
  }
}

/** Takes the folder until the answer is called; throws when a server has it. */
export async function claim(folder: string): Promise<() => void> {
  mkdirSync(folder, { recursive: true });
  const place = realpathSync(folder);
  const note = join(folder, 'server.lock');
  const door = createServer(socket => socket.on('error', () => {}).end(place)).listen(0, HOST);
  await once(door, 'listening');
  // Only now, with nothing to wait for before the note is written: of two that start at once, one shall find it.
  if (existsSync(note) && (await isServed(place, note))) {
    door.close();
    throw new Error(`The game is running already: another server has the accounts in ${place}.`);
  }
  writeFileSync(note, `${process.pid} ${(door.address() as AddressInfo).port}`);
  return () => {
    rmSync(note, { force: true });
    door.close();
  };
}
