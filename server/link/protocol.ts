// Which message each request, answer and push carries, as types.
import {
  create,
  type DescMessage,
  fromBinary,
  type MessageInitShape,
  type MessageShape,
  toBinary,
} from '@bufbuild/protobuf';
import {
  type CallId,
  calls,
  type NoticeId,
  notices,
  type PushArg,
  type PushId,
  pushes,
  type Received,
} from '../../src/messages/rpc_map';
import type { Player } from '../player';
import { refuse } from '../refusal';
import { encodeFrame } from './frames';

/** A refusal is thrown. */
type Handler<Arg, Reply> = (
  player: Player,
  arg: Received<Arg>,
) => Reply extends DescMessage ? MessageInitShape<Reply> : void;

/** What answers each request. */
export type Handlers = {
  readonly [K in CallId]: Handler<(typeof calls)[K][0], (typeof calls)[K][1]>;
} & {
  readonly [K in NoticeId]: Handler<(typeof notices)[K], null>;
};

export const isCall = (id: number): id is CallId => Object.hasOwn(calls, id);
export const isNotice = (id: number): id is NoticeId => Object.hasOwn(notices, id);

/** Room for the longest token of a host. */
const LONGEST_TEXT = 4096;

function holdsLongText(value: unknown): boolean {
  if (typeof value === 'string') return value.length > LONGEST_TEXT;
  if (typeof value !== 'object' || value === null || value instanceof Uint8Array) return false;
  return Object.values(value).some(holdsLongText);
}

/** Bytes that are no such message refuse the request, and so does a text without measure. */
export function decode<D extends DescMessage>(schema: D, bytes: Uint8Array): MessageShape<D> {
  try {
    const message = fromBinary(schema, bytes);
    return holdsLongText(message) ? refuse() : message;
  } catch {
    return refuse();
  }
}

export function encode<D extends DescMessage>(schema: D, message: MessageInitShape<D>): Uint8Array {
  return toBinary(schema, create(schema, message));
}

export function pushFrame<K extends PushId>(id: K, arg: PushArg<K>): Uint8Array {
  const schema: DescMessage | null = pushes[id];
  const payload = schema ? encode(schema, arg as MessageInitShape<DescMessage>) : new Uint8Array();
  return encodeFrame({ type: 'push', id, payload });
}

/** Runs the handler of a request or notice on encoded messages. */
export function callHandler(
  handlers: Handlers,
  id: CallId | NoticeId,
  player: Player,
  payload: Uint8Array,
): Uint8Array {
  const [request, answer]: readonly [DescMessage | null, DescMessage | null] = isCall(id)
    ? calls[id]
    : [notices[id], null];
  const handler = handlers[id] as (player: Player, arg: unknown) => unknown;
  const reply = handler(player, request && decode(request, payload));
  return answer ? encode(answer, reply as MessageInitShape<DescMessage>) : new Uint8Array();
}
