// What a mini-game package holds besides its scripts: the host's settings, its button pictures, the resources.
import { createHash } from 'node:crypto';
import { cpSync, readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { createCanvas, GlobalFonts } from '@napi-rs/canvas';
import { fileType, type LibrarySettings } from '../src/engine/library';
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

/**
 * Copies the resources under unique names: the host caches a file by its name, so a name stands for one file,
 * and the digest in it for one content.
 */
function writeResources(target: string): void {
  const files: LibrarySettings['rawAssets'][string] = {};
  const digests: Record<string, string> = {};
  for (const path of listFiles(resources)) {
    const content = readFileSync(join(resources, path));
    const id = digest(path, 32);
    const type = fileType(path);
    const folder = type === 'json' || type === 'effect' ? 'res/import' : 'res/raw-assets';
    files[id] = [path, type];
    digests[id] = digest(content, 8);
    writeOut(join(target, folder, `${id}.${digests[id]}${extname(path)}`), content);
  }
  const settings: LibrarySettings = {
    libraryPath: 'res/import',
    rawAssetsBase: 'res/raw-',
    rawAssets: { assets: files },
    packedAssets: {},
    md5AssetsMap: digests,
  };
  writeOut(join(target, 'library.json'), JSON.stringify(settings));
}

export function writeMiniGameFiles(target: string, type: string): void {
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
  writeResources(target);
}
