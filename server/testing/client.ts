// A player without screens: sends requests, and keeps what the server pushes.
import { type DescMessage, fromBinary } from '@bufbuild/protobuf';
import WebSocket from 'ws';
import {
  type ArgOf,
  type CallId,
  calls,
  type PushId,
  type PushOf,
  pushes,
  type ReplyOf,
} from '../../src/messages/rpc_map';
import { decodeFrame, encodeFrame } from '../link/frames';
import { encode } from '../link/protocol';
import { ClientStream } from './client_stream';

export interface Answer<K extends CallId> {
  code: number;
  reply: ReplyOf<K>;
}

interface Push {
  id: PushId;
  message: unknown;
}

export class TestClient {
  /** What was pushed since somebody last looked. */
  private pushed: Push[] = [];
  private readonly stream = new ClientStream();
  /**
   * One resolver per request still unanswered, by its `seq`; `take` calls it once and removes it.
   */
  private readonly waiting = new Map<number, (code: number, payload: Uint8Array) => void>();
  private socket: WebSocket | null = null;
  private seq = 0;

  static async connect(port: number): Promise<TestClient> {
    const client = new TestClient();
    // Set before dialling, so that the stream has somewhere to hand the very first frame.
    client.stream.onFrame = bytes => client.take(bytes);
    await client.dial(port);
    return client;
  }

  /** Opens a socket: the first one, or another after `cut`. */
  async dial(port: number): Promise<void> {
    const socket = new WebSocket(`ws://127.0.0.1:${port}`);
    this.socket = socket;
    // Every socket feeds the same stream, whose counts of bytes sent and read let a second `dial`
    // go on where the cut connection stopped.
    socket.on('message', data => this.stream.receive(data as Buffer));
    await new Promise((resolve, reject) => {
      socket.once('open', resolve);
      socket.once('error', reject);
    });
    this.stream.attach({ send: bytes => socket.send(bytes), close: () => socket.close() });
  }

  cut(): void {
    this.socket?.terminate();
  }

  /** Answers the code of a refusal, or 0 and the reply. */
  async try<K extends CallId>(id: K, arg?: ArgOf<K>): Promise<Answer<K>> {
    const [request, answer]: readonly [DescMessage | null, DescMessage | null] = calls[id];
    this.seq += 1;
    const { seq } = this;
    const payload = request ? encode(request, arg ?? {}) : new Uint8Array();
    return new Promise(resolve => {
      // The resolver is stored before the frame leaves, so an answer finds it however soon it
      // comes. No time limit applies: without an answer the promise stays pending.
      this.waiting.set(seq, (code, bytes) => {
        // The reply is null after a refusal, and also after a success if the call has no answer
        // schema.
        const reply = code === 0 && answer ? fromBinary(answer, bytes) : null;
        resolve({ code, reply: reply as Answer<K>['reply'] });
      });
      this.stream.send(encodeFrame({ type: 'request', id, seq, payload }));
    });
  }

  /**
   * For requests that a test expects to succeed: a refusal throws here, whereas `try` hands its
   * code back.
   */
  async call<K extends CallId>(id: K, arg?: ArgOf<K>): Promise<Answer<K>['reply']> {
    const { code, reply } = await this.try(id, arg);
    if (code !== 0) throw new Error(`Request ${id} was refused with code ${code}`);
    return reply;
  }

  /** The pushes of one kind since the last look, oldest first. */
  look<K extends PushId>(id: K): PushOf<K>[] {
    // Looking also takes away: a second look straight after gives an empty list, while pushes of
    // other kinds stay for their own look.
    const found = this.pushed.filter(push => push.id === id);
    this.pushed = this.pushed.filter(push => push.id !== id);
    return found.map(push => push.message as PushOf<K>);
  }

  private take(bytes: Buffer): void {
    const frame = decodeFrame(bytes);
    if (frame?.type === 'push') {
      const id = frame.id as PushId;
      const schema: DescMessage | null = pushes[id];
      // A push without a schema is kept with a null message, so that a test can still count it.
      this.pushed.push({ id, message: schema && fromBinary(schema, frame.payload) });
    }
    if (frame?.type !== 'reply' && frame?.type !== 'error') return;
    // An error carries its own code and gets an empty payload; a reply counts as code 0.
    this.waiting.get(frame.seq)?.(
      frame.type === 'error' ? frame.code : 0,
      frame.type === 'reply' ? frame.payload : new Uint8Array(),
    );
    this.waiting.delete(frame.seq);
  }
}
