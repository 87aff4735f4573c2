/*
 * Checks the byte buffer as a network stream would use it, then the codecs for packed text. Frames
 * are cut at every position and put together again, and a long run of numbers is written faster
 * than it is read. The codec cases cover one round trip, a known md5 digest and inputs that must
 * throw.
 */
import { describe, expect, test } from 'vitest';
import { ByteBuffer } from './bytes';
import { deflate, fromBase64, fromUtf8, inflate, md5, toBase64, toUtf8 } from './codec';

/**
 * The length counts what follows it: 1 byte of type, 4 of number, then the payload. The 6 UTF-8
 * bytes of '你好' give 5 + 6 = 11, in a frame of 15.
 */
function writeFrame(type: number, payload: Uint8Array): ByteBuffer {
  const frame = new ByteBuffer();
  frame.writeU32(5 + payload.length);
  frame.writeU8(type);
  frame.writeU32(-2);
  frame.append(payload);
  return frame;
}

test('a frame arrives whole wherever the stream is cut', () => {
  const bytes = writeFrame(7, toUtf8('你好')).toBytes();
  expect([...bytes.subarray(0, 9)]).toEqual([0, 0, 0, 11, 7, 255, 255, 255, 254]);
  for (let cut = 0; cut <= bytes.length; cut++) {
    const stream = new ByteBuffer();
    new ByteBuffer(bytes.subarray(0, cut)).moveTo(stream);
    expect(new ByteBuffer(bytes.subarray(cut)).moveTo(stream)).toBe(bytes.length - cut);
    const body = stream.take(stream.readU32());
    // Bytes that arrive after the take must not show up in the body already taken.
    stream.append(new Uint8Array(64).fill(1));
    expect([body.readU8(), body.readI32(), fromUtf8(body.peek())]).toEqual([7, -2, '你好']);
    // Of the body's 11 bytes 5 have been read, so at most 6 are left and 7 must throw.
    expect(() => body.take(7)).toThrow(RangeError);
  }
});

test('a long stream of frames keeps its order while it is read, and leaves given bytes alone', () => {
  const stream = new ByteBuffer(8);
  const given = new Uint8Array([0, 0, 0, 1]);
  const ring = new ByteBuffer(given);
  ring.clear();
  ring.writeU32(9);
  expect([...given]).toEqual([0, 0, 0, 1]);
  let next = 0;
  for (let written = 0; written < 1000; written++) {
    stream.writeU32(written);
    // Every third number is written without a read, so the backlog grows: 334 of 1000 stay unread
    // and next ends at 666.
    if (written % 3 !== 0) expect(stream.readU32()).toBe(next++);
  }
  ring.append(stream);
  expect(stream.unread).toBe((1000 - next) * 4);
  expect([ring.readU32(), ring.readU32()]).toEqual([9, next]);
});

describe('codecs', () => {
  test('a packed text comes back', () => {
    const text = '天赋 '.repeat(500);
    const code = toBase64(deflate(toUtf8(text)));
    expect(code.length).toBeLessThan(100);
    expect(fromUtf8(inflate(fromBase64(code)))).toBe(text);
    expect(md5('abc')).toBe('900150983cd24fb0d6963f7d28e17f72');
  });

  test.each<[string, () => unknown]>([
    ['grows too large', () => inflate(deflate(new Uint8Array(2_000_000)))],
    ['is cut off', () => inflate(deflate(toUtf8('some text')).subarray(0, 8))],
    ['is no packed data', () => inflate(toUtf8('some text'))],
    ['is empty', () => inflate(new Uint8Array())],
    ['is no Base64', () => fromBase64('{"a":1}')],
  ])('a pasted code that %s is refused', (_, read) => {
    expect(read).toThrow();
  });
});
