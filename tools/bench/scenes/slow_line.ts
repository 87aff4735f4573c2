// What a phone with a weak signal has: all that comes to it shares one slow line.
import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Server, type Socket } from 'node:net';
import { setTimeout as sleep } from 'node:timers/promises';

export class SlowLine {
  /** What has come to the phone. */
  bytes = 0;
  private freeAt = 0;
  private readonly servers: Server[] = [];
  private readonly sockets = new Set<Socket>();

  constructor(
    private readonly bytesPerSecond: number,
    private readonly roundTripMs: number,
  ) {}

  /** The port at which the phone finds what listens at that one. */
  async leadTo(port: number): Promise<number> {
    const server = createServer(phone => {
      const far = connect(port, '127.0.0.1');
      for (const end of [phone, far]) {
        this.sockets.add(end);
        end.on('error', () => end.destroy());
        end.on('close', () => this.sockets.delete(end));
      }
      phone.on('close', () => far.destroy());
      // Both ends greet each other before anything is asked.
      setTimeout(() => phone.pipe(far), this.roundTripMs);
      this.carry(far, phone).catch(() => far.destroy());
    });
    this.servers.push(server.listen(0, '127.0.0.1'));
    await once(server, 'listening');
    return (server.address() as AddressInfo).port;
  }

  close(): void {
    for (const server of this.servers) server.close();
    for (const socket of this.sockets) socket.destroy();
  }

  /** Piece by piece, so that the connections take turns. */
  private async carry(far: Socket, phone: Socket): Promise<void> {
    try {
      for await (const piece of far as AsyncIterable<Buffer>) {
        this.freeAt = Math.max(this.freeAt, performance.now()) + (1000 * piece.length) / this.bytesPerSecond;
        await sleep(this.freeAt - performance.now());
        this.bytes += piece.length;
        setTimeout(() => phone.write(piece), this.roundTripMs);
      }
    } finally {
      setTimeout(() => phone.end(), this.roundTripMs);
    }
  }
}
