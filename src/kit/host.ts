import type { Texture } from 'pixi.js';
import type { InputOptions } from './text/text_input';

const unconnected = (): never => {
  throw new Error('The screens are not connected with files and sound yet');
};

/** The only door to files, pictures and sound; filled before the first package is read. */
export const kitHost: {
  json(path: string): Promise<unknown>;
  /** A path in the resource folder or a web address. */
  texture(path: string): Promise<Texture>;
  sound(name: string, volume: number): void;
  /** The keyboard of a host without a page. Gives the end of the editing. */
  editText?(options: InputOptions): () => void;
} = { json: unconnected, texture: unconnected, sound: unconnected };
