// The frames of the connection: a length, a type, a header by type and an encoded message.
import { ByteBuffer } from '../../framework/bytes';
import { Logger } from '../../framework/logger';

export enum MessageType {
  MsgReq = 1,
  MsgReply = 2,
  MsgPush = 3,
  MsgErr = 4,
  MsgPing = 5,
  MsgPong = 6,
}

export interface Packet {
  readonly msgType: MessageType;
  readonly msgID?: number;
  readonly seq?: number;
  readonly errcode?: number;
  /** The encoded message. */
  readonly payload?: Uint8Array | null;
}

/** What stands between type and payload, 4 bytes each. */
const headers: Readonly<Record<MessageType, readonly ('msgID' | 'seq' | 'errcode')[]>> = {
  [MessageType.MsgReq]: ['msgID', 'seq'],
  [MessageType.MsgReply]: ['seq'],
  [MessageType.MsgPush]: ['msgID'],
  [MessageType.MsgErr]: ['errcode', 'seq'],
  [MessageType.MsgPing]: [],
  [MessageType.MsgPong]: [],
};

/** The whole frame, in a store of its own that is no larger. */
export function encodeFrame(packet: Packet): Uint8Array<ArrayBuffer> {
  const header = headers[packet.msgType];
  const payload = packet.payload ?? new Uint8Array();
  const length = 1 + 4 * header.length + payload.length;
  const frame = new ByteBuffer(4 + length);
  frame.writeU32(length);
  frame.writeU8(packet.msgType);
  for (const field of header) frame.writeU32(packet[field] ?? 0);
  frame.append(payload);
  return frame.peek();
}

/** Reads a frame behind its length; null for an unknown type, or without its whole header. */
export function decodeFrame(frame: ByteBuffer): Packet | null {
  const msgType: MessageType = frame.unread > 0 ? frame.readU8() : 0;
  const header = headers[msgType];
  if (!header || frame.unread < 4 * header.length) {
    Logger.log('error msgType %d', msgType);
    return null;
  }
  const packet: { -readonly [K in keyof Packet]: Packet[K] } = { msgType };
  for (const field of header) packet[field] = field === 'seq' ? frame.readU32() : frame.readI32();
  packet.payload = frame.peek();
  return packet;
}
