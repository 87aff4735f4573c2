// What the connection's own work on its bytes costs, in both directions, without any network.
import { FrameReader } from '../../src/core/network/frame_reader';
import { decodeFrame, encodeFrame, MessageType } from '../../src/core/network/packet';
import { Rewriter } from '../../src/core/network/rewriter';

const MB = 1 << 20;
const push = { msgType: MessageType.MsgPush, msgID: 1, payload: new Uint8Array(200) };
const frame = encodeFrame(push);

function send(bytes: number): void {
  const rewriter = new Rewriter();
  while (rewriter.written < bytes) rewriter.push(encodeFrame(push));
}

function receive(stream: Uint8Array, messageBytes: number): void {
  const reader = new FrameReader();
  for (let at = 0; at < stream.length; at += messageBytes) {
    reader.push(stream.subarray(at, at + messageBytes));
    for (let next = reader.next(); next; next = reader.next()) decodeFrame(next);
  }
}

function streamOf(bytes: number): Uint8Array {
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

function compare(what: string, work: (index: number) => void): void {
  const [small = 0, large = 0] = [0, 1].map(index => time(() => work(index)));
  const ratio = (large / small).toFixed(1);
  console.log(
    `${what}: 10 MB take ${ratio} times as long as 1 MB (${large.toFixed(1)} and ${small.toFixed(1)} ms)`,
  );
}

export async function run(): Promise<void> {
  const sizes = [MB, 10 * MB];
  const streams = sizes.map(streamOf);
  compare('sending', index => send(sizes[index] ?? 0));
  for (const messageBytes of [frame.length, 50, 65_536]) {
    compare(`receiving in messages of ${messageBytes} bytes`, index => {
      receive(streams[index] ?? frame, messageBytes);
    });
  }
}
