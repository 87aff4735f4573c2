import { type AddressInfo, connect, createServer, type Socket } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';
import { preview } from 'vite';
import { World } from '../server/testing/world';
import { gameServerPlugin } from '../tools/game_server';
import { root } from '../tools/generators/generator';

/** Enough for the server's last answers to reach the page, also on a busy machine. */
const DRAIN_MS = 300;

export type Service = Awaited<ReturnType<typeof startService>>;

/** The built client and a game server of its own, with a line between them that can be cut. */
export async function startService() {
  const sockets = new Set<Socket>();
  const phoneEnds = new Set<Socket>();
  const world = await World.begin(() => performance.now());
  let lineIsDown = false;

  const line = createServer(near => {
    const far = connect(world.port, '127.0.0.1');
    for (const [socket, other] of [
      [near, far],
      [far, near],
    ]) {
      sockets.add(socket);
      socket.on('error', () => socket.destroy());
      socket.on('close', () => {
        sockets.delete(socket);
        other.destroy();
      });
      socket.pipe(other);
    }
    phoneEnds.add(near);
    near.on('close', () => phoneEnds.delete(near));
    if (lineIsDown) near.destroy();
  });
  await new Promise<void>(resolve => void line.listen(0, '127.0.0.1', resolve));

  const web = await preview({
    root,
    logLevel: 'error',
    preview: { host: '127.0.0.1', port: 0 },
    plugins: [gameServerPlugin((line.address() as AddressInfo).port)],
  });

  const cutLine = () => {
    lineIsDown = true;
    for (const socket of sockets) socket.destroy();
  };

  return {
    address: web.resolvedUrls?.local[0] ?? '',
    world,
    cutLine,
    /** Cuts the line so that requests are lost, but no answer: what the server has done, the client hears of. */
    async fadeLine(): Promise<void> {
      lineIsDown = true;
      for (const near of phoneEnds) near.unpipe().resume();
      await sleep(DRAIN_MS);
      cutLine();
    },
    mendLine(): void {
      lineIsDown = false;
    },
    /** The new server knows the accounts, but none of the connections. */
    async restartServer(): Promise<void> {
      await world.stop();
      await world.start();
    },
    async stop(): Promise<void> {
      cutLine();
      line.close();
      await Promise.all([web.close(), world.end()]);
    },
  };
}
