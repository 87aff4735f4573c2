// The usual ways in which a manager asks the server. `name` tells in the log which request has failed.
import { Logger } from '../../framework/logger';
import { ENDED } from './calls';
import { type ArgOf, type CallId, type ReplyOf, type RpcResult, rpcCall } from './rpc';

const REPEATS = 2;

/** A lost connection is nobody's fault. */
export function logFailure(name: string, errcode: number): void {
  const log = errcode === ENDED ? Logger.warn : Logger.error;
  log(`[${name}] errcode =`, errcode);
}

/** Whether the server has done it. */
export async function request<K extends CallId>(name: string, id: K, message?: ArgOf<K>): Promise<boolean> {
  const { errcode } = await rpcCall(id, message);
  if (errcode !== 0) logFailure(name, errcode);
  return errcode === 0;
}

/** The reply of a call; null when there is none, which the log tells. */
export async function replyOf<R>(name: string, call: Promise<RpcResult<R>>): Promise<R | null> {
  const { errcode, reply } = await call;
  if (!reply) logFailure(name, errcode);
  return reply;
}

/** The server's answer; null when it has refused. */
export function requestReply<K extends CallId>(
  name: string,
  id: K,
  message?: ArgOf<K>,
): Promise<ReplyOf<K> | null> {
  return replyOf(name, rpcCall(id, message));
}

/** What the server holds, asked for again when the answer is lost; null when it refuses. */
export function fetchReply<K extends CallId>(
  name: string,
  id: K,
  message?: ArgOf<K>,
): Promise<ReplyOf<K> | null> {
  return replyOf(name, repeatableCall(id, message));
}

/** For a request that does no harm when it is carried out twice: it is sent again when its answer is lost. */
export async function repeatableCall<K extends CallId>(
  id: K,
  message: ArgOf<K> | null = null,
): Promise<RpcResult<ReplyOf<K>>> {
  for (let repeats = 0; ; repeats++) {
    const result = await rpcCall(id, message, true, false);
    if (result.errcode !== ENDED || repeats === REPEATS) return result;
  }
}
