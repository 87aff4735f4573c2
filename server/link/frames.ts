// What goes over a connection: frames, each a length, a type, a header by type and an encoded message.

const FrameType = { request: 1, reply: 2, push: 3, error: 4, ping: 5, pong: 6 } as const;

export type Frame =
  | { type: 'request'; id: number; seq: number; payload: Uint8Array }
  | { type: 'reply'; seq: number; payload: Uint8Array }
  | { type: 'push'; id: number; payload: Uint8Array }
  | { type: 'error'; code: number; seq: number }
  | { type: 'ping' | 'pong' };

const header: Record<Frame['type'], number> = { request: 8, reply: 4, push: 4, error: 8, ping: 0, pong: 0 };
const names = Object.keys(FrameType) as Frame['type'][];

/** The bytes behind the length. */
export function encodeFrame(frame: Frame): Buffer {
  const payload = 'payload' in frame ? frame.payload : new Uint8Array();
  const size = 1 + header[frame.type];
  const bytes = Buffer.alloc(size + payload.length);
  bytes[0] = FrameType[frame.type];
  if (frame.type === 'request' || frame.type === 'push') bytes.writeInt32BE(frame.id, 1);
  if (frame.type === 'error') bytes.writeInt32BE(frame.code, 1);
  if ('seq' in frame) bytes.writeUInt32BE(frame.seq, size - 4);
  bytes.set(payload, size);
  return bytes;
}

/** Nothing for a frame of unknown type, or one that is too short for its header. */
export function decodeFrame(bytes: Buffer): Frame | null {
  const type = names.find(name => FrameType[name] === bytes[0]);
  if (!type || bytes.length < 1 + header[type]) return null;
  const size = 1 + header[type];
  const payload = bytes.subarray(size);
  switch (type) {
    case 'request':
      return { type, id: bytes.readInt32BE(1), seq: bytes.readUInt32BE(5), payload };
    case 'push':
      return { type, id: bytes.readInt32BE(1), payload };
    case 'reply':
      return { type, seq: bytes.readUInt32BE(1), payload };
    case 'error':
      return { type, code: bytes.readInt32BE(1), seq: bytes.readUInt32BE(5) };
    default:
      return { type };
  }
}
