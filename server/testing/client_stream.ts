// The client's end of a connection, as small as tests need it.
import type { Pipe } from '../link/links';

export class ClientStream {
  onFrame: (frame: Buffer) => void = () => {};
  private id = 0;
  private pipe: Pipe | null = null;
  private sent = Buffer.alloc(0);
  private read = 0;
  private unread = Buffer.alloc(0);
  private greeted = false;

  /** Begins a connection, or goes on with the one that it had. */
  attach(pipe: Pipe): void {
    this.pipe = pipe;
    this.greeted = false;
    const request = Buffer.alloc(12);
    request.writeUInt32BE(this.id, 0);
    request.writeUInt32BE(this.sent.length, 4);
    request.writeUInt32BE(this.read, 8);
    pipe.send(request);
  }

  send(frame: Uint8Array): void {
    const size = Buffer.alloc(4);
    size.writeUInt32BE(frame.length);
    const bytes = Buffer.concat([size, frame]);
    this.sent = Buffer.concat([this.sent, bytes]);
    if (this.greeted) this.pipe?.send(bytes);
  }

  receive(bytes: Buffer): void {
    if (!this.greeted) {
      this.greet(bytes);
      return;
    }
    this.read += bytes.length;
    this.unread = Buffer.concat([this.unread, bytes]);
    while (this.unread.length >= 4 && this.unread.length >= 4 + this.unread.readUInt32BE(0)) {
      const end = 4 + this.unread.readUInt32BE(0);
      const frame = this.unread.subarray(4, end);
      this.unread = this.unread.subarray(end);
      this.onFrame(frame);
    }
  }

  /** The server's first message tells the id of a new connection, or what it has written and read of an old one. */
  private greet(answer: Buffer): void {
    if (this.id === 0) this.id = answer.readUInt32BE(0);
    const serverRead = answer.length === 8 ? answer.readUInt32BE(4) : 0;
    this.greeted = true;
    if (serverRead < this.sent.length) this.pipe?.send(this.sent.subarray(serverRead));
  }
}
