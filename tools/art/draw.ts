// Draws the atlas of a package.
import { createCanvas, type SKRSContext2D } from '@napi-rs/canvas';
import type { ArtClip, ArtPicture, Figure } from '../../src/kit/format';
import type { Atlas, ClipPlace } from './atlas';
import { drawIcon } from './icons';
import type { Pose } from './motions';

const steel = '#cfd3dc';
const outline = '#14131a 2';

/** The icon in the middle of a picture, as large as it and its outline allow. */
export function drawPicture(
  context: SKRSContext2D,
  { size, art, color, line, turn }: Omit<ArtPicture, 'grid'>,
): void {
  const [width, height] = size;
  const edge = line ? Number(line.split(' ')[1]) : 0;
  const side = Math.min(width, height) - 2 * edge;
  context.save();
  context.translate(width / 2, height / 2);
  context.rotate(((turn ?? 0) * Math.PI) / 180);
  context.translate(-side / 2, -side / 2);
  drawIcon(context, art, side, color ?? '#ffffff', line);
  context.restore();
}

/** Room around a silhouette for its moves. */
const figureShare = 0.74;

function drawFigure(context: SKRSContext2D, figure: Figure, pose: Pose): void {
  const [width, height] = figure.size;
  const side = Math.min(width, height) * figureShare;
  const lifted = figure.floats ? height * 0.1 : 0;
  context.translate(width / 2, height - 4 - lifted);
  context.save();
  if (figure.right) context.scale(-1, 1);
  context.translate(-side / 2, -side);
  drawIcon(context, figure.art, side, figure.color ?? '#ffffff', figure.line ?? outline);
  context.restore();
  if (!figure.weapon) return;
  const weapon = side * 0.5;
  context.translate(-side * 0.4, -side * 0.36);
  context.rotate(((pose.swing ?? 0) * Math.PI) / 180);
  context.translate(-weapon / 2, -weapon * 0.75);
  drawIcon(context, figure.weapon, weapon, steel, outline);
}

function drawEffect(context: SKRSContext2D, clip: ArtClip): void {
  context.shadowColor = clip.color ?? '#ffffff';
  context.shadowBlur = Math.min(...clip.size) * 0.15;
  drawPicture(context, { ...clip, size: [clip.size[0] * 0.86, clip.size[1] * 0.86] });
}

function drawFrame(context: SKRSContext2D, { clip, motion }: ClipPlace, frame: number): void {
  const [width, height] = clip.size;
  const pose = motion.pose(frame / (motion.repeats ? motion.frames : motion.frames - 1));
  const pivotY = motion.pivot === 'foot' ? height - 4 : height / 2;
  context.beginPath();
  context.rect(0, 0, width, height);
  context.clip();
  context.globalAlpha = Math.min(1, Math.max(0, pose.alpha ?? 1));
  context.translate(width / 2 + (pose.x ?? 0) * width, pivotY + (pose.y ?? 0) * height);
  context.rotate(((pose.turn ?? 0) * Math.PI) / 180);
  context.scale(pose.scaleX ?? 1, pose.scaleY ?? 1);
  context.translate(-width / 2, -pivotY);
  if ('move' in clip) {
    context.translate(width * 0.07, height * 0.07);
    drawEffect(context, clip);
  } else drawFigure(context, clip, pose);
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
    const { cut, scale, motion } = place;
    for (let frame = 0; frame < motion.frames; frame++) {
      const x = cut[0] + frame * place.clip.size[0] * scale;
      inside(x, cut[1], scale, () => drawFrame(context, place, frame));
    }
  }
  return canvas.encode('png');
}
