type Bytes = Uint8Array<ArrayBuffer>;

/** Bytes that are written at the end and read from the front; numbers are big-endian. */
export class ByteBuffer {
  private bytes: Bytes;
  private view: DataView;
  private start = 0;
  private end = 0;
  /** Bytes that were given are read in place and copied before anything is written. */
  private borrowed = false;

  constructor(source: number | Uint8Array = 64) {
    this.bytes = typeof source === 'number' ? new Uint8Array(source) : (source as Bytes);
    this.view = viewOf(this.bytes);
    if (typeof source !== 'number') {
      this.end = source.length;
      this.borrowed = true;
    }
  }

  /** How many bytes are left from the read position to the end. */
  get unread(): number {
    return this.end - this.start;
  }

  /** Adds a copy; another buffer keeps its own bytes unread. */
  append(source: Uint8Array | ByteBuffer, offset = 0, length?: number): void {
    const bytes = source instanceof ByteBuffer ? source.peek() : source;
    const part = bytes.subarray(offset, length === undefined ? undefined : offset + length);
    const at = this.grow(part.length);
    this.bytes.set(part, at);
  }

  /** Hands all unread bytes over and answers how many there were. */
  moveTo(target: ByteBuffer): number {
    const count = this.unread;
    if (target.unread === 0) this.swap(target);
    else target.append(this);
    this.clear();
    return count;
  }

  /** A copy of exactly `count` unread bytes, which belongs to the receiver. */
  take(count: number): ByteBuffer {
    const from = this.skip(count);
    return new ByteBuffer(this.bytes.slice(from, from + count));
  }

  /** The unread bytes in place, valid until the next write. */
  peek(): Bytes {
    return this.bytes.subarray(this.start, this.end);
  }

  /** A copy of the unread bytes. */
  toBytes(): Bytes {
    return this.bytes.slice(this.start, this.end);
  }

  clear(): void {
    this.start = 0;
    this.end = 0;
  }

  writeU8(v: number): void {
    const at = this.grow(1);
    this.view.setUint8(at, v);
  }

  writeU32(v: number): void {
    const at = this.grow(4);
    this.view.setUint32(at, v);
  }

  readU8(): number {
    return this.view.getUint8(this.skip(1));
  }

  readI32(): number {
    return this.view.getInt32(this.skip(4));
  }

  readU32(): number {
    return this.view.getUint32(this.skip(4));
  }

  private swap(other: ByteBuffer): void {
    const { bytes, view, start, end, borrowed } = this;
    Object.assign(this, other);
    Object.assign(other, { bytes, view, start, end, borrowed });
  }

  /** Moves the read position on and gives the old one. */
  private skip(count: number): number {
    if (count > this.unread) throw new RangeError(`${count} bytes wanted, ${this.unread} left`);
    const from = this.start;
    this.start += count;
    return from;
  }

  /** Moves the end on and gives the old one. */
  private grow(count: number): number {
    if (this.borrowed || this.end + count > this.bytes.length) this.makeRoom(count);
    const from = this.end;
    this.end += count;
    return from;
  }

  /** Moves the unread bytes to the front, into a store twice as large when they fill more than half. */
  private makeRoom(count: number): void {
    const needed = 2 * (this.unread + count);
    const unread = this.peek();
    if (this.borrowed || needed > this.bytes.length) {
      this.bytes = new Uint8Array(Math.max(needed, 64));
      this.view = viewOf(this.bytes);
      this.borrowed = false;
    }
    this.bytes.set(unread);
    this.start = 0;
    this.end = unread.length;
  }
}

function viewOf(bytes: Bytes): DataView {
  return new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
}
