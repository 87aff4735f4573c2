// The picture that goes with an invitation to a friend: the title over the loading display's background.
import { join } from 'node:path';
import { GlobalFonts, loadImage } from '@napi-rs/canvas';
import { GAME_NAME } from '../../src/core/config/text';
import { type Generator, resources, writeOut } from '../generators/generator';
import { newCanvas } from './canvas';

/**
 * Crops a strip from the loading background, writes the game's name over it and saves the result
 * as a PNG. Both the background and the title font must already exist among the generated
 * resources.
 */
const width = 500;
const height = 400;

async function paint(): Promise<Uint8Array> {
  const canvas = newCanvas(width, height);
  const context = canvas.getContext('2d');
  const background = await loadImage(join(resources, 'loading/background.webp'));
  // The way between the lanterns, below the sky.
  const cut = (background.width * height) / width;
  // The strip keeps the picture's proportions: a width of 1000 gives a height of 800. It fits only
  // while 0.8 of the width is at most 0.78 of the background's height.
  context.drawImage(background, 0, background.height * 0.22, background.width, cut, 0, 0, width, height);
  // Must come before the text is drawn, since the font is chosen by this name.
  GlobalFonts.registerFromPath(join(resources, 'fonts/title.woff2'), 'invite');
  context.font = '96px invite';
  context.textAlign = 'center';
  context.fillStyle = '#e8c988';
  context.shadowColor = '#0b0a10';
  context.shadowBlur = 16;
  context.fillText(GAME_NAME, width / 2, height * 0.42);
  return canvas.encode('png');
}

export const invite: Generator = {
  name: 'invite',
  inputs: ['generated/res/loading', 'generated/res/fonts/title.woff2', 'tools/art/invite.ts'],
  outputs: ['generated/res/share/invite.png'],
  async run() {
    writeOut(join(resources, 'share/invite.png'), await paint());
  },
};
