// Paints the ground of a map: one tile that fits to itself on all sides.
import { createCanvas, type SKRSContext2D } from '@napi-rs/canvas';
import { drawIcon } from './icons';

export interface Ground {
  color: string;
  /** Large soft spots, lighter and darker than the ground. */
  spots: string[];
  /** "icon #colour size count": what grows and lies about. */
  things: string[];
  seed: number;
}

const side = 512;

/** Park and Miller's generator: the same seed paints the same ground. */
function randomFrom(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
}

/** What crosses an edge comes in again on the other side. */
function wrapped(context: SKRSContext2D, x: number, y: number, reach: number, draw: () => void): void {
  for (const dx of [-side, 0, side]) {
    for (const dy of [-side, 0, side]) {
      const outside = x + dx < -reach || x + dx > side + reach || y + dy < -reach || y + dy > side + reach;
      if (outside) continue;
      context.save();
      context.translate(x + dx, y + dy);
      draw();
      context.restore();
    }
  }
}

function drawSpot(context: SKRSContext2D, color: string, radius: number): void {
  const light = context.createRadialGradient(0, 0, 0, 0, 0, radius);
  light.addColorStop(0, `${color}70`);
  light.addColorStop(1, `${color}00`);
  context.fillStyle = light;
  context.fillRect(-radius, -radius, 2 * radius, 2 * radius);
}

export async function drawGround({ color, spots, things, seed }: Ground): Promise<Uint8Array> {
  const random = randomFrom(seed);
  const canvas = createCanvas(side, side);
  const context = canvas.getContext('2d');
  context.fillStyle = color;
  context.fillRect(0, 0, side, side);
  for (let count = 0; count < 14; count++) {
    const spot = spots[count % spots.length];
    const radius = 60 + 110 * random();
    wrapped(context, side * random(), side * random(), radius, () => drawSpot(context, spot, radius));
  }
  for (const thing of things) {
    const [icon, tint, size, amount] = thing.split(' ');
    for (let count = 0; count < Number(amount); count++) {
      const height = Number(size) * (0.75 + 0.5 * random());
      const mirror = random() < 0.5 ? -1 : 1;
      wrapped(context, side * random(), side * random(), height, () => {
        context.scale(mirror, 1);
        context.translate(-height / 2, -height / 2);
        drawIcon(context, icon, height, tint);
      });
    }
  }
  return canvas.encode('webp', 90);
}
