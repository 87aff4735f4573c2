import { Assets, type Container, DOMAdapter, ImageSource, loadTextures, path, Texture } from 'pixi.js';
import { fromUtf8 } from '../framework/codec';
import { singleton } from '../framework/singleton';
import { AudioClip, AudioService } from './audio';
import { type LoaderItem, loaderChain } from './chain';
import { host } from './host';
import { assetLibrary, extensionOf, type FileType, type LibraryFile } from './library';
import { Loads } from './loads';
import { Effect, type EffectFile } from './material';
import { decodeInWorker, replaceWorker } from './picture_worker';
import { view } from './stage';

/** A picture is one asset, whether it is asked for as sprite frame or as texture. */
export enum AssetType {
  Json,
  SpriteFrame,
  Texture,
  Audio,
  Effect,
  Font,
  Prefab,
}

export interface Prefab {
  instantiate(): Container;
}

export interface FontAsset {
  readonly family: string;
}

declare global {
  /** The scripts of a mini-game package that are run on demand, by path; its first script defines them. */
  var gameScripts: Record<string, () => void> | undefined;
}

/** A prefab is no file: no file has its type. */
const fileTypes: Record<AssetType, FileType | 'prefab'> = {
  [AssetType.Json]: 'json',
  [AssetType.SpriteFrame]: 'texture',
  [AssetType.Texture]: 'texture',
  [AssetType.Audio]: 'audio',
  [AssetType.Effect]: 'effect',
  [AssetType.Font]: 'font',
  [AssetType.Prefab]: 'prefab',
};

const prefabs = new Map<string, Prefab>();

/** Makes a container known under a path, as "prefabs/alertPanel". */
export function registerPrefab(name: string, create: () => Container): void {
  prefabs.set(name, { instantiate: create });
}

function findPrefab(path: string, type?: AssetType): Prefab | undefined {
  return type === undefined || type === AssetType.Prefab ? prefabs.get(path) : undefined;
}

function fileTypeOf(type?: AssetType): string | undefined {
  return type === undefined ? undefined : fileTypes[type];
}

function nameOf(path: string): string {
  return path.slice(path.lastIndexOf('/') + 1).replace(/\.[^.]+$/, '');
}

async function openPicture(url: string): Promise<Texture> {
  // Pictures are made for phones: on a coarser screen they would be ragged without their smaller copies.
  const data = { autoGenerateMipmaps: view.scaleX < 1.5 };
  const address = path.toAbsolute(url);
  const decoding = decodeInWorker(address);
  if (decoding) return new Texture({ source: new ImageSource({ resource: await decoding, ...data }) });
  if (loadTextures.config) loadTextures.config.preferWorkers = false;
  const texture = await loadTextures.load?.(address, { src: url, data }, Assets.loader);
  return texture as Texture;
}

async function openFont(url: string, family: string): Promise<FontAsset> {
  const face = new FontFace(family, `url("${url}")`);
  await face.load();
  DOMAdapter.get().getFontFaceSet()?.add(face);
  return { family: face.family };
}

/** Steps give data as text or as bytes. */
function readJson(content: unknown): unknown {
  return JSON.parse(typeof content === 'string' ? content : fromUtf8(new Uint8Array(content as ArrayBuffer)));
}

async function decode(file: LibraryFile, url: string, content: unknown): Promise<unknown> {
  switch (file.type) {
    case 'json':
      return readJson(content);
    case 'effect':
      return new Effect(nameOf(file.path), readJson(content) as EffectFile);
    case 'texture':
      return openPicture(url);
    case 'font':
      return openFont(url, nameOf(file.path));
    case 'audio':
      return AudioService.inst.createClip(await host.readFile(url));
    default:
      throw new Error(`${file.path} cannot be loaded`);
  }
}

