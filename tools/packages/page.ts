// What the page holds besides its scripts, in a browser and in the native app, and what updates that app.
import { rmSync } from 'node:fs';
import { join } from 'node:path';
import { rootCertificates } from 'node:tls';
import { writeOut } from '../generators/generator';
import { plainSettings } from '../generators/library';
import { readFolder, readResources, zip } from './files';
import type { Order } from './order';

/** The large folders. The launch needs none of them before the app has fetched them. */
const splitFolders = ['ui', 'icon', 'sound', 'map', 'vista'];

export function writePageFiles({ target, settings }: Order): void {
  const files = readResources(settings);
  // The sockets of the Android app trust these authorities and no others.
  if (settings.host === 'native')
    files.push({ address: 'cacert.pem', content: Buffer.from(rootCertificates.join('\n')) });
  for (const { address, content } of files) writeOut(join(target, 'res', address), content);
  writeOut(join(target, 'library.json'), JSON.stringify(plainSettings(files.map(file => file.address))));
}

/** A build that names its version is also a patch: the whole client, so that it leads there from any older one. */
export function writeAppUpdates({ target, remote, settings, split }: Order): void {
  const files = readFolder(target);
  if (settings.version) writeOut(join(remote, `patches/${settings.version}.zip`), zip(files));
  if (!split) return;
  // Older packages still fetch theirs from the same folder.
  const prefix = settings.version && `${settings.version}_`;
  for (const name of splitFolders) {
    const archive = zip(files.filter(({ address }) => address.startsWith(`res/${name}/`)));
    writeOut(join(remote, `static/split_res/${prefix}${name}.zip`), archive);
    rmSync(join(target, 'res', name), { recursive: true });
  }
}
