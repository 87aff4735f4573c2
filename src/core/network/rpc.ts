// The way of all features to the game server: requests that are answered, notices that are not, and pushes.
import { create, type DescMessage, fromBinary, type MessageInitShape, toBinary } from '@bufbuild/protobuf';
import { Deferred } from '../../framework/async';
import { Logger } from '../../framework/logger';
import { TipToaster } from '../../framework/tips';
import { MessageID } from '../../messages/message_id_pb';
import {
  type ArgOf,
  type CallId,
  calls,
  type NoticeId,
  notices,
  type PushId,
  type PushOf,
  pushes,
  type ReplyOf,
} from '../../messages/rpc_map';
import { GlobalConfig } from '../config/global_config';
import { type Answer, ENDED, endCalls, hasHandler, type RemoteProxy, sendRequest, setHandler } from './calls';
import { outside } from './outside';
import { MessageType, type Packet } from './packet';
import { SConn } from './sconn';

export type { ArgOf, CallId, NoticeId, PushId, PushOf, RemoteProxy, ReplyOf };

export interface RpcResult<R> extends Answer {
  /** Set exactly when the code is 0 and the request has an answer. */
  readonly reply: R | null;
}

/** What may be sent while the player is being logged in again. */
const passesGate: ReadonlySet<number> = new Set([MessageID.C2S_LOGIN, MessageID.C2S_FATIGUE_CERTIFICATION]);

/** Stands while the connection is being replaced: requests wait for it. */
let gate: Deferred | null = null;
let closing: Promise<void> | null = null;
/** Notices that may be lost: the server reads in order, so its answer to a later request tells that they have come. */
let unproved: readonly Packet[] = [];

/** Asks the server. Never rejects: read the code. */
export async function rpcCall<K extends CallId>(
  id: K,
  message: ArgOf<K> | null = null,
  showMask = true,
  showErrTip = true,
): Promise<RpcResult<ReplyOf<K>>> {
  const [request, reply]: readonly [DescMessage | null, DescMessage | null] = calls[id];
  const payload = encode(request, message);
  if (!payload) return { errcode: ENDED, payload: null, reply: null };
  while (!passesGate.has(id) && hold()) await hold();
  // Not before: what the player is asked meanwhile would lie under the mask.
  const mask = showMask ? outside.netMask : null;
  mask?.show();
  // The login goes over a connection that has brought no notice yet.
  const earlier = gate ? [] : unproved;
  const answer = await sendRequest(id, payload, write);
  if (answer.errcode !== ENDED) unproved = unproved.filter(notice => !earlier.includes(notice));
  const result = decode(reply, answer);
  mask?.hide();
  if (result.errcode === ENDED && showErrTip) {
    // It may have been done: what the caller takes for a failure is none.
    TipToaster.inst.tipAlone('连接曾中断，请先确认刚才的操作是否已生效');
  } else if (result.errcode !== 0 && showErrTip && GlobalConfig.inst.debug) {
    TipToaster.inst.tip(`#cr${id} code ${result.errcode}#n`);
  }
  return result as RpcResult<ReplyOf<K>>;
}

/** Tells the server something that it does not answer, and that does no harm when it is told twice. */
export function rpcPush<K extends NoticeId>(id: K, message: ArgOf<K> | null = null): void {
  const payload = encode(notices[id], message);
  if (payload) void sendNotice({ msgType: MessageType.MsgPush, msgID: id, payload });
}

/** In the same line as the requests that wait for the connection, or it would overtake them. */
async function sendNotice(notice: Packet): Promise<void> {
  while (hold()) await hold();
  unproved = [...unproved, notice];
  write(notice);
}

/** The handler runs before the next message of the server is read; a later one takes its place. */
export function registerRpcHandler<K extends PushId>(
  id: K,
  handler: (message: PushOf<K>, proxy: RemoteProxy) => void,
): void {
  const schema: DescMessage | null = pushes[id];
  setHandler(id, (payload, proxy) => handler((schema && fromBinary(schema, payload)) as PushOf<K>, proxy));
}

/** The names of the pushes that would arrive unheard. */
export function unhandledPushes(): string[] {
  return Object.keys(pushes).flatMap(id => (hasHandler(Number(id)) ? [] : MessageID[Number(id)]));
}

/** Ends the connection and all requests that wait; new ones wait for `openNetwork`. */
export async function closeNetwork(): Promise<void> {
  if (!gate) {
    gate = new Deferred();
    closing = SConn.inst.close().then(endCalls);
  }
  await closing;
}

/** What the old connection may have lost comes first. */
export function openNetwork(): void {
  gate?.resolve();
  gate = null;
  for (const notice of unproved) write(notice);
}

/** What new requests wait for. Sent into a broken connection, they would be lost when it cannot be resumed. */
function hold(): Promise<void> | null {
  return gate?.promise ?? SConn.inst.repair;
}

function write(packet: Packet): void {
  SConn.inst.writePacket(packet);
}

/** Null when a value does not fit its field. */
function encode(schema: DescMessage | null, message: unknown): Uint8Array | null {
  if (!schema) return new Uint8Array();
  try {
    return toBinary(schema, create(schema, (message ?? undefined) as MessageInitShape<DescMessage>));
  } catch (error) {
    Logger.error(`${schema.name} cannot be written`, error);
    return null;
  }
}

/** An answer that cannot be read is none. */
function decode(schema: DescMessage | null, answer: Answer): RpcResult<unknown> {
  if (answer.errcode !== 0 || !answer.payload || !schema) return { ...answer, reply: null };
  try {
    return { ...answer, reply: fromBinary(schema, answer.payload) };
  } catch (error) {
    Logger.error('an answer of the server cannot be read', error);
    return { errcode: ENDED, payload: null, reply: null };
  }
}
