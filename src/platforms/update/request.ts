/*
 * Puts a question to the update server and turns whatever comes back into a code on a result
 * object. `askUpdateServer` sends the request, `readAnswer` sorts the outcome, and the caller's
 * `ret` checks and takes the fields of its own kind of reply.
 */
import { isRecord, parseJson } from '../../framework/codec';
import { encodeQuery, HttpClient, type HttpResult } from '../../framework/http';
import { Logger } from '../../framework/logger';
import { type ReplyRet, UpdateError } from './results';

function readAnswer(answer: HttpResult, ret: ReplyRet): number {
  if (answer.kind === 'timeout') return UpdateError.Timeout;
  if (answer.kind === 'error') return UpdateError.Network;
  Logger.log('[update] status', answer.status);
  const reply = answer.status >= 200 && answer.status <= 304 ? parseJson(answer.text) : null;
  if (!isRecord(reply) || typeof reply.code !== 'number') return UpdateError.Server;
  if (reply.code !== 0) return reply.code;
  // Code 0 is not enough: when `ret` refuses the fields, the result is 9000.
  return ret.read(reply) ? 0 : UpdateError.Server;
}

/** Fills `ret` with the update server's answer. Never rejects: every failure is a code. */
export async function askUpdateServer<T extends ReplyRet>(
  endpoint: string,
  query: Record<string, string | number>,
  ret: T,
): Promise<T> {
  const headers = { 'Content-Type': 'application/x-www-form-urlencoded' };
  ret.errcode = readAnswer(await HttpClient.get(endpoint + encodeQuery(query), headers), ret);
  return ret;
}
