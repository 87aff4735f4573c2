// Draws the atlas of a package.
import { createCanvas, type SKRSContext2D } from '@napi-rs/canvas';
import type { ArtClip, ArtPicture } from '../../src/kit/packages/format';
import type { Atlas, ClipPlace } from './atlas';
import { drawFigure } from './figures';
import { drawIcon } from './icons';

/** The icon in the middle of a picture, as large as it and its outline allow. */
export function drawPicture(
  context: SKRSContext2D,
  { size, art, color, line, turn, zoom = 1 }: Omit<ArtPicture, 'grid'>,
): void {
  const [width, height] = size;
  const edge = line ? Number(line.split(' ')[1]) : 0;
  const side = (Math.min(width, height) - 2 * edge) * zoom;
  context.save();
  context.translate(width / 2, height / 2);
  context.rotate(((turn ?? 0) * Math.PI) / 180);
  context.translate(-side / 2, -side / 2);
  drawIcon(context, art, side, color ?? '#ffffff', line);
  context.restore();
}

function drawEffect(context: SKRSContext2D, clip: ArtClip): void {
  context.shadowColor = clip.color ?? '#ffffff';
  context.shadowBlur = Math.min(...clip.size) * 0.15;
  // The glow needs room.
  context.scale(0.8, 0.8);
  context.translate(-clip.size[0] / 2, -clip.size[1] / 2);
  drawPicture(context, clip);
}

function drawFrame(context: SKRSContext2D, { clip, motion }: ClipPlace, frame: number): void {
  const [width, height] = clip.size;
  const pose = motion.pose(frame / (motion.repeats ? motion.frames : motion.frames - 1));
  const pivotY = motion.pivot === 'foot' ? height - 4 : height / 2;
  context.beginPath();
  context.rect(0, 0, width, height);
  context.clip();
  if ('right' in clip && clip.right) {
    context.translate(width, 0);
    context.scale(-1, 1);
  }
  context.globalAlpha = Math.min(1, Math.max(0, pose.alpha ?? 1));
  context.translate(width / 2 + (pose.x ?? 0) * width, pivotY + (pose.y ?? 0) * height);
  context.rotate(((pose.turn ?? 0) * Math.PI) / 180);
  context.scale(pose.scaleX ?? 1, pose.scaleY ?? 1);
  if ('move' in clip) drawEffect(context, clip);
  else drawFigure(context, clip, pose);
}

export async function drawAtlas({ width, height, pictures, clips }: Atlas): Promise<Uint8Array> {
  const canvas = createCanvas(width, height);
  const context = canvas.getContext('2d');
  const inside = (x: number, y: number, scale: number, draw: () => void) => {
    context.save();
    context.translate(x, y);
    context.scale(scale, scale);
    draw();
    context.restore();
  };
  for (const { picture, cut, scale } of pictures.values()) {
    inside(cut[0], cut[1], scale, () => drawPicture(context, picture));
  }
  for (const place of clips.values()) {
    const { clip, cut, scale, motion, columns } = place;
    for (let frame = 0; frame < motion.frames; frame++) {
      const x = cut[0] + (frame % columns) * clip.size[0] * scale;
      const y = cut[1] + Math.floor(frame / columns) * clip.size[1] * scale;
      inside(x, y, scale, () => drawFrame(context, place, frame));
    }
  }
  return canvas.encode('png');
}
