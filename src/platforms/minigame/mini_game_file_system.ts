import type { LoaderItem } from '../../engine/chain';
import { miniGameHost } from '../../engine/host';
import { isRecord, parseJson } from '../../framework/codec';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { TimerService } from '../../framework/timers';
import { miniGameRemoteAddress, staysInFolder } from '../update/endpoints';
import { download, type OnProgress } from './transfers';

const INDEX_FILE = 'cached_file_path_v1.info';
const SAVE_MS = 60_000;
const DATA_FOLDER = 'res/import';
const MEDIA_FOLDER = 'res/raw-assets';

/** Where a folder's archive lies until it is unpacked. Without a version in its name every later start finds it. */
const archiveOf = (folder: string) => `${folder.replace('/', '-')}.zip`;

/** Extension with its dot -> id of a file -> complete path of the copy on the device. */
type FileIndex = Record<string, Record<string, string | undefined> | undefined>;

function isFileIndex(value: unknown): value is FileIndex {
  return isRecord(value) && Object.values(value).every(isRecord);
}

/** An operation of the host as an answer; why it has failed goes to the log. */
async function succeeds(operation: () => Promise<unknown>): Promise<boolean> {
  try {
    await operation();
    return true;
  } catch (error) {
    Logger.warn(error);
    return false;
  }
}

/**
 * The folder that a mini-game has on the device, with an index of the resources that are saved there. Paths are
 * relative to it and cannot lead out of it. No operation rejects.
 */
export class MiniGameFileSystem {
  @singleton static accessor inst: MiniGameFileSystem;

  readonly fsRoot = `${miniGameHost().USER_DATA_PATH}/`;
  /** Whether this is the first start on the device. */
  isNewDownloader = false;
  private readonly disk = miniGameHost().getFileSystemManager();
  private index: FileIndex = {};
  private dirty = false;
  private saving = false;
  /** Folders that are there or being made. One that could not be made is forgotten. */
  private readonly folders = new Map<string, Promise<boolean>>();

  async initFilePathInfos(): Promise<void> {
    for (const folder of [DATA_FOLDER, MEDIA_FOLDER]) {
      // The game was closed before the archive was unpacked.
      if (await this.access(archiveOf(folder))) await this.dropHalfUnpacked(folder);
    }
    this.isNewDownloader = !(await this.access(INDEX_FILE));
    if (this.isNewDownloader) await this.writeFile(INDEX_FILE, '{}');
    // Without an index every file is still found by its path.
    const stored = parseJson(await this.readFile(INDEX_FILE));
    this.index = isFileIndex(stored) ? stored : {};
  }

  startSaveFileHeartbeat(): void {
    TimerService.inst.add(SAVE_MS, -1, this.saveIndex, this);
  }

  private async saveIndex(): Promise<void> {
    if (!this.dirty || this.saving) return;
    this.dirty = false;
    this.saving = true;
    await this.writeFile(INDEX_FILE, JSON.stringify(this.index));
    this.saving = false;
  }

  /** Notes where a resource is saved, by its complete path, and deletes the copy of an older version. */
  setFileLocalPath({ rawUrl }: LoaderItem, path: string): void {
    const [, id, extension] = /([^/]+)(\.[^./]+)$/.exec(rawUrl) ?? [];
    if (!id) return;
    this.index[extension] ??= {};
    const paths = this.index[extension];
    const older = paths[id];
    if (older === path) return;
    paths[id] = path;
    this.dirty = true;
    if (typeof older === 'string') void this.discard(older);
  }

  /** Deletes a file by its complete path, if it is one of this folder. */
  async discard(path: string): Promise<void> {
    if (path.startsWith(this.fsRoot)) await this.unlink(path.slice(this.fsRoot.length));
  }

  async access(path: string): Promise<boolean> {
    return staysInFolder(path) && this.exists(this.fsRoot + path);
  }

  /** Takes a complete path, or one within the package. */
  exists(path: string): Promise<boolean> {
    return this.disk.access(path).then(
      () => true,
      () => false,
    );
  }

  /** Null when there is no such text. */
  async readFile(path: string): Promise<string | null> {
    try {
      return String(await this.disk.readFile(this.complete(path), 'utf8'));
    } catch (error) {
      Logger.warn(error);
      return null;
    }
  }

  writeFile(path: string, text: string): Promise<boolean> {
    return succeeds(() => this.disk.writeFile(this.complete(path), text, 'utf8'));
  }

  unlink(path: string): Promise<boolean> {
    return succeeds(() => this.disk.unlink(this.complete(path)));
  }

  /** Moves a downloaded file to its place. */
  saveFile(temporary: string, path: string): Promise<boolean> {
    return succeeds(async () => {
      const target = this.complete(path);
      await this.mkdirs(path);
      await this.disk.saveFile(temporary, target);
    });
  }

  /** Makes the folders in which this file is to lie. */
  private async mkdirs(path: string): Promise<void> {
    for (let end = path.indexOf('/'); end >= 0; end = path.indexOf('/', end + 1)) {
      const folder = path.slice(0, end);
      const made = this.folders.get(folder) ?? this.mkdir(folder);
      this.folders.set(folder, made);
      if (!(await made)) this.folders.delete(folder);
    }
  }

  private async mkdir(folder: string): Promise<boolean> {
    return (await this.access(folder)) || succeeds(() => this.disk.mkdir(this.complete(folder)));
  }

  /** Fetches the data files of a version in one archive. */
  async loadRemoteImportZipFile(name: string, onProgress: OnProgress): Promise<boolean> {
    if (!(await this.loadArchive(name, DATA_FOLDER, onProgress))) return false;
    this.index['.json'] = {};
    this.dirty = true;
    return true;
  }

  /** Fetches pictures and sounds in one archive, at the first start only. */
  async loadRemoteRawAssetsZipFile(name: string, onProgress: OnProgress): Promise<boolean> {
    return !this.isNewDownloader || this.loadArchive(name, MEDIA_FOLDER, onProgress);
  }

  /** True when the archive has brought this folder. */
  private async loadArchive(name: string, folder: string, onProgress: OnProgress): Promise<boolean> {
    if (!staysInFolder(name)) return false;
    const archive = archiveOf(folder);
    const fetched = await succeeds(() =>
      download(miniGameRemoteAddress(name), this.complete(archive), onProgress),
    );
    const unpacked = fetched && (await succeeds(() => this.disk.unzip(this.complete(archive), this.fsRoot)));
    // Awaited: the next step of the launch may fetch the same folder again.
    if (fetched && !unpacked) await this.dropHalfUnpacked(folder);
    else if (await this.access(archive)) await this.unlink(archive);
    return unpacked && this.access(folder);
  }

  /** Half a file would pass for a whole one at every later start; one that is missing is fetched when it is needed. */
  private async dropHalfUnpacked(folder: string): Promise<void> {
    await succeeds(() => this.disk.rmdir(this.complete(folder)));
    this.folders.clear();
    await this.unlink(archiveOf(folder));
  }

  private complete(path: string): string {
    if (!staysInFolder(path)) throw new Error(`${path} leads out of the game's folder`);
    return this.fsRoot + path;
  }
}
