/*
 * Runs small HTTP servers for the tests and answers from files on disk. serve collects the body of
 * a request as text and gives it with the parsed address to the handler, which must end the
 * response itself. A handler usually looks its file up with findFile and passes the bytes, or null
 * for a missing file, on to send, which makes a 200 or a 404 of them.
 */
import { existsSync, readFileSync, statSync } from 'node:fs';
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join } from 'node:path';
import { text } from 'node:stream/consumers';

export interface Site {
  /** "http://127.0.0.1:1234" */
  origin: string;
  close(): void;
}

type Handler = (url: URL, response: ServerResponse, body: string) => unknown;

/** A real HTTP server on a free port. */
export async function serve(handle: Handler): Promise<Site> {
  const server = createServer(async (request, response) => {
    response.setHeader('Access-Control-Allow-Origin', '*').setHeader('Cache-Control', 'no-store');
    try {
      // Awaited inside the try, so that a rejected promise becomes a 500 as a thrown error does.
      await handle(new URL(request.url ?? '', 'http://site'), response, await text(request));
    } catch (error) {
      response.writeHead(500).end(String(error));
    }
  });
  // Port 0 lets the system choose a free one, which is known only after listening has begun. The
  // origin is therefore read after this.
  await new Promise<void>(resolve => void server.listen(0, '127.0.0.1', resolve));
  return {
    origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    // Closing alone would wait for connections still in use, so these are cut as well.
    close: () => server.close().closeAllConnections(),
  };
}

/** The file of that path in the first folder that has one. */
export function findFile(folders: readonly string[], path: string): Buffer | null {
  const file = folders
    .map(folder => join(folder, path))
    .find(file => existsSync(file) && statSync(file).isFile());
  return file ? readFileSync(file) : null;
}

const types: Record<string, string | undefined> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.webp': 'image/webp',
  '.png': 'image/png',
};

export function send(response: ServerResponse, path: string, content: Buffer | string | null): void {
  const type = types[extname(path)] ?? 'application/octet-stream';
  response.writeHead(content === null ? 404 : 200, { 'Content-Type': type }).end(content ?? '');
}
