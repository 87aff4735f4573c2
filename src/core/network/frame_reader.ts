import { ByteBuffer } from '../../framework/bytes';

const LENGTH_BYTES = 4;

/** Cuts the received bytes into frames, wherever the messages begin and end that bring them. */
export class FrameReader {
  /** How many bytes have arrived since the connection was made. */
  read = 0;
  private readonly received = new ByteBuffer();
  /** Length of the frame that arrives now; -1 until it is known. */
  private awaited = -1;

  push(bytes: Uint8Array): void {
    this.read += bytes.length;
    new ByteBuffer(bytes).moveTo(this.received);
  }

  /** The next frame that has arrived as a whole, without its length. */
  next(): ByteBuffer | null {
    const { received } = this;
    if (this.awaited < 0) {
      if (received.unread < LENGTH_BYTES) return null;
      this.awaited = received.readU32();
    }
    if (received.unread < this.awaited) return null;
    const frame = received.take(this.awaited);
    this.awaited = -1;
    return frame;
  }
}
