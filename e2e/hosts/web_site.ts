/*
 * Plays the web site and update server that the game asks for its status, version and patches.
 * open starts the HTTP server, and its origin is what devices put in place of the public address.
 * A request is noted first, then answered by a computed JSON reply or by a file from the releases'
 * remote folders. If a fault is set for its path, the answer is spoilt on the way out.
 */
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import type { ServerResponse } from 'node:http';
import { join } from 'node:path';
import deployment from './deployment.json';
import { findFile, type Site, send, serve } from './http';
import type { Release } from './releases';

/**
 * Taken off before a lookup, so the replies below have bare names. A path outside it keeps its
 * leading slash, as the server status does.
 */
const ROOT = '/delta_res/';

/** How an answer goes wrong. */
const faults = {
  down: (response: ServerResponse) => response.destroy(),
  garbage: (response: ServerResponse) => response.end('<html>Bad gateway</html>'),
  // Sends the first half with status 200, so only the content betrays it: of 5 bytes, 2 arrive.
  cut: (response: ServerResponse, content: Buffer) => response.end(content.subarray(0, content.length / 2)),
};

export function digestOf(content: Uint8Array): string {
  return createHash('sha256').update(content).digest('hex');
}

/** The makers' web site: the status of the game, and the update server with the files that builds have written. */
export class WebSite {
  /** The path of everything that was asked for. */
  readonly requests: string[] = [];
  private fault: { path: string; kind: keyof typeof faults } | null = null;
  private site: Site | null = null;
  private readonly folders: string[];

  private constructor(
    private readonly newest: string,
    releases: Release[],
  ) {
    this.folders = releases.map(release => release.remote);
  }

  /**
   * Opening has to wait for the server's port, which a constructor cannot do.
   */
  static async open(newest: string, releases: Release[]): Promise<WebSite> {
    const web = new WebSite(newest, releases);
    web.site = await serve((url, response) => web.respond(url.pathname, response));
    return web;
  }

  get origin(): string {
    return this.site?.origin ?? '';
  }

  /** From now on, and in place of any other fault, what has this in its path goes wrong. */
  breaks(path: string, kind: keyof typeof faults): void {
    this.fault = { path, kind };
  }

  mends(): void {
    this.fault = null;
  }

  close(): void {
    this.site?.close();
  }

  private respond(path: string, response: ServerResponse): void {
    this.requests.push(path);
    const reply = this.replies[path.replace(ROOT, '')]?.();
    const content = reply ? Buffer.from(JSON.stringify(reply)) : this.file(path.replace(ROOT, ''));
    // Spoils computed replies and files alike, if the fault's text occurs anywhere in the path.
    // What does not exist stays a plain 404.
    if (content && this.fault && path.includes(this.fault.path)) faults[this.fault.kind](response, content);
    else send(response, path, content);
  }

  private file(path: string): Buffer | null {
    return findFile(this.folders, path);
  }

  private readonly replies: Record<string, (() => object) | undefined> = {
    '/vaskor_res/server_status': () => ({ status: 0 }),
    version: () => ({ code: 0, version: this.newest, apkCode: '4' }),
    fetch_patch: () => {
      const patch = `patches/${this.newest}.zip`;
      // The digest is taken from the file at each request, so it matches what is on disk even when
      // the download itself is broken by a fault.
      return { code: 0, patch, digest: digestOf(this.file(patch) ?? Buffer.of()) };
    },
    split_info: () => {
      // Lists the first release given to open, whatever newest says. A missing folder throws and
      // is answered with a 500.
      const folder = join(this.folders[0], 'static/split_res');
      const files = readdirSync(folder);
      const digests = files.map(file => [file, digestOf(readFileSync(join(folder, file)))]);
      return { code: 0, files, digests: Object.fromEntries(digests) };
    },
    mini_version: () => ({
      code: 0,
      version: this.newest,
      serverlist: { status: 0, message: '', servers: deployment.serverLists.vaskor_quorlend },
    }),
  };
}
