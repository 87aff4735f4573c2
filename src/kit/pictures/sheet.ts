import { Rectangle, Texture } from 'pixi.js';
import { Logger } from '../../framework/logger';
import { kitHost } from '../host';
import type { Box } from '../packages/format';

/** A file with the pictures and clips of a package. What is shown of it before it has come appears by itself. */
export class Sheet {
  #texture: Texture | null = null;
  #loading: Promise<Texture> | null = null;
  /** Parts from before it was there. */
  #blank: Texture[] = [];

  constructor(private readonly path: string) {}

  /** Rejects when the file does not come; the next call tries again. */
  load(): Promise<Texture> {
    this.#loading ??= this.#fetch().catch(error => {
      this.#loading = null;
      throw error;
    });
    return this.#loading;
  }

  /** For whoever shows something of it, there or not. */
  want(): void {
    if (!this.#texture) this.load().catch(error => Logger.warn(`${this.path} does not come`, error));
  }

  get isThere(): boolean {
    return this.#texture !== null;
  }

  /** All of it; nothing before it has come. */
  get whole(): Box {
    const { width, height } = (this.#texture ?? Texture.EMPTY).source;
    return [0, 0, width, height];
  }

  /** A part that counts as `width` x `height`, however fine the sheet is. */
  part([x, y, w, h]: Box, width: number, height: number, grid?: Box): Texture {
    const part = new Texture({
      source: (this.#texture ?? Texture.EMPTY).source,
      frame: new Rectangle(x, y, w, h),
      orig: new Rectangle(0, 0, width, height),
      defaultBorders: grid && { left: grid[0], top: grid[1], right: grid[2], bottom: grid[3] },
      // Lets the sprites that show it hear of the change.
      dynamic: this.#texture === null,
    });
    if (!this.#texture) this.#blank.push(part);
    return part;
  }

  async #fetch(): Promise<Texture> {
    const texture = await kitHost.texture(this.path);
    this.#texture = texture;
    for (const part of this.#blank) {
      part.source = texture.source;
      part.update();
      // It changes no more. Sprites do not leave a dynamic texture when they are destroyed: it would keep them all.
      part.dynamic = false;
      part.removeAllListeners('update');
    }
    this.#blank = [];
    return texture;
  }
}
