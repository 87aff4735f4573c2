// Connections that outlive their sockets. Both sides count the bytes of their frames; after a break the client opens a
// new socket, each side says how far it has read, and the other repeats what was lost.
import { randomInt } from 'node:crypto';

/** How much of what was sent is kept for repeating it. */
const KEPT_BYTES = 1 << 20;
const MAX_FRAME = 1 << 20;
const REQUEST_BYTES = 12;
/** How long a broken connection can be resumed. */
export const KEPT_SECONDS = 600;

/** A socket: whole messages, in order, until it breaks. */
export interface Pipe {
  send(bytes: Uint8Array): void;
  close(): void;
}

/** Counts travel as unsigned 32-bit numbers and wrap around. */
const u32 = (count: number): number => count % 2 ** 32;
const distance = (from: number, to: number): number => (to - from) >>> 0;

function words(...values: number[]): Buffer {
  const bytes = Buffer.alloc(4 * values.length);
  values.forEach((value, i) => {
    bytes.writeUInt32BE(value, 4 * i);
  });
  return bytes;
}

export class Link {
  /** Takes each frame that arrives, without its length. */
  onFrame: (frame: Buffer) => void = () => {};
  /** When the socket broke; 0 while it stands. */
  brokenAt = 0;

  private pipe: Pipe | null = null;
  private written = 0;
  private read = 0;
  private unread: Buffer = Buffer.alloc(0);
  private readonly kept: Buffer[] = [];
  private keptBytes = 0;
  /** The client has sent what cannot be a frame, and would only repeat it. */
  private spoiled = false;

  constructor(readonly id: number) {}

  start(pipe: Pipe): void {
    this.pipe = pipe;
    pipe.send(words(this.id));
  }

  /** Goes on over a new socket; false when bytes that the client lacks are gone. */
  resume(pipe: Pipe, clientRead: number): boolean {
    const missing = distance(clientRead, u32(this.written));
    if (this.spoiled || missing > this.keptBytes) return false;
    this.pipe?.close();
    this.pipe = pipe;
    this.brokenAt = 0;
    pipe.send(words(u32(this.written), u32(this.read)));
    if (missing > 0) pipe.send(Buffer.concat(this.kept).subarray(this.keptBytes - missing));
    return true;
  }

  send(frame: Uint8Array): void {
    const bytes = Buffer.concat([words(frame.length), frame]);
    this.written += bytes.length;
    this.keep(bytes);
    this.pipe?.send(bytes);
  }

  receive(pipe: Pipe, bytes: Uint8Array): void {
    if (pipe !== this.pipe || this.spoiled) return;
    this.read += bytes.length;
    this.unread = Buffer.concat([this.unread, bytes]);
    while (this.unread.length >= 4) {
      const size = this.unread.readUInt32BE(0);
      if (size > MAX_FRAME) {
        this.spoiled = true;
        this.unread = Buffer.alloc(0);
        pipe.close();
        return;
      }
      if (this.unread.length < 4 + size) return;
      const frame = this.unread.subarray(4, 4 + size);
      this.unread = this.unread.subarray(4 + size);
      this.onFrame(frame);
    }
  }

  broken(pipe: Pipe, now: number): void {
    if (pipe !== this.pipe) return;
    this.pipe = null;
    this.brokenAt = now;
  }

  close(): void {
    this.pipe?.close();
  }

  private keep(bytes: Buffer): void {
    this.kept.push(bytes);
    this.keptBytes += bytes.length;
    while (this.kept[0] && this.keptBytes - this.kept[0].length >= KEPT_BYTES) {
      this.keptBytes -= this.kept[0].length;
      this.kept.shift();
    }
  }
}

/** What a new socket calls as things happen to it. */
export interface Visitor {
  receive(bytes: Uint8Array): void;
  broken(): void;
}

export interface LinkEvents {
  opened(link: Link, address: string): void;
  /** The connection can no longer be resumed. */
  ended(link: Link): void;
}

export class Links {
  private readonly links = new Map<number, Link>();

  constructor(
    private readonly events: LinkEvents,
    private readonly now: () => number,
  ) {}

  /** Waits for the first message of a new socket, which asks for a connection or names the one to go on with. */
  visit(pipe: Pipe, address: string): Visitor {
    let link: Link | null = null;
    return {
      receive: bytes => {
        if (link) {
          link.receive(pipe, bytes);
          return;
        }
        link = this.admit(pipe, address, Buffer.from(bytes));
        if (!link) pipe.close();
      },
      broken: () => link?.broken(pipe, this.now()),
    };
  }

  private admit(pipe: Pipe, address: string, request: Buffer): Link | null {
    this.forgetOld();
    if (request.length !== REQUEST_BYTES) return null;
    const id = request.readUInt32BE(0);
    if (id === 0) return this.open(pipe, address);
    const link = this.links.get(id);
    if (!link) return null;
    if (link.resume(pipe, request.readUInt32BE(8))) return link;
    this.end(link);
    return null;
  }

  private open(pipe: Pipe, address: string): Link {
    // The id is all that a resume has to show, so nobody may guess it.
    let id = randomInt(1, 2 ** 32);
    while (this.links.has(id)) id = randomInt(1, 2 ** 32);
    const link = new Link(id);
    this.links.set(id, link);
    this.events.opened(link, address);
    link.start(pipe);
    return link;
  }

  private forgetOld(): void {
    for (const link of this.links.values()) {
      if (link.brokenAt > 0 && this.now() - link.brokenAt > KEPT_SECONDS) this.end(link);
    }
  }

  private end(link: Link): void {
    link.close();
    this.links.delete(link.id);
    this.events.ended(link);
  }
}
