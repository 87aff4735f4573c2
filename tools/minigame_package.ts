// What a mini-game package holds besides its scripts: the host's settings, its button pictures, the resources.
import { createHash } from 'node:crypto';
import { cpSync, readFileSync, rmSync } from 'node:fs';
import { basename, extname, join } from 'node:path';
import { createCanvas, GlobalFonts } from '@napi-rs/canvas';
import { zipSync } from 'fflate';
import subsetFont from 'subset-font';
import { fileType, type LibrarySettings } from '../src/engine/library';
import { renameFont } from './font_name';
import { resources, root, writeOut } from './generators/generator';
import { listFiles } from './generators/library';

const font = 'node_modules/@fontsource/noto-sans-sc/files/noto-sans-sc-chinese-simplified-400-normal.woff2';

function digest(content: string | Uint8Array, length: number): string {
  return createHash('sha1').update(content).digest('hex').slice(0, length);
}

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

interface Resource {
  path: string;
  /** Where it lies below the package or the update server's folder. */
  address: string;
  content: Buffer;
}

/**
 * Gives the resources unique names: the host caches a file by its name, so a name stands for one file, and the
 * digest in it for one content.
 */
async function nameResources(): Promise<{ library: LibrarySettings; files: Resource[] }> {
  const assets: LibrarySettings['rawAssets'][string] = {};
  const digests: Record<string, string> = {};
  const files: Resource[] = [];
  for (const source of listFiles(resources).filter(path => !leftOut.test(path))) {
    const [path, content] = await prepareFont(source, readFileSync(join(resources, source)));
    const id = digest(path, 32);
    const type = fileType(path);
    const folder = type === 'json' || type === 'effect' ? 'res/import' : 'res/raw-assets';
    assets[id] = [path, type];
    digests[id] = digest(content, 8);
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

function zip(files: Resource[], folder: string): Uint8Array {
  const entries = files.filter(file => file.address.startsWith(folder));
  return zipSync(Object.fromEntries(entries.map(file => [file.address, file.content])));
}

/** What the update server offers for a version: each file, all of them in two archives, and the library. */
function writeRemoteFiles(
  target: string,
  version: string,
  library: LibrarySettings,
  files: Resource[],
): void {
  rmSync(target, { recursive: true, force: true });
  for (const { address, content } of files) writeOut(join(target, address), content);
  writeOut(join(target, `json_${version}.zip`), zip(files, 'res/import/'));
  writeOut(join(target, `ui_${version}.zip`), zip(files, 'res/raw-assets/'));
  writeOut(
    join(target, `settings_${version}.txt`),
    JSON.stringify({ uuids: [], assetTypes: [], ...library }),
  );
}

/**
 * Completes the package. Without a version it holds all resources; with one it holds what fits, and the folder
 * beside it is for the update server.
 */
export async function writeMiniGameFiles(target: string, type: string, version?: string): Promise<void> {
  cpSync(join(root, 'build/minigame'), target, { recursive: true });
  const game = {
    deviceOrientation: 'portrait',
    // Only this host loads the game on its own; the others have it in the package.
    ...(type === 'wxgame' && { subpackages: [{ name: 'logic', root: 'subpackages/logic/' }] }),
  };
  writeOut(join(target, 'game.json'), JSON.stringify(game, null, 2));
  GlobalFonts.registerFromPath(join(root, font), 'button');
  writeOut(join(target, 'wx_res/loginBtn.png'), drawButton('微信登录', 360, 120));
  writeOut(join(target, 'wx_res/shareBtn.png'), drawButton('分享', 250, 100));

  const { library, files } = await nameResources();
  writeOut(join(target, 'library.json'), JSON.stringify(library));
  for (const { path, address, content } of files) {
    if (!version || firstNeeded.test(path)) writeOut(join(target, address), content);
  }
  if (version) writeRemoteFiles(`${target}-remote`, version, library, files);
}
