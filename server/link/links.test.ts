/*
 * Tests that a Link survives broken sockets without losing, repeating or reordering frames, and
 * that Links refuses a resume it cannot serve. Network joins a ClientStream to Links by two
 * queues, which the tests empty step by step. Connecting again throws both queues away, and that
 * is how messages get lost.
 */
import { describe, expect, it, vi } from 'vitest';
import { ClientStream } from '../testing/client_stream';
import { seededRandom } from '../testing/random';
import { KEPT_SECONDS, Link, Links, type Pipe } from './links';

/** A network whose messages arrive when the test says so, or never. */
class Network {
  /**
   * Must not start at 0, because a brokenAt of 0 means that the socket stands.
   */
  now = 1000;
  readonly opened: Link[] = [];
  readonly ended: Link[] = [];
  private readonly links = new Links(
    { opened: link => this.opened.push(link), ended: link => this.ended.push(link) },
    () => this.now,
  );
  private toServer: Uint8Array[] = [];
  private toClient: Uint8Array[] = [];
  /**
   * A visitor without a link, so that the first connect has something to call broken on.
   */
  private visitor = this.links.visit({ send() {}, close() {} }, '');
  refused = false;

  connect(client: ClientStream): void {
    // Has to come first: a link that still held its old pipe would close it on resuming, and that
    // would set refused.
    this.visitor.broken();
    // Each pipe holds on to its own arrays, so late writes to an old socket never reach the new
    // queues.
    const toServer: Uint8Array[] = [];
    const toClient: Uint8Array[] = [];
    this.toServer = toServer;
    this.toClient = toClient;
    this.refused = false;
    const pipe: Pipe = {
      send: bytes => toClient.push(bytes),
      close: () => {
        this.refused = true;
      },
    };
    this.visitor = this.links.visit(pipe, '');
    client.attach({ send: bytes => toServer.push(bytes), close() {} });
  }

  deliverToServer(): void {
    const bytes = this.toServer.shift();
    if (bytes) this.visitor.receive(bytes);
  }

  deliverToClient(client: ClientStream): void {
    const bytes = this.toClient.shift();
    if (bytes) client.receive(Buffer.from(bytes));
  }

  deliverAll(client: ClientStream): void {
    // Checked anew each round, since a delivery can put further messages into either queue.
    while (this.toServer.length + this.toClient.length > 0) {
      this.deliverToServer();
      this.deliverToClient(client);
    }
  }
}

/**
 * The number identifies the frame and the filler varies its size: frame 10 carries 70 letters, as
 * 370 % 300 is 70.
 */
const frame = (i: number): Buffer => Buffer.from(`${i}:${'x'.repeat((i * 37) % 300)}`);
const numberOf = (bytes: Buffer): number => Number.parseInt(bytes.toString(), 10);

describe('a connection', () => {
  it.each([1, 2, 3, 4, 5])(
    'delivers every frame once and in order over a link that breaks (seed %i)',
    seed => {
      const random = seededRandom(seed);
      const network = new Network();
      const client = new ClientStream();
      const atServer: number[] = [];
      const atClient: number[] = [];
      client.onFrame = bytes => atClient.push(numberOf(bytes));
      network.connect(client);
      // Completes the opening, so that the link exists and can be listened to before the first
      // numbered frame.
      network.deliverAll(client);
      const [link] = network.opened as [Link];
      link.onFrame = bytes => atServer.push(numberOf(bytes));

      let sent = 0;
      // Even 2000 frames of at most 308 bytes stay below KEPT_BYTES, so no resume here can fail
      // for lack of kept bytes.
      for (let step = 0; step < 2000; step++) {
        const chance = random();
        if (chance < 0.3) {
          client.send(frame(sent));
          link.send(frame(sent));
          sent += 1;
        } else if (chance < 0.6) network.deliverToServer();
        else if (chance < 0.9) network.deliverToClient(client);
        else network.connect(client);
      }
      // A last resume repeats whatever is still missing before the lists are compared.
      network.connect(client);
      network.deliverAll(client);

      const all = Array.from({ length: sent }, (_, i) => i);
      expect(atServer).toEqual(all);
      expect(atClient).toEqual(all);
      expect(network.opened).toEqual([link]);
    },
  );

  it('is refused when it is unknown, too old, or has lost more than is kept', () => {
    const network = new Network();
    const client = new ClientStream();
    network.connect(client);
    network.deliverAll(client);
    const [link] = network.opened as [Link];

    network.connect(client);
    // About 3,000,000 bytes are written while the socket is down, and only the last 11 frames,
    // some 1,100,000 bytes, are kept.
    for (let i = 0; i < 30; i++) link.send(Buffer.alloc(100_000));
    network.deliverAll(client);
    expect(network.refused).toBe(true);
    expect(network.ended).toEqual([link]);

    const late = new ClientStream();
    network.connect(late);
    network.deliverAll(late);
    network.connect(late);
    // One second past the limit; after exactly KEPT_SECONDS the link could still be resumed.
    network.now += KEPT_SECONDS + 1;
    network.deliverAll(late);
    expect(network.refused).toBe(true);
    expect(network.ended).toEqual(network.opened);
  });

  it('takes no more bytes after the start of an oversized frame', () => {
    const link = new Link(1);
    const pipe = { send: vi.fn(), close: vi.fn() };
    link.onFrame = vi.fn();
    link.start(pipe);
    // As a length this is 2,130,706,432, far above MAX_FRAME.
    link.receive(pipe, Uint8Array.of(127, 0, 0, 0));
    // A well-formed frame of one byte. The mocked close leaves the pipe attached, so only the
    // spoiled flag holds it back.
    link.receive(pipe, Uint8Array.of(0, 0, 0, 1, 5));
    expect(pipe.close).toHaveBeenCalledOnce();
    expect(link.onFrame).not.toHaveBeenCalled();
  });
});
