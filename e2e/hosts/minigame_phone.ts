// A phone with a mini-game host. The game runs in a worker (minigame_host.js); the page is only its glass, and files,
// downloads and storage are served from here.
import { accessSync, mkdirSync, readFileSync, rmSync, unlinkSync } from 'node:fs';
import type { ServerResponse } from 'node:http';
import { basename, join } from 'node:path';
import { buildSync } from 'esbuild';
import type { BrowserContext } from 'playwright-core';
import { Device } from './device';
import { send } from './http';

type Options = Record<string, string>;

export class MiniGamePhone extends Device {
  /**
   * Lives here and not in the worker, so what the game has stored survives a restart of the page.
   */
  readonly storage = new Map<string, string>();
  /** What the host's own menu would share. */
  invitation: Options = {};
  protected override readonly socket = 'wss://game.example.test:8401';
  private temporaries = 0;

  /**
   * Leaves out the scripts of Device, since the game does not run in the page: the worker's own
   * script applies them. The two folders must exist before the game writes or downloads anything.
   * As mkdirSync refuses a folder that is there, this works once for a device.
   */
  override async prepare(_context: BrowserContext): Promise<void> {
    for (const folder of ['usr', 'tmp']) mkdirSync(join(this.disk, folder));
  }

  /**
   * Throws if the file is not there, so a test cannot lose a file that was never saved.
   */
  loses(file: string): void {
    rmSync(join(this.disk, 'usr', file));
  }

  override async respond(url: URL, response: ServerResponse, body: string): Promise<void> {
    const name = url.pathname.slice(1);
    if (name === '')
      return send(response, 'glass.html', readFileSync(join(import.meta.dirname, 'minigame_glass.html')));
    if (name === 'host.js') return send(response, name, this.hostScript());
    try {
      // A name without a function throws inside the try as well, and reaches the game as a
      // failure.
      const result = await this.functions[name](JSON.parse(body));
      // Bytes go out as they are, all else as JSON. Functions without a result answer {}, because
      // the worker parses the body.
      response.end(result instanceof Buffer ? result : JSON.stringify(result ?? {}));
    } catch (error) {
      // Not by the status, of which the browser would complain in its console.
      response.setHeader('Failure', encodeURI(String(error))).end();
    }
  }

  private hostScript(): string {
    // The bundler puts these texts in place of the names, so each must be a JavaScript expression,
    // hence the JSON. A release folder "wxgame" gives HOST_NAME "wx". A worker has no innerWidth
    // of its own.
    const define = {
      HOST_NAME: JSON.stringify(basename(this.release.folder).replace('game', '')),
      ROUTES: JSON.stringify(this.routes),
      innerWidth: '480',
    };
    const entryPoints = [join(import.meta.dirname, 'minigame_host.js')];
    return buildSync({ entryPoints, define, bundle: true, write: false }).outputFiles[0].text;
  }

  /** Paths without a scheme are those of the package. */
  private real(path: string): string {
    return path.startsWith('hostfile://')
      ? join(this.disk, path.replace('hostfile://', ''))
      : join(this.release.folder, path);
  }

  private readonly functions: Record<string, (options: Options) => unknown> = {
    access: ({ path }) => accessSync(this.real(path)),
    read: ({ filePath }) => readFileSync(this.real(filePath)),
    // Goes through write, as unzip, saveFile and downloadFile do, so that a full disk makes it
    // fail. Deleting and making folders still work then.
    writeFile: ({ filePath, data }) => this.write(this.real(filePath), data),
    unlink: ({ filePath }) => unlinkSync(this.real(filePath)),
    mkdir: ({ dirPath }) => mkdirSync(this.real(dirPath)),
    rmdir: ({ dirPath }) => rmSync(this.real(dirPath), { recursive: true }),
    unzip: ({ zipFilePath, targetPath }) =>
      this.unzip(readFileSync(this.real(zipFilePath)), this.real(targetPath)),
    saveFile: ({ tempFilePath, filePath }) =>
      this.write(this.real(filePath), readFileSync(this.real(tempFilePath))),
    request: async ({ url }) => {
      const { status, content } = await this.download(url);
      return { statusCode: status, data: String(content) };
    },
    downloadFile: async ({ url, filePath }) => {
      const { status, content } = await this.download(url);
      const path = filePath ?? `hostfile://tmp/${++this.temporaries}`;
      this.write(this.real(path), content);
      return { statusCode: status, tempFilePath: filePath ? undefined : path };
    },
    getStorage: ({ key }) => this.storage.get(key) ?? '',
    setStorage: ({ key, text }) => void this.storage.set(key, text),
    removeStorage: ({ key }) => void this.storage.delete(key),
    invite: invitation => {
      this.invitation = invitation;
    },
  };
}
