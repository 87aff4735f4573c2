import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { zipSync } from 'fflate';
import { resources } from '../generators/generator';
import { listFiles } from '../generators/library';
import type { Settings } from './order';

export interface PackedFile {
  /** Where it lies below its folder or in its archive. */
  address: string;
  content: Buffer;
}

/** Stands in the names of files, so that a changed file has another address. */
export function digest(content: string | Uint8Array, length = 8): string {
  return createHash('sha1').update(content).digest('hex').slice(0, length);
}

export function readFolder(folder: string): PackedFile[] {
  return listFiles(folder).map(address => ({ address, content: readFileSync(join(folder, address)) }));
}

/** The resources with the lists of game servers. A release does not know the developers' own. */
export function readResources({ release, serverLists }: Settings): PackedFile[] {
  const files = new Map(readFolder(resources).map(file => [file.address, file.content]));
  if (release) files.delete('serverlist_debug.json');
  for (const [channel, servers] of Object.entries(serverLists)) {
    files.set(`serverlist_${channel}.json`, Buffer.from(JSON.stringify({ status: 0, message: '', servers })));
  }
  return [...files].map(([address, content]) => ({ address, content }));
}

/** Packing these again would take long and gain nothing. */
const packedAlready = /\.(webp|png|jpg|woff2|mp3|ogg)$/;

export function zip(files: readonly PackedFile[]): Uint8Array {
  return zipSync(
    Object.fromEntries(
      files.map(({ address, content }) => [
        address,
        [content, { level: packedAlready.test(address) ? 0 : 6 }],
      ]),
    ),
  );
}