async function open(file: LibraryFile): Promise<unknown> {
  const item: LoaderItem = {
    type: extensionOf(file.path),
    url: file.address,
    rawUrl: file.address,
    states: {},
  };
  try {
    const content = await loaderChain.run(item);
    return await decode(file, item.url, content);
  } catch (error) {
    // Garbage or half a file would fail at every later start.
    await item.discard?.();
    throw error;
  }
}

/** Loads the client's files by path and type, each of them once. */
export class ResourceLoader {
  @singleton static accessor inst: ResourceLoader;

  /** By path with extension. */
  readonly #loaded = new Map<string, unknown>();
  readonly #loads = new Loads(replaceWorker);

  /** The path has no extension. Without a type the one file of that path is meant. Rejects on any failure. */
  async load<T>(
    path: string,
    type?: AssetType,
    onProgress?: (done: number, total: number) => void,
  ): Promise<T> {
    const prefab = findPrefab(path, type);
    if (prefab) return prefab as T;
    await assetLibrary.ready();
    const found = assetLibrary.find(path, fileTypeOf(type));
    if (found.length !== 1) {
      const wanted = type === undefined ? path : `${path} (${AssetType[type]})`;
      throw new Error(`${found.length} files are called ${wanted}`);
    }
    const asset = await this.#loadOnce(found[0]);
    onProgress?.(1, 1);
    return asset as T;
  }

  /** What is loaded of this path and type; never loads. */
  getLoaded<T>(path: string, type?: AssetType): T | null {
    const prefab = findPrefab(path, type);
    if (prefab) return prefab as T;
    const loaded = assetLibrary.find(path, fileTypeOf(type)).find(file => this.#loaded.has(file.path));
    return loaded ? (this.#loaded.get(loaded.path) as T) : null;
  }

  /** Forgets an asset and frees its memory; harmless when repeated. */
  release(asset: object): void {
    for (const [path, loaded] of this.#loaded) {
      if (loaded === asset) this.#loaded.delete(path);
    }
    if (asset instanceof AudioClip) AudioService.inst.uncache(asset);
    if (asset instanceof Texture && !asset.destroyed) asset.destroy(true);
  }

  destroy(asset: object): void {
    this.release(asset);
  }

  /** Loads a picture from the web; servers elsewhere must permit it. */
  loadRemote(address: string): Promise<Texture> {
    return openPicture(address);
  }

  /**
   * Makes a font known that lies in a folder in parts, each named after its characters, as "4e00-4fff". A page itself
   * fetches those of which it has to draw something; other hosts have letters of their own.
   */
  offerFont(folder: string): void {
    const faces = DOMAdapter.get().getFontFaceSet();
    for (const { path, address } of faces ? assetLibrary.inFolder(folder) : []) {
      const source = `url("${loaderChain.withDigest(address)}")`;
      faces?.add(new FontFace(nameOf(folder), source, { unicodeRange: `U+${nameOf(path)}` }));
    }
  }

  /** Where a packaged file lies, as "resources/share/invite.png"; whoever is told it opens the file himself. */
  filePath(path: string): string {
    const name = path.replace(/^resources\//, '');
    return loaderChain.withDigest(assetLibrary.findExact(name)?.address ?? `res/${name}`);
  }

  /** Runs a script of a mini-game package before it returns. */
  loadScript(folder: string, file: string): void {
    const script = `${folder}/${file}`;
    const run = globalThis.gameScripts?.[script];
    if (!run) throw new Error(`The package has no script "${script}"`);
    run();
  }

  /** Ends when nothing is on its way: the moment for what nobody waits for yet. */
  waitIdle(): Promise<void> {
    return this.#loads.end();
  }

  async #loadOnce(file: LibraryFile): Promise<unknown> {
    if (this.#loaded.has(file.path)) return this.#loaded.get(file.path);
    return this.#loads.run(file.path, async () => {
      const asset = await open(file);
      this.#loaded.set(file.path, asset);
      return asset;
    });
  }
}
