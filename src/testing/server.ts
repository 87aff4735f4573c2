// A test's hold on the game server of its process.
import { vi } from 'vitest';
import { handlers } from '../../server/handlers';
import { Refusal } from '../../server/refusal';
import type { ServerListFile } from '../core/network/outside';
import type { CallId } from '../core/network/rpc';

/** The server's answers, by the id of the request. */
export const serverHandlers = handlers as unknown as Record<number, (...args: unknown[]) => unknown>;

export function listOf({ port }: { port: number }): ServerListFile {
  return { status: 0, message: '', servers: [{ host: '127.0.0.1', port, wsshost: '', wssport: 0 }] };
}

/** The next requests of this kind get these codes in place of an answer. */
export function refuseNext(id: CallId, ...codes: number[]): void {
  const handler = vi.spyOn(serverHandlers, id);
  for (const code of codes) {
    handler.mockImplementationOnce(() => {
      throw new Refusal(code);
    });
  }
}

/** The server gives this reply to such requests from now on, whatever it would have said. */
export function answerWith(id: CallId, reply?: unknown) {
  return vi.spyOn(serverHandlers, id).mockReturnValue(reply);
}
