// What the page holds besides its scripts, in a browser and in the native app, and what updates that app.
import { rmSync } from 'node:fs';
import { join } from 'node:path';
import { rootCertificates } from 'node:tls';
import { writeOut } from '../generators/generator';
import { plainSettings } from '../generators/library';
import { digest, type PackedFile, readFolder, readResources, zip } from './files';
import type { Order, Settings } from './order';

/** The large folders. The launch needs none of them before the app has fetched them. */
const splitFolders = ['ui', 'icon', 'sound', 'map', 'vista'];

/**
 * The page's files, by the names under which the sources know them. Their addresses hold digests: whatever a server says
 * about the age of its files, a page gets all of them from its own release. Only index.html has a plain address.
 */
export function pageFiles(settings: Settings): Map<string, PackedFile> {
  const files = new Map<string, PackedFile>();
  const add = (path: string, content: Buffer) => {
    const address = path.replace(/(?=\.\w+$)/, `.${digest(content)}`);
    files.set(path, { address, content });
    return address;
  };
  const resources = readResources(settings).map(({ address: path, content }) => ({
    path,
    address: add(`res/${path}`, content).replace('res/', ''),
  }));
  add('library.json', Buffer.from(JSON.stringify(plainSettings(resources))));
  return files;
}

export function writePageFiles({ target, settings }: Order, files: Iterable<PackedFile>): void {
  for (const { address, content } of files) writeOut(join(target, address), content);
  // The sockets of the Android app trust these authorities and no others.
  if (settings.host === 'native') writeOut(join(target, 'res/cacert.pem'), rootCertificates.join('\n'));
}

/** A build that names its version is also a patch: the whole client, so that it leads there from any older one. */
export function writeAppUpdates({ target, remote, settings, split }: Order): void {
  // The page last: an app that is killed while it moves a patch in goes on with the old one.
  const isPage = ({ address }: PackedFile) => Number(address === 'index.html');
  const files = readFolder(target).sort((a, b) => isPage(a) - isPage(b));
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
