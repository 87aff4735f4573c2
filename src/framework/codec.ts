import { base64Decode, base64Encode } from '@bufbuild/protobuf/wire';
import { md5 as digest } from '@noble/hashes/legacy.js';
import { bytesToHex } from '@noble/hashes/utils.js';
import { strFromU8, strToU8, Unzlib, zlibSync } from 'fflate';
import { ByteBuffer } from './bytes';

/** A slice of this size unpacks to about 1 MB at most, so a limit is noticed before memory runs out. */
const SLICE = 1024;

/** Packs into one zlib stream. */
export function deflate(bytes: Uint8Array): Uint8Array {
  return zlibSync(bytes);
}

/** Unpacks a zlib stream; throws when it is damaged or its content larger than `maxSize`. */
export function inflate(bytes: Uint8Array, maxSize = 1024 * 1024): Uint8Array {
  const parts: Uint8Array[] = [];
  let size = 0;
  const stream = new Unzlib(part => {
    size += part.length;
    if (size > maxSize) throw new RangeError(`unpacks to more than ${maxSize} bytes`);
    parts.push(part);
  });
  let at = 0;
  do {
    stream.push(bytes.subarray(at, at + SLICE), at + SLICE >= bytes.length);
    at += SLICE;
  } while (at < bytes.length);
  const whole = join(parts, size);
  if (new ByteBuffer(bytes.subarray(-4)).readU32() !== adler32(whole))
    throw new Error('the checksum is wrong');
  return whole;
}

/** What a zlib stream ends with. */
function adler32(bytes: Uint8Array): number {
  let [low, high] = [1, 0];
  for (const byte of bytes) {
    low = (low + byte) % 65521;
    high = (high + low) % 65521;
  }
  return high * 65536 + low;
}

function join(parts: Uint8Array[], size: number): Uint8Array {
  const whole = new Uint8Array(size);
  let at = 0;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}

export function toBase64(bytes: Uint8Array): string {
  return base64Encode(bytes);
}

/** Throws when the text is not Base64. */
export function fromBase64(text: string): Uint8Array {
  return base64Decode(text);
}

export function toUtf8(text: string): Uint8Array {
  return strToU8(text);
}

export function fromUtf8(bytes: Uint8Array): string {
  return strFromU8(bytes);
}

/** 32 lower-case hexadecimal digits, over UTF-8. */
export function md5(text: string): string {
  return bytesToHex(digest(toUtf8(text)));
}

/** Null when the text is no JSON. */
export function parseJson(text: string | null | undefined): unknown {
  try {
    return JSON.parse(text ?? 'null');
  } catch {
    return null;
  }
}

/** Whether what was read from outside is an object with named members. */
export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** Its members; none where it is no such object. */
export function asRecord(value: unknown): Record<string, unknown> {
  return isRecord(value) ? value : {};
}
