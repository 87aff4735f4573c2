import { type ICanvasRenderingContext2D, Sprite, Texture } from 'pixi.js';
import { paintedSource } from './easel';
import type { TextLine, TextPiece } from './text_layout';
import { baseline, fontOf, type Typeface } from './text_measure';

export interface TextLook extends Typeface {
  readonly color: number;
  /** Width of the outline, 0 without. */
  readonly outline: number;
  readonly outlineColor: number;
  readonly align: 'left' | 'center' | 'right';
}

/** Lines that have been broken and measured, in design units. */
export interface TextBlock {
  readonly lines: readonly TextLine[];
  readonly lineHeight: number;
  readonly width: number;
  readonly height: number;
}

/** Larger textures are refused by some phones. */
const maxTexture = 2048;
/** Below it, a colour is hard to read even on black. */
const dimLuminance = 0.175;

export function lineStart(line: TextLine, block: TextBlock, align: TextLook['align']): number {
  if (align === 'left') return 0;
  const room = block.width - line.width;
  return align === 'center' ? room / 2 : room;
}

/** How far letters and their outline may reach beyond their line. */
export function marginOf(look: TextLook): number {
  return Math.ceil(look.px * 0.15 + look.outline);
}

/** Draws a block with `resolution` pixels for a design unit; long texts give several sprites, one below the other. */
export function paintText(block: TextBlock, look: TextLook, resolution: number): Sprite[] {
  const margin = marginOf(look);
  const scale = Math.min(resolution, maxTexture / (block.width + margin * 2));
  const perSprite = Math.max(1, Math.floor((maxTexture / scale - margin * 2) / block.lineHeight));
  const sprites: Sprite[] = [];
  for (let first = 0; first < block.lines.length; first += perSprite) {
    const lines = block.lines.slice(first, first + perSprite);
    if (lines.every(line => line.pieces.length === 0)) continue;
    const source = paintedSource(
      Math.ceil((block.width + margin * 2) * scale),
      Math.ceil((lines.length * block.lineHeight + margin * 2) * scale),
      scale,
      context => paintLines(context, lines, block, look, scale),
    );
    const sprite = new Sprite({ texture: new Texture({ source }), roundPixels: true });
    sprite.position.set(-margin, first * block.lineHeight - margin);
    sprites.push(sprite);
  }
  return sprites;
}

function paintLines(
  context: ICanvasRenderingContext2D,
  lines: readonly TextLine[],
  block: TextBlock,
  look: TextLook,
  scale: number,
): void {
  const margin = marginOf(look);
  context.font = fontOf(look, scale);
  context.textBaseline = 'alphabetic';
  context.lineJoin = 'round';
  const draw = (paint: (piece: TextPiece, x: number, y: number) => void) => {
    lines.forEach((line, row) => {
      const left = lineStart(line, block, look.align) + margin;
      // Whole pixels keep the horizontal strokes sharp.
      const y = Math.round((margin + row * block.lineHeight + baseline(look.px, block.lineHeight)) * scale);
      for (const piece of line.pieces) {
        if (piece.text) paint(piece, Math.round((left + piece.x) * scale), y);
      }
    });
  };
  if (look.outline > 0) {
    context.strokeStyle = cssColor(look.outlineColor);
    context.lineWidth = look.outline * 2 * scale;
    draw(({ text, width }, x, y) => context.strokeText(text, x, y, width * scale));
  }
  draw(({ run, text, width }, x, y) => {
    context.fillStyle =
      run.color === null ? cssColor(look.color) : markedFill(context, run.color, y, look.px * scale);
    // Some browsers round the width of each letter up, and the line would run out of its box.
    context.fillText(text, x, y, width * scale);
    const thickness = Math.max(1, Math.round(scale));
    if (run.link !== null) context.fillRect(x, y + thickness * 2, width * scale, thickness);
  });
}

/** Markup may ask for a colour that sinks into a dark ground, such as a deep blue: those letters are lit from above. */
function markedFill(context: ICanvasRenderingContext2D, color: number, foot: number, height: number) {
  const channels = [16, 8, 0].map(shift => (color >> shift) & 255);
  const [red, green, blue] = channels.map(channel => (channel / 255) ** 2.2);
  if (0.2126 * red + 0.7152 * green + 0.0722 * blue > dimLuminance) return cssColor(color);
  const light = context.createLinearGradient(0, foot - 0.85 * height, 0, foot + 0.3 * height);
  light.addColorStop(0, `rgb(${channels.map(channel => Math.round(0.4 * channel + 0.6 * 255))})`);
  light.addColorStop(1, cssColor(color));
  return light;
}

export function cssColor(color: number): string {
  return `#${color.toString(16).padStart(6, '0')}`;
}
