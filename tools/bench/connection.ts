// What the connection's own work on its bytes costs, in both directions, without any network.
import { FrameReader } from '../../src/core/network/frame_reader';
import { decodeFrame, encodeFrame, MessageType } from '../../src/core/network/packet';
import { Rewriter } from '../../src/core/network/rewriter';

const MB = 1 << 20;
const push = { msgType: MessageType.MsgPush, msgID: 1, payload: new Uint8Array(200) };
const frame = encodeFrame(push);

/**
 * Each call starts with a fresh `Rewriter`, so ten calls of 1 MB never add to one another, while
 * one call of 10 MB gathers everything in a single writer. Encoding is part of the measured work.
 */
function send(bytes: number): void {
  const rewriter = new Rewriter();
  while (rewriter.written < bytes) rewriter.push(encodeFrame(push));
}

function receive(stream: Uint8Array, messageBytes: number): void {
  const reader = new FrameReader();
  // `subarray` gives a view and copies nothing, and it stops at the end of the stream, so the last
  // piece may be shorter. `messageBytes` must be above zero or the loop would not advance.
  for (let at = 0; at < stream.length; at += messageBytes) {
    reader.push(stream.subarray(at, at + messageBytes));
    // Takes out every frame that is ready before the next piece is pushed, since one piece may
    // complete no frame or several.
    for (let next = reader.next(); next; next = reader.next()) decodeFrame(next);
  }
}

function streamOf(bytes: number): Uint8Array {
  // Rounds up to whole frames so that the stream never ends inside one. With frames of 210 bytes,
  // 1 MB would become 4994 frames, or 1,048,740 bytes.
  const stream = new Uint8Array(Math.ceil(bytes / frame.length) * frame.length);
  for (let at = 0; at < stream.length; at += frame.length) stream.set(frame, at);
  return stream;
}

/** Milliseconds, the fastest of some rounds. */
function time(work: () => void): number {
  const rounds = Array.from({ length: 15 }, () => {
    const start = performance.now();
    work();
    return performance.now() - start;
  });
  return Math.min(...rounds);
}

/** 10 MB at once against ten times 1 MB. */
function compare(what: string, work: (megabytes: 1 | 10) => void): void {
  // Work that grows in proportion to its bytes gives a ratio near 1. Work that grows with their
  // square would give about 10, as 100 units stand against ten times 1.
  const once = time(() => work(10));
  const parts = time(() => {
    for (let part = 0; part < 10; part++) work(1);
  });
  console.log(
    `${what}: 10 MB take ${(once / parts).toFixed(2)} times as long as ten times 1 MB (${once.toFixed(0)} ms)`,
  );
}

export async function run(): Promise<void> {
  compare('sending', megabytes => send(megabytes * MB));
  // The streams are made before any clock starts, so filling them is not counted as receiving.
  const streams = { 1: streamOf(MB), 10: streamOf(10 * MB) };
  for (const messageBytes of [frame.length, 50, 65_536]) {
    compare(`receiving in messages of ${messageBytes} bytes`, megabytes => {
      receive(streams[megabytes], messageBytes);
    });
  }
}
