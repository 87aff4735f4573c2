// What a mini-game package holds besides its scripts: the host's settings, its button pictures, the resources.
import { cpSync, statSync } from 'node:fs';
import { basename, extname, join } from 'node:path';
import { createCanvas, GlobalFonts } from '@napi-rs/canvas';
import subsetFont from 'subset-font';
import { fileType, type LibrarySettings } from '../../src/engine/library';
import { miniGameVersionInfo, packagedVersion, subTypeOf } from '../../src/platforms/update/versions';
import { resources, root, writeOut } from '../generators/generator';
import { listFiles } from '../generators/library';
import { digest, type PackedFile, readResources, zip } from './files';
import { renameFont } from './font_name';
import type { Order, Settings } from './order';

const MAIN_PACKAGE_MB = 4;
const font = 'node_modules/@fontsource/noto-sans-sc/files/noto-sans-sc-chinese-simplified-400-normal.woff2';

/** Buttons that the host lays over the game; it shows pictures only. */
function drawButton(text: string, width: number, height: number): Uint8Array {
  const canvas = createCanvas(width, height);
  const context = canvas.getContext('2d');
  context.fillStyle = '#d9b46a';
  context.roundRect(0, 0, width, height, height / 6);
  context.fill();
  context.fillStyle = '#14131a';
  context.font = `${height * 0.4}px button`;
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  context.fillText(text, width / 2, height / 2);
  return canvas.toBuffer('image/png');
}

/** The hosts read no packed fonts, and know a font by the name in its file. */
async function prepareFont(path: string, content: Buffer): Promise<[string, Buffer]> {
  if (!path.endsWith('.woff2')) return [path, content];
  const font = await subsetFont(content, '', { keepAllGlyphs: true, targetFormat: 'truetype' });
  return [path.replace('.woff2', '.ttf'), renameFont(font, basename(path, '.woff2'))];
}

/** The hosts have letters of their own for what the game's font lacks. */
const leftOut = /^fonts\/all\//;

/** The loading display needs these before the update server is asked for anything. */
const firstNeeded = /^(loading\/|shaders\/|fonts\/(early|title)\.)/;

interface Resource extends PackedFile {
  /** Below the resource folder, before it was renamed. */
  path: string;
}

/**
 * Gives the resources unique names: the host caches a file by its name, so a name stands for one file, and the
 * digest in it for one content.
 */
async function nameResources(settings: Settings): Promise<{ library: LibrarySettings; files: Resource[] }> {
  const assets: LibrarySettings['rawAssets'][string] = {};
  const digests: Record<string, string> = {};
  const files: Resource[] = [];
  for (const source of readResources(settings).filter(({ address }) => !leftOut.test(address))) {
    const [path, content] = await prepareFont(source.address, source.content);
    const id = digest(path, 32);
    const type = fileType(path);
    const folder = type === 'json' || type === 'effect' ? 'res/import' : 'res/raw-assets';
    assets[id] = [path, type];
    digests[id] = digest(content);
    files.push({ path, address: `${folder}/${id}.${digests[id]}${extname(path)}`, content });
  }
  const library = {
    libraryPath: 'res/import',
    rawAssetsBase: 'res/raw-',
    rawAssets: { assets },
    packedAssets: {},
    md5AssetsMap: digests,
  };
  return { library, files };
}

/** What the update server offers for a version: each file, all of them in two archives, and the library. */
function writeRemoteFiles(
  folder: string,
  version: string,
  library: LibrarySettings,
  files: Resource[],
): void {
  const below = (start: string) => files.filter(file => file.address.startsWith(start));
  for (const { address, content } of files) writeOut(join(folder, address), content);
  writeOut(join(folder, `json_${version}.zip`), zip(below('res/import/')));
  writeOut(join(folder, `ui_${version}.zip`), zip(below('res/raw-assets/')));
  writeOut(
    join(folder, `settings_${version}.txt`),
    JSON.stringify({ uuids: [], assetTypes: [], ...library }),
  );
}

/** Only this host loads the game on its own; the others have it in the main package. */
function subpackagesOf(type: string): { name: string; root: string }[] {
  return type === 'wxgame' ? [{ name: 'logic', root: 'subpackages/logic/' }] : [];
}

/** Why the hosts would refuse this package, if they would. */
export function sizeObjections(target: string, type: string): string[] {
  const isMain = (path: string) => !subpackagesOf(type).some(({ root }) => path.startsWith(root));
  const sizes = listFiles(target)
    .filter(isMain)
    .map(path => statSync(join(target, path)).size);
  const megabytes = sizes.reduce((sum, size) => sum + size, 0) / 2 ** 20;
  if (megabytes < MAIN_PACKAGE_MB) return [];
  return [`The main package has ${megabytes.toFixed(1)} MB; the hosts take less than ${MAIN_PACKAGE_MB} MB.`];
}

/** Completes the package with what the loading display needs, and puts all resources into the update server's folder. */
export async function writeMiniGameFiles({ target, remote, settings }: Order): Promise<void> {
  const type = settings.miniGameType;
  cpSync(join(root, 'build/minigame'), target, { recursive: true });
  const subpackages = subpackagesOf(type);
  const game = { deviceOrientation: 'portrait', ...(subpackages.length > 0 && { subpackages }) };
  writeOut(join(target, 'game.json'), JSON.stringify(game, null, 2));
  GlobalFonts.registerFromPath(join(root, font), 'button');
  writeOut(join(target, 'wx_res/loginBtn.png'), drawButton('微信登录', 360, 120));
  writeOut(join(target, 'wx_res/shareBtn.png'), drawButton('分享', 250, 100));

  const { library, files } = await nameResources(settings);
  writeOut(join(target, 'library.json'), JSON.stringify(library));
  for (const { path, address, content } of files) {
    if (firstNeeded.test(path)) writeOut(join(target, address), content);
  }

  const assets = join(remote, 'static/remote-assets');
  const subType = subTypeOf(type);
  const version = settings.version || packagedVersion(miniGameVersionInfo, type, subType);
  writeRemoteFiles(join(assets, type, subType), version, library, files);
  cpSync(join(resources, 'share/invite.png'), join(assets, 'share/vaskor_game.png'));
}
