import type { Texture } from 'pixi.js';
import { Logger } from '../../framework/logger';
import { kitHost } from '../host';
import { type Sheets, type ShownClip, type ShownPicture, showClip, showPicture } from '../pictures/pictures';
import { Sheet } from '../pictures/sheet';
import type { PackFile } from './format';
import type { TextStyle } from './line';
import { parseStyle, plainStyle } from './line_reader';
import { type ItemPlan, planItem } from './plan';

/** A package with the pictures that its file names. */
export type Pack = PackFile & { readonly sheets?: Sheets };

export type Entry = ItemPlan | ShownPicture | ShownClip;

/** A package that things can be built from. What is in it is prepared when it is first asked for. */
class KnownPack {
  readonly #entries = new Map<string, Entry | null>();
  readonly #styles = new Map<string, TextStyle>();
  readonly #names: ReadonlyMap<string, string>;

  constructor(readonly pack: Pack) {
    this.#names = new Map(Object.entries(pack.items).map(([name, item]) => [item.id, name]));
  }

  nameOf(id: string): string | undefined {
    return this.#names.get(id);
  }

  entry(name: string): Entry | null {
    let entry = this.#entries.get(name);
    if (entry === undefined) {
      entry = this.#prepare(name);
      this.#entries.set(name, entry);
    }
    return entry;
  }

  #prepare(name: string): Entry | null {
    const { pack } = this;
    const item = pack.items[name];
    if (item) return planItem(pack, name, item, style => findStyle(style, this));
    const picture = pack.pictures?.[name];
    if (picture) return showPicture(picture, pack.sheets);
    const clip = pack.clips?.[name];
    return clip ? showClip(clip, pack.sheets) : null;
  }

  style(name: string): TextStyle | null {
    const known = this.#styles.get(name);
    const style = this.pack.styles?.[name];
    if (known || !style) return known ?? null;
    const parsed = parseStyle(style);
    this.#styles.set(name, parsed);
    return parsed;
  }
}

const byName = new Map<string, KnownPack>();
const byId = new Map<string, KnownPack>();
const idLength = 8;
/** What addresses stand for, as long as the packages stay the same. */
const found = new Map<string, Entry>();

/** "title" of the package itself, or "basic/title". */
function findStyle(name: string, own: KnownPack): TextStyle {
  const [pack = '', style] = name.split('/');
  const found = style === undefined ? own.style(name) : byName.get(pack)?.style(style);
  if (!found) Logger.error(`There is no text style "${name}" for "${own.pack.package}"`);
  return found ?? plainStyle;
}

function nameIn(path: string): string {
  return path.slice(path.lastIndexOf('/') + 1);
}

/** A package of clips alone is a large collection, of which few are wanted at a time: each sheet comes when it is. */
async function loadSheets(file: PackFile): Promise<Sheets> {
  const pictures = Object.values(file.pictures ?? {});
  const entries = [...pictures, ...Object.values(file.clips ?? {})];
  const sheets = new Map(entries.flatMap(({ src }) => (src ? [[src, new Sheet(src)]] : [])));
  if (pictures.length > 0) await Promise.all([...sheets.values()].map(sheet => sheet.load()));
  return sheets;
}

function lookUp(url: string): Entry | null {
  const slash = url.indexOf('/', 5);
  if (slash > 0) return byName.get(url.slice(5, slash))?.entry(url.slice(slash + 1)) ?? null;
  const known = byId.get(url.slice(5, 5 + idLength));
  const name = known?.nameOf(url.slice(5 + idLength));
  return name === undefined ? null : (known?.entry(name) ?? null);
}

export const packages = {
  /** Reads "ui/basic" with its pictures; rejects when anything is missing. */
  async load(path: string): Promise<Pack> {
    const known = byName.get(nameIn(path));
    if (known) return known.pack;
    const file = (await kitHost.json(path)) as PackFile;
    return { ...file, sheets: await loadSheets(file) };
  },

  add(pack: Pack): void {
    if (byName.get(pack.package)?.pack === pack) return;
    const known = new KnownPack(pack);
    byName.set(pack.package, known);
    byId.set(pack.id, known);
    found.clear();
  },

  /** Nothing new is built from the package any more; what stands goes on. */
  remove(path: string): void {
    const known = byName.get(nameIn(path));
    if (!known) return;
    byName.delete(known.pack.package);
    byId.delete(known.pack.id);
    found.clear();
  },

  /** The sheets of these clips, each once. */
  sheetsOf(urls: Iterable<string>): Sheet[] {
    const entries = [...urls].map(url => packages.find(url));
    return [...new Set(entries.flatMap(entry => (entry?.kind === 'clip' ? entry.sheet : [])))];
  },

  /** The addresses of all clips of a package. */
  clipsIn(name: string): string[] {
    return Object.keys(byName.get(name)?.pack.clips ?? {}).map(clip => `ui://${name}/${clip}`);
  },

  has(url: string): boolean {
    return packages.find(url) !== null;
  },

  /** The picture at the address, null when there is none. */
  texture(url: string): Texture | null {
    const entry = packages.find(url);
    return entry?.kind === 'picture' ? entry.texture : null;
  },

  /** What "ui://" + package id + item id, or "ui://" + package + "/" + name, stands for. */
  find(url: string): Entry | null {
    const known = found.get(url);
    if (known || !url.startsWith('ui://')) return known ?? null;
    const entry = lookUp(url);
    if (entry) found.set(url, entry);
    return entry;
  },
};
