// Texts that stand on a screen by the dozen or change in every frame, such as names and numbers of a battle, are put
// together from stamps: each word and each digit is painted once, into a sheet that all of them share. They cost no
// picture of their own, and the renderer draws any number of them in one go.
import { DOMAdapter, type ICanvasRenderingContext2D, ImageSource, Rectangle, Sprite, Texture } from 'pixi.js';
import { baseline, fontOf, lineHeight, measurer, type Typeface } from './text_measure';
import { cssColor, lineStart, marginOf, type TextBlock, type TextLook } from './text_paint';

/** Low, since each new word sends its whole sheet to the graphics card again, in the midst of a fight. */
const sheetWidth = 1024;
const sheetHeight = 256;
/** What numbers are written with; each of these has a stamp of its own. */
const signs = '0123456789.,%/+-()';
const words = /[^\d.,%/+\-() ]{1,8}|./gu;

/** White letters in their outline. Measures are in pixels of the sheet. */
interface Stamp {
  readonly whole: Texture;
  /** Without the left margin, whose outline would cover the letter before. */
  readonly joined: Texture;
  /** In design units. */
  readonly advance: number;
}

/** Filled row by row, and never emptied: stamps are for texts of a small vocabulary. */
class Sheet {
  private readonly canvas = DOMAdapter.get().createCanvas(sheetWidth, sheetHeight);
  /** In plain memory, from where it goes to the graphics card several times sooner. */
  readonly context = this.canvas.getContext('2d', { willReadFrequently: true }) as ICanvasRenderingContext2D;
  readonly source = new ImageSource({ resource: this.canvas });
  private x = 0;
  private y = 0;
  private rowHeight = 0;

  /** Null when the sheet is full. */
  reserve(width: number, height: number): Rectangle | null {
    if (this.x + width > sheetWidth) {
      this.x = 0;
      this.y += this.rowHeight;
      this.rowHeight = 0;
    }
    if (this.y + height > sheetHeight) return null;
    const place = new Rectangle(this.x, this.y, width, height);
    this.x += width + 1;
    this.rowHeight = Math.max(this.rowHeight, height + 1);
    return place;
  }
}

let sheet: Sheet | null = null;

function reserve(width: number, height: number): { on: Sheet; place: Rectangle } {
  const place = sheet?.reserve(width, height);
  if (sheet && place) return { on: sheet, place };
  sheet = new Sheet();
  return reserve(Math.min(width, sheetWidth), Math.min(height, sheetHeight));
}

/** The stamps of one typeface with one outline, at one sharpness. */
class StampSet {
  /** In pixels of the sheet. */
  readonly margin: number;
  private readonly stamps = new Map<string, Stamp>();

  constructor(
    private readonly look: TextLook,
    readonly scale: number,
  ) {
    this.margin = Math.ceil(marginOf(look) * scale);
  }

  get(word: string): Stamp {
    const known = this.stamps.get(word);
    if (known) return known;
    // One sign is soon followed by the others, and each would send the sheet off again.
    for (const each of signs.includes(word) ? signs : [word]) this.stamps.set(each, this.paint(each));
    return this.get(word);
  }

  private paint(word: string): Stamp {
    const { look, scale, margin } = this;
    const advance = measurer(look)(word);
    const height = lineHeight(look.px);
    const { on, place } = reserve(
      Math.ceil(advance * scale) + 2 * margin,
      Math.ceil(height * scale) + 2 * margin,
    );
    const { context, source } = on;
    const x = place.x + margin;
    const y = place.y + margin + Math.round(baseline(look.px, height) * scale);
    context.font = fontOf(look, scale);
    context.lineJoin = 'round';
    context.lineWidth = look.outline * 2 * scale;
    context.strokeStyle = cssColor(look.outlineColor);
    context.fillStyle = '#ffffff';
    if (look.outline > 0) context.strokeText(word, x, y);
    context.fillText(word, x, y);
    // The next drawing uploads the sheet anew: once, however many stamps it has gained.
    source.unload();
    const joined = new Rectangle(x, place.y, place.width - margin, place.height);
    return {
      whole: new Texture({ source, frame: place }),
      joined: new Texture({ source, frame: joined }),
      advance,
    };
  }
}

const sets = new Map<string, StampSet>();

function setFor(look: TextLook, resolution: number): StampSet {
  // In steps, or a window that is dragged to another size would fill sheet after sheet.
  const scale = Math.ceil(resolution * 4) / 4;
  const key = `${fontOf(look)} ${look.outline} ${look.outlineColor} ${scale}`;
  let set = sets.get(key);
  if (!set) {
    set = new StampSet(look, scale);
    sets.set(key, set);
  }
  return set;
}

/** Measures as the stamps are set, so a number that was never seen before needs no canvas for it. */
export function stampMeasurer(face: Typeface): (text: string) => number {
  const measure = measurer(face);
  return text => (text.match(words) ?? []).reduce((width, word) => width + measure(word), 0);
}

/**
 * Draws a block of one colour in white, to be tinted. The sprites' textures are not theirs. Those of `former` are
 * used again or destroyed: a sprite that comes or goes makes the renderer list all around it anew.
 */
export function stampText(
  block: TextBlock,
  look: TextLook,
  resolution: number,
  former: readonly Sprite[],
): Sprite[] {
  const set = setFor(look, resolution);
  const margin = set.margin / set.scale;
  const sprites: Sprite[] = [];
  block.lines.forEach((line, row) => {
    const y = row * block.lineHeight + (block.lineHeight - lineHeight(look.px)) / 2 - margin;
    let x = lineStart(line, block, look.align);
    let joined = false;
    const text = line.pieces.map(piece => piece.text).join('');
    for (const word of text.match(words) ?? []) {
      const stamp = set.get(word);
      if (word !== ' ') {
        const sprite = former[sprites.length] ?? new Sprite({ roundPixels: true });
        sprite.texture = joined ? stamp.joined : stamp.whole;
        sprite.position.set(joined ? x : x - margin, y);
        sprite.scale.set(1 / set.scale);
        sprites.push(sprite);
      }
      x += stamp.advance;
      joined = word !== ' ';
    }
  });
  for (const sprite of former.slice(sprites.length)) sprite.destroy();
  return sprites;
}
