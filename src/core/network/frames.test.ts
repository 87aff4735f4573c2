/*
 * Checks the byte layout of frames, the cutting of received bytes back into frames, and the ring
 * that keeps sent bytes for a second sending. The expected bytes of the layout are written out by
 * hand, so that writer and reader cannot agree on the same mistake. The stream tests compare with
 * a plain concatenation of all frames.
 */
import { expect, test } from 'vitest';
import { ByteBuffer } from '../../framework/bytes';
import { FrameReader } from './frame_reader';
import { decodeFrame, encodeFrame, MessageType, type Packet } from './packet';
import { Rewriter, RING_BYTES } from './rewriter';

const payload = new Uint8Array([1, 2, 3]);

// The length counts what follows it: for the request 1 type byte + 8 header bytes + 3 payload
// bytes = 12. A msgID of -2 must come back signed, a seq of 2 ** 32 - 1 unsigned.
test.each<[string, Packet, number[]]>([
  ['ping', { msgType: MessageType.MsgPing }, [0, 0, 0, 1, 5]],
  [
    'request',
    { msgType: MessageType.MsgReq, msgID: -2, seq: 2 ** 32 - 1, payload },
    [0, 0, 0, 12, 1, 255, 255, 255, 254, 255, 255, 255, 255, 1, 2, 3],
  ],
  ['push', { msgType: MessageType.MsgPush, msgID: 258, payload }, [0, 0, 0, 8, 3, 0, 0, 1, 2, 1, 2, 3]],
  ['reply', { msgType: MessageType.MsgReply, seq: 7, payload }, [0, 0, 0, 8, 2, 0, 0, 0, 7, 1, 2, 3]],
  [
    'error',
    { msgType: MessageType.MsgErr, errcode: -1, seq: 7 },
    [0, 0, 0, 9, 4, 255, 255, 255, 255, 0, 0, 0, 7],
  ],
])('a %s is written and read', (_, packet, bytes) => {
  expect([...encodeFrame(packet)]).toEqual(bytes);
  expect(decodeFrame(new ByteBuffer(new Uint8Array(bytes.slice(4))))).toMatchObject(packet);
});

// In turn: no type byte, a type without a header entry, and a request with 5 of its 8 header
// bytes.
test.each([[[]], [[9, 0, 0, 0, 1]], [[1, 0, 0, 0, 1, 0]]])('a frame of %j is dropped', bytes => {
  expect(decodeFrame(new ByteBuffer(new Uint8Array(bytes)))).toBeNull();
});

test('frames arrive once and in order, wherever they are split and joined', () => {
  const frames = [{ msgType: MessageType.MsgPing }, { msgType: MessageType.MsgReply, seq: 1, payload }];
  const bytes = new Uint8Array([...frames, ...frames].flatMap(packet => [...encodeFrame(packet)]));
  for (let first = 0; first <= bytes.length; first++) {
    for (let second = first; second <= bytes.length; second++) {
      const reader = new FrameReader();
      const lengths: number[] = [];
      for (const part of [bytes.slice(0, first), bytes.slice(first, second), bytes.slice(second)]) {
        reader.push(part);
        for (let frame = reader.next(); frame; frame = reader.next()) lengths.push(frame.unread);
      }
      expect(lengths).toEqual([1, 8, 1, 8]);
    }
  }
});

test('the last bytes can be sent again, whatever was sent before', () => {
  const rewriter = new Rewriter();
  let log = Buffer.alloc(0);
  // The first four sizes add up to exactly RING_BYTES, the next byte overwrites the oldest one,
  // and 250,000 is more than the ring holds at once.
  for (const size of [5, 40_000, 60_000, 2395, 1, 250_000, 99, RING_BYTES, 0, 70_000]) {
    const frame = Uint8Array.from({ length: size }, (_, index) => (size + index) % 251);
    rewriter.push(frame);
    log = Buffer.concat([log, frame]);
    const oldest = Math.max(0, log.length - RING_BYTES);
    for (const from of [log.length, Math.max(oldest, log.length - 300), oldest]) {
      const again = Buffer.concat(rewriter.since(from) ?? []);
      expect(again.equals(log.subarray(from))).toBe(true);
    }
    if (oldest > 0) expect(rewriter.since(oldest - 1)).toBeNull();
    expect(rewriter.since(log.length + 1)).toBeNull();
  }
});
