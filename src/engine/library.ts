import { fromUtf8 } from '../framework/codec';
import { loaderChain } from './chain';
import { host } from './host';

/** Where everything lies that the client can load. */
export interface LibrarySettings {
  /** Folder of the data files. */
  libraryPath: string;
  /** What stands before a mount's name in the folder of its media. */
  rawAssetsBase: string;
  /** Mount -> file id -> path with extension, and type. An id may have its extension already. */
  rawAssets: Record<string, Record<string, [path: string, type: string]>>;
  packedAssets: Record<string, string[]>;
  /** File id -> digest of its content, which then stands in the file's name. */
  md5AssetsMap?: Record<string, unknown>;
}

export type FileType = 'json' | 'effect' | 'texture' | 'audio' | 'font' | 'file';

export interface LibraryFile {
  /** Relative to the resource folder, with extension. */
  path: string;
  type: string;
  address: string;
}

const typesByExtension: Record<string, FileType> = {
  json: 'json',
  png: 'texture',
  jpg: 'texture',
  webp: 'texture',
  mp3: 'audio',
  ogg: 'audio',
  wav: 'audio',
  ttf: 'font',
  otf: 'font',
  woff: 'font',
  woff2: 'font',
};

export function extensionOf(path: string): string {
  return /\.([^./]+)$/.exec(path)?.[1] ?? '';
}

function withoutExtension(path: string): string {
  return path.replace(/\.[^./]+$/, '');
}

/** What a file of the resource folder is. */
export function fileType(path: string): FileType {
  const type = typesByExtension[extensionOf(path)] ?? 'file';
  return type === 'json' && path.startsWith('shaders/') ? 'effect' : type;
}

/** Written beside the resource folder when the resources are made. A page names that of its own release. */
const settingsAddress = () =>
  globalThis.document?.getElementById('library')?.getAttribute('href') ?? 'library.json';

/** Files by their path without extension: several when they differ in type. */
let files = new Map<string, LibraryFile[]>();
let loading: Promise<void> | null = null;

function addressOf(settings: LibrarySettings, mount: string, id: string, path: string, type: string): string {
  const folder =
    type === 'json' || type === 'effect' ? settings.libraryPath : `${settings.rawAssetsBase}${mount}`;
  return `${folder}/${id}${id.includes('.') ? '' : `.${extensionOf(path)}`}`;
}

async function readSettings(): Promise<void> {
  const bytes = await host.readFile(settingsAddress());
  // A newer library may have been given meanwhile.
  if (files.size === 0) assetLibrary.init(JSON.parse(fromUtf8(new Uint8Array(bytes))));
}

/** Knows the address of every file by its path and type. */
export const assetLibrary = {
  /** Takes these settings in place of the present ones. */
  init(settings: LibrarySettings): void {
    files = new Map();
    for (const [mount, entries] of Object.entries(settings.rawAssets)) {
      for (const [id, [path, type]] of Object.entries(entries)) {
        const key = withoutExtension(path);
        const file = { path, type, address: addressOf(settings, mount, id, path, type) };
        files.set(key, [...(files.get(key) ?? []), file]);
      }
    }
    loaderChain.setDigests(settings.md5AssetsMap);
  },

  /** Reads the settings that came with the client, unless there are some. */
  async ready(): Promise<void> {
    if (files.size > 0) return;
    loading ??= readSettings().finally(() => {
      loading = null;
    });
    await loading;
  },

  /** The files of this path; several when they differ in type and none is given. */
  find(path: string, type?: string): LibraryFile[] {
    return (files.get(path) ?? []).filter(file => type === undefined || file.type === type);
  },

  inFolder(folder: string): LibraryFile[] {
    return [...files.values()].flat().filter(file => file.path.startsWith(`${folder}/`));
  },

  /** The file with this path and extension. */
  findExact(path: string): LibraryFile | null {
    return files.get(withoutExtension(path))?.find(file => file.path === path) ?? null;
  },
};
