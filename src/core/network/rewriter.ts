/** How much of what was sent can be sent again. */
export const RING_BYTES = 102_400;

/** Keeps the last bytes that were sent, for a server that did not get them. */
export class Rewriter {
  /** How many bytes have been sent since the connection was made; the byte of number n lies at n % size. */
  written = 0;
  private readonly ring = new Uint8Array(RING_BYTES);

  push(frame: Uint8Array): void {
    this.written += frame.length;
    const kept = frame.subarray(-RING_BYTES);
    const start = (this.written - kept.length) % RING_BYTES;
    this.ring.set(kept.subarray(0, RING_BYTES - start), start);
    this.ring.set(kept.subarray(RING_BYTES - start));
  }

  /** Everything behind the first `count` bytes, in one or two pieces; null when it is gone or was never sent. */
  since(count: number): Uint8Array<ArrayBuffer>[] | null {
    const missing = this.written - count;
    if (missing < 0 || missing > RING_BYTES) return null;
    const start = count % RING_BYTES;
    const end = start + missing;
    const pieces = [this.ring.slice(start, end), this.ring.slice(0, Math.max(0, end - RING_BYTES))];
    return pieces.filter(piece => piece.length > 0);
  }
}
