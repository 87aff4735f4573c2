import { type Completion, type LoaderItem, type LoaderStep, loaderChain } from '../../engine/chain';
import { miniGameHost } from '../../engine/host';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { miniGameRemoteAddress, staysInFolder } from '../update/endpoints';
import { MiniGameFileSystem } from './mini_game_file_system';
import { download } from './transfers';

/** Kinds that are opened by their address; all others are read here. */
const mediaKinds = new Set([
  ...['png', 'jpg', 'bmp', 'jpeg', 'gif', 'ico', 'tiff', 'webp', 'image', 'pvr', 'etc'],
  ...['mp3', 'ogg', 'wav', 'm4a'],
  ...['font', 'eot', 'ttf', 'woff', 'svg', 'ttc'],
]);

/** Looks in the package, then on the device, then on the update server. Gives the path of the file. */
async function locate(item: LoaderItem): Promise<string> {
  const files = MiniGameFileSystem.inst;
  const { url } = item;
  if (!staysInFolder(url)) throw new Error(`Not a path of the game: ${url}`);
  if (await files.exists(url)) return url;
  if (!(await files.access(url))) {
    const temporary = await download(miniGameRemoteAddress(url));
    if (!(await files.saveFile(temporary, url))) {
      Logger.warn('The storage may be full; free some space and try again.');
      return temporary;
    }
  }
  files.setFileLocalPath(item, files.fsRoot + url);
  return files.fsRoot + url;
}

async function read(path: string): Promise<string | ArrayBuffer> {
  const disk = miniGameHost().getFileSystemManager();
  const content = await disk.readFile(path, path.endsWith('bin') ? undefined : 'utf8');
  const size = typeof content === 'string' ? content.length : content.byteLength;
  if (size === 0) throw new Error(`Empty file: ${path}`);
  return content;
}

/** The step of the loader that finds a mini-game's files, and keeps what it had to download for later starts. */
export class RemoteAssetDownloader implements LoaderStep {
  @singleton static accessor inst: RemoteAssetDownloader;

  readonly id = 'remote assets';
  readonly async = true;
  next: LoaderStep | null = null;

  /** Takes the place of the host's own download, which keeps nothing. */
  initHandlers(): void {
    const { downloadStep } = loaderChain;
    if (!downloadStep) return;
    loaderChain.insertAfter(downloadStep, this);
    loaderChain.remove(downloadStep);
  }

  async handle(item: LoaderItem, done: Completion): Promise<void> {
    if (item.type === 'js' || /^\w+:\/\//.test(item.url)) return done(null);
    try {
      item.url = await locate(item);
      item.discard = () => MiniGameFileSystem.inst.discard(item.url);
      done(null, mediaKinds.has(item.type) ? undefined : await read(item.url));
    } catch (error) {
      done({ status: 0, errorMessage: error instanceof Error ? error.message : String(error) });
    }
  }
}
