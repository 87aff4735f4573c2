import type { AudioClip } from '../../engine/audio';

/** The client's sounds by name. */
export interface SoundFiles {
  has(name: string): boolean;
  /** Null when it cannot be had. Each clip that is delivered is released once. */
  load(name: string): Promise<AudioClip | null>;
  release(name: string): void;
}

/** What the sound asks of the client's files, which are put here at the launch. Without them nothing is heard. */
export const outside: { files: SoundFiles } = {
  files: { has: () => false, load: async () => null, release: () => {} },
};
