import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import type { ServerResponse } from 'node:http';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { unzipSync } from 'fflate';
import type { BrowserContext } from 'playwright-core';
import { findFile, send } from './http';
import { ageEngine } from './old_engine';
import type { Release } from './releases';
import { followRoutes, hurry, type Routes, spareStrokes } from './surroundings';
import type { WebSite } from './web_site';

/** A phone on which a package is installed, and which shows it as a page. It has a real folder as its disk. */
export class Device {
  diskIsFull = false;
  protected readonly disk = mkdtempSync(join(tmpdir(), 'device-'));
  protected readonly socket: string = 'ws://game.example.test:8400';

  constructor(
    protected readonly release: Release,
    private readonly web: WebSite,
    private readonly gamePort: number,
  ) {}

  protected get routes(): Routes {
    return { web: this.web.origin, socket: [this.socket, `ws://127.0.0.1:${this.gamePort}`] };
  }

  /** Gives a page what this host has before the game's first script runs. */
  async prepare(context: BrowserContext): Promise<void> {
    await context.addInitScript(ageEngine);
    await context.addInitScript(followRoutes, this.routes);
    await context.addInitScript(hurry);
    await context.addInitScript(spareStrokes);
  }

  /** Answers the page. */
  async respond(url: URL, response: ServerResponse, _body: string): Promise<void> {
    const path = url.pathname === '/' ? '/index.html' : url.pathname;
    send(response, path, findFile(this.folders, path));
  }

  /** Where the page's files are looked for. */
  protected get folders(): readonly string[] {
    return [this.release.folder];
  }

  wipe(): void {
    rmSync(this.disk, { recursive: true, force: true });
  }

  protected async download(url: string): Promise<{ status: number; content: Buffer }> {
    const response = await fetch(url.replace('https://web.example.test', this.web.origin));
    return { status: response.status, content: Buffer.from(await response.arrayBuffer()) };
  }

  /** The folder must be there. */
  protected write(path: string, content: Uint8Array | string): void {
    if (this.diskIsFull) throw new Error('no space left on the device');
    writeFileSync(path, content);
  }

  protected unzip(archive: Uint8Array, folder: string): void {
    for (const [name, content] of Object.entries(unzipSync(archive))) {
      const path = join(folder, name);
      mkdirSync(dirname(path), { recursive: true });
      this.write(path, content);
    }
  }
}
