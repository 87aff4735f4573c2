// The login against a game server of this process, as a player sees it.
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { vi } from 'vitest';
import { handlers } from '../../../server/handlers';
import { Refusal } from '../../../server/refusal';
import { type RunningServer, startServer } from '../../../server/server';
import { runFrames } from '../../engine/testing';
import { type Screen, ScreenManager } from '../../framework/screens';
import { testClock } from '../../framework/testing';
import { TipToaster } from '../../framework/tips';
import type { ServerListFile } from '../network/outside';
import type { CallId } from '../network/rpc';

/** The server's answers, by the id of the request. */
export const serverHandlers = handlers as unknown as Record<number, (...args: unknown[]) => unknown>;

export function startGameServer(): Promise<RunningServer> {
  return startServer({ folder: mkdtempSync(join(tmpdir(), 'login-')) });
}

export function listOf({ port }: { port: number }): ServerListFile {
  return { status: 0, message: '', servers: [{ host: '127.0.0.1', port, wsshost: '', wssport: 0 }] };
}

/** Runs frames until there is something. */
export async function waitFor<T>(find: () => T | null | undefined | false): Promise<T> {
  const end = performance.now() + 10_000;
  for (;;) {
    const found = find();
    if (found) return found;
    if (performance.now() > end) throw new Error('This never came');
    await runFrames(testClock, 1 / 60);
  }
}

/** Runs frames until the promise has ended. The server's answers take real time, which is not counted in frames. */
export async function ended<T>(promise: Promise<T>): Promise<T> {
  let done = false;
  const end = () => {
    done = true;
  };
  promise.then(end, end);
  await waitFor(() => done);
  return promise;
}

/** The screen of this class, when it has opened. */
export function screenOf<T extends Screen>(screenClass: { readonly URL: string; new (): T }): Promise<T> {
  return waitFor(() => {
    const screen = ScreenManager.inst.getView<T>(screenClass.URL);
    return screen?.isShow() && !ScreenManager.inst.isBusy(screen.name) && screen;
  });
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

/** What the player reads; he presses every button at once. */
export function readTips(): string[] {
  const texts: string[] = [];
  const note = (text: string) => void texts.push(text);
  vi.spyOn(TipToaster.inst, 'tip').mockImplementation(note);
  vi.spyOn(TipToaster.inst, 'alert').mockImplementation(async text => note(text));
  return texts;
}
