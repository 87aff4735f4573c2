// Requests that wait for their answer, and what answers the server's own messages.
import { callSafely, logError } from '../../framework/callbacks';
import { Logger } from '../../framework/logger';
import { MessageID } from '../../messages/message_id_pb';
import { MessageType, type Packet } from './packet';

/** Code of a request that was ended without an answer. */
export const ENDED = 9999;

export interface Answer {
  /** 0: success. */
  readonly errcode: number;
  /** Null when there was no answer. */
  readonly payload: Uint8Array | null;
}

/** Answers one message of the server. */
export interface RemoteProxy {
  readonly seq: number;
  response(message?: Uint8Array | null): void;
  errResponse(code: number): void;
  okResponse(): void;
}

type Handler = (payload: Uint8Array, proxy: RemoteProxy) => unknown;
type Write = (packet: Packet) => void;

const waiting = new Map<number, (answer: Answer) => void>();
const handlers = new Map<number, Handler>();
/** Counts on for as long as the client runs. */
let lastSeq = 0;
let lost = 0;

/** Sends a request and waits for its answer, whichever connection brings it. */
export function sendRequest(msgID: number, payload: Uint8Array, write: Write): Promise<Answer> {
  const seq = ++lastSeq;
  Logger.log(`rpcCall msgId = ${msgID}<${MessageID[msgID]}> seq = ${seq}`);
  return new Promise(resolve => {
    waiting.set(seq, resolve);
    write({ msgType: MessageType.MsgReq, msgID, seq, payload });
  });
}

export function isAnswerDue(): boolean {
  return waiting.size > 0;
}

/** How many requests have ended without an answer so far. The server may have carried out any of them. */
export function lostCalls(): number {
  return lost;
}

/** Ends all requests that wait: their answers will not come. */
export function endCalls(): void {
  const ended = [...waiting.values()];
  waiting.clear();
  lost += ended.length;
  for (const resolve of ended) resolve({ errcode: ENDED, payload: null });
}

/** One handler for a message; a later one takes its place. */
export function setHandler(msgID: number, handler: Handler): void {
  handlers.set(msgID, handler);
}

export function hasHandler(msgID: number): boolean {
  return handlers.has(msgID);
}

/** Takes everything that arrives; `write` answers over the same connection. True when somebody has waited for it. */
export function onSocketData(packet: Packet, write: Write): boolean {
  const { msgType, msgID = 0, seq = 0, errcode = 0 } = packet;
  const payload = packet.payload ?? new Uint8Array();
  Logger.log(
    `onSocketData msgType=${MessageType[msgType]}, msgID=${msgID}<${MessageID[msgID] ?? ''}>, seq=${seq}, errcode=${errcode}`,
  );
  if (msgType === MessageType.MsgReply) return complete(seq, { errcode: 0, payload });
  if (msgType === MessageType.MsgErr) return complete(seq, { errcode, payload: new Uint8Array() });
  if (msgType === MessageType.MsgReq || msgType === MessageType.MsgPush) {
    const handler = handlers.get(msgID);
    if (handler) callSafely(logError, handler, undefined, payload, createProxy(seq, write));
    else Logger.log('handleRequest no handler, msgId=%d', msgID);
  }
  return false;
}

function complete(seq: number, answer: Answer): boolean {
  const resolve = waiting.get(seq);
  waiting.delete(seq);
  if (resolve) resolve(answer);
  else Logger.log('late response', seq);
  return resolve !== undefined;
}

function createProxy(seq: number, write: Write): RemoteProxy {
  const errResponse = (errcode: number) => write({ msgType: MessageType.MsgErr, errcode, seq });
  return {
    seq,
    response: payload => write({ msgType: MessageType.MsgReply, seq, payload }),
    errResponse,
    okResponse: () => errResponse(0),
  };
}
