// Paints what stands behind the loading display: a colonnade in the sky, above a sea of clouds. With it goes a map
// that tells the clouds where to drift.
import { join } from 'node:path';
import type { Canvas, SKRSContext2D } from '@napi-rs/canvas';
import { type Generator, resources, writeOut } from '../generators/generator';
import { randomFrom } from './brush';
import { newCanvas } from './canvas';

/** All is painted about the middle of the widest picture; a phone gets the middle of it. */
const width = 1700;
const height = 960;
const middle = width / 2;
/** What each picture shows of the width, and its pixels for one unit. */
const cuts = { '': { shown: 540, scale: 2 }, _wide: { shown: width, scale: 1.2 } };
type Cut = (typeof cuts)[''];
/** Where the colonnade vanishes. */
const horizon = 560;

/**
 * Takes a colour of six hex digits, since the alpha is appended as two more: with alpha 0.5 the
 * middle gets 128, which is "80", and the stop at 0.35 gets 57, "39". The rim is wholly clear, so
 * the filled square shows no edge. It leaves its gradient behind as the fill style.
 */
function glow(context: SKRSContext2D, x: number, y: number, radius: number, color: string, alpha: number) {
  const light = context.createRadialGradient(x, y, 0, x, y, radius);
  const hex = (part: number) =>
    Math.round(255 * alpha * part)
      .toString(16)
      .padStart(2, '0');
  light.addColorStop(0, color + hex(1));
  light.addColorStop(0.35, color + hex(0.45));
  light.addColorStop(1, `${color}00`);
  context.fillStyle = light;
  context.fillRect(x - radius, y - radius, 2 * radius, 2 * radius);
}

function paintSky(context: SKRSContext2D): void {
  const sky = context.createLinearGradient(0, 0, 0, height);
  sky.addColorStop(0, '#0e0f18');
  sky.addColorStop(0.35, '#1a2036');
  sky.addColorStop(0.6, '#2a3350');
  sky.addColorStop(0.78, '#1b1d2c');
  sky.addColorStop(1, '#14131a');
  context.fillStyle = sky;
  context.fillRect(0, 0, width, height);
  // A fixed seed puts the same stars into both cuts and every run. One more call of random() in
  // the loop would move all the stars after it.
  const random = randomFrom(7);
  for (let star = 0; star < 450; star++) {
    // The cube makes most stars dim: 0.5 becomes 0.125. Size and opacity both follow from it.
    const brightness = random() ** 3;
    context.fillStyle = `rgba(214, 224, 255, ${0.15 + 0.75 * brightness})`;
    context.beginPath();
    // An end angle of 7 is more than a full turn, so the circle closes.
    context.arc(width * random(), 470 * random(), 0.4 + 0.9 * brightness, 0, 7);
    context.fill();
  }
  glow(context, middle, horizon - 30, 330, '#6f8fd0', 0.5);
  glow(context, middle, horizon - 20, 150, '#f0cf8e', 0.6);
}

function paintPeaks(context: SKRSContext2D, base: number, rise: number, color: string, seed: number): void {
  context.beginPath();
  context.moveTo(0, height);
  for (let x = 0; x <= width; x += 3) {
    // The three waves add up to 1.75 at most, either way. The factor 0.7 + 0.4 * wave therefore
    // stays between 0 and 1.4, and no peak falls below the base.
    const wave =
      Math.sin(x / 61 + seed) + 0.55 * Math.sin(x / 23 + 2 * seed) + 0.2 * Math.sin(x / 7 + 3 * seed);
    // Flattens the range to nothing at the middle and lets it reach full height 190 units away,
    // which keeps the glow on the horizon free.
    const valley = Math.min(1, Math.abs(x - middle) / 190);
    context.lineTo(x, base - rise * valley * (0.7 + 0.4 * wave));
  }
  context.lineTo(width, height);
  context.fillStyle = color;
  context.fill();
}

/** Pillars nearer than this stand only in the wide cut, and show their colour. */
const NEAR = 1.5;

/** A round, red pillar, lit from the side `lit`. */
function lacquer(context: SKRSContext2D, lit: number, shaded: number) {
  // Only x counts, so the light runs across the pillar. The divisor below is the number of colours
  // less one; a sixth colour would land at 1.25, outside a gradient.
  const colors = context.createLinearGradient(lit, 0, shaded, 0);
  for (const [index, color] of ['#6a3428', '#47211f', '#2a161b', '#181119', '#15131e'].entries()) {
    colors.addColorStop(index / 4, color);
  }
  return colors;
}

/** One bay of the colonnade; `depth` is 1 at the front and falls to 0 at the horizon. */
function paintBay(context: SKRSContext2D, depth: number): void {
  // The share stops at -0.16, which is depth 1.16, so nearer bays get no darker and no channel
  // falls below 0. Red is 77 at depth 0.1, 17 at depth 1 and 6 from 1.16 on.
  const shade = (from: number, to: number) => Math.round(from + (to - from) * Math.max(1 - depth, -0.16));
  const color = `rgb(${shade(17, 84)}, ${shade(16, 92)}, ${shade(25, 126)})`;
  const edge = `rgba(217, 180, 106, ${0.2 + 0.45 * Math.max(1 - depth, -0.16)})`;
  for (const side of [-1, 1]) {
    // Perspective: offsets shrink towards the vanishing point, and `side` mirrors them. At depth
    // 0.5 the inner edge of a pillar, 212, stands 106 units from the middle. At 1.8 it stands 382
    // away, while the narrow cut shows only 270.
    const at = (x: number, y: number): [number, number] => [middle + side * x * depth, horizon + y * depth];
    const shape = (points: [number, number][]) => {
      context.beginPath();
      // On an empty path the first lineTo only sets the start.
      for (const [x, y] of points) context.lineTo(...at(x, y));
      context.closePath();
      context.fill();
    };
    // The lit edge is the inner one on both sides, because `at` mirrors it along with the shape.
    context.fillStyle = depth > NEAR ? lacquer(context, at(212, 0)[0], at(242, 0)[0]) : color;
    shape([
      [212, -330],
      [242, -330],
      [242, 250],
      [212, 250],
    ]);
    // Foot, capital and beam come after the shaft and overlap its ends, so no seam shows between
    // them.
    context.fillStyle = color;
    shape([
      [204, 226],
      [250, 226],
      [256, 262],
      [198, 262],
    ]);
    shape([
      [200, -330],
      [254, -330],
      [246, -300],
      [208, -300],
    ]);
    shape([
      [172, -366],
      [282, -366],
      [282, -328],
      [172, -328],
    ]);
    // The eaves swing up at both ends.
    context.beginPath();
    context.moveTo(...at(140, -396));
    context.quadraticCurveTo(...at(172, -356), ...at(227, -358));
    context.quadraticCurveTo(...at(282, -356), ...at(314, -396));
    context.quadraticCurveTo(...at(262, -392), ...at(227, -424));
    context.quadraticCurveTo(...at(192, -392), ...at(140, -396));
    context.fill();
    context.strokeStyle = edge;
    context.lineWidth = 0.5 + 1.3 * depth;
    context.beginPath();
    // The bright edge follows only the inner side of the pillar and the inner half of the eaves,
    // where the light of the sky falls.
    context.moveTo(...at(212, -298));
    context.lineTo(...at(212, 226));
    context.moveTo(...at(140, -396));
    context.quadraticCurveTo(...at(172, -356), ...at(227, -358));
    context.stroke();
    // A lantern hangs from the beam.
    const [x, y] = at(186, -262);
    // The cord keeps the line width set for the edge, so it too grows thinner with distance.
    context.strokeStyle = color;
    context.beginPath();
    context.moveTo(...at(186, -328));
    context.lineTo(x, y);
    context.stroke();
    glow(context, x, y, 62 * depth, '#ffbf6a', 0.5);
    // Has to be set again, since the glow has left its own gradient as the fill style.
    context.fillStyle = '#ffd795';
    context.beginPath();
    context.ellipse(x, y, 7 * depth, 9 * depth, 0, 0, 7);
    context.fill();
  }
}

function paintFloor(context: SKRSContext2D): void {
  const floor = context.createLinearGradient(0, horizon, 0, horizon + 300);
  floor.addColorStop(0, '#c9a86acc');
  floor.addColorStop(0.12, '#4a4a66e0');
  floor.addColorStop(1, '#17161f');
  context.fillStyle = floor;
  context.beginPath();
  context.moveTo(middle - 6, horizon + 6);
  context.lineTo(middle + 6, horizon + 6);
  context.lineTo(middle + 330, height);
  context.lineTo(middle - 330, height);
  context.fill();
  context.strokeStyle = '#d9b46a30';
  context.lineWidth = 1;
  for (let step = 1; step < 13; step++) {
    // The power widens the gaps towards the viewer: the first line lies about 1 unit below the
    // floor's far end, the twelfth about 335.
    const y = horizon + 6 + 400 * (step / 13) ** 2.2;
    // Runs from 6 at the far end to 330 at the bottom, the same slope as the sides of the floor.
    // Change it together with the corners above.
    const half = 6 + (324 * (y - horizon - 6)) / (height - horizon - 6);
    context.beginPath();
    context.moveTo(middle - half, y);
    context.lineTo(middle + half, y);
    context.stroke();
  }
}

interface Cloud {
  x: number;
  y: number;
  radius: number;
  tint: string;
  alpha: number;
}

function clouds(seed: number, count: number, top: number, bottom: number): Cloud[] {
  // Each cloud draws its numbers in the order of its fields, so a field moved or added changes the
  // whole bank.
  const random = randomFrom(seed);
  return Array.from({ length: count }, () => ({
    x: width * random(),
    y: top + (bottom - top) * random(),
    radius: 50 + 90 * random(),
    tint: random() > 0.4 ? '#7f92c8' : '#c8b088',
    alpha: 0.07 + 0.1 * random(),
  }));
}

/** Flat, soft banks of cloud. */
function paintClouds(context: SKRSContext2D, banks: Cloud[]): void {
  for (const { x, y, radius, tint, alpha } of banks) {
    context.save();
    context.translate(x, y);
    // The glow is round; this makes it a flat bank. A radius of 100 reaches 190 units sideways and
    // 42 up and down.
    context.scale(1.9, 0.42);
    glow(context, 0, 0, radius, tint, alpha);
    context.restore();
  }
}

/**
 * Made once and shared by the picture and its flow map, so that the drift lies exactly where the
 * clouds are.
 */
const far = clouds(11, 120, horizon - 60, horizon + 60);
const near = clouds(23, 150, horizon + 130, height - 40);

/**
 * Everything is painted in the units of the full width, and the transform moves the cut into view.
 * The narrow cut is 1080 by 1920 pixels, shifted by -1160, so unit 580 falls on its left edge. The
 * wide one is 2040 pixels across, just below the limit that newCanvas sets.
 */
function canvasFor({ shown, scale }: Cut): Canvas {
  const canvas = newCanvas(shown * scale, height * scale);
  canvas.getContext('2d').setTransform(scale, 0, 0, scale, (scale * (shown - width)) / 2, 0);
  return canvas;
}

/**
 * Paints from back to front, as nothing else decides what covers what. The depths of the bays have
 * to rise for the same reason, and the near clouds then hide the feet of the pillars.
 */
function paint(cut: Cut): Canvas {
  const canvas = canvasFor(cut);
  const context = canvas.getContext('2d');
  paintSky(context);
  paintPeaks(context, horizon + 16, 96, '#2b3450', 1);
  paintPeaks(context, horizon + 36, 62, '#222941', 4);
  paintClouds(context, far);
  paintFloor(context);
  for (const depth of [0.1, 0.15, 0.22, 0.33, 0.5, 0.76, 1.16, 1.8, 2.8]) paintBay(context, depth);
  paintClouds(context, near);
  // Texts and buttons stand on the lower part.
  const shade = context.createLinearGradient(0, horizon + 60, 0, height);
  shade.addColorStop(0, '#14131a00');
  shade.addColorStop(0.55, '#14131ad0');
  shade.addColorStop(1, '#14131a');
  context.fillStyle = shade;
  context.fillRect(0, horizon + 60, width, height);
  return canvas;
}

/** Red is the way to the right, green the way down, one half of each stands still. */
function paintFlow({ shown }: Cut): Canvas {
  // A tenth of a pixel per unit is enough for soft shapes: 54 by 96 for the narrow cut. The same
  // `shown` keeps the map in line with its picture.
  const canvas = canvasFor({ shown, scale: 0.1 });
  const context = canvas.getContext('2d');
  context.fillStyle = 'rgb(128, 128, 0)';
  context.fillRect(0, 0, width, height);
  for (const { x, y, radius } of [...far, ...near]) {
    context.save();
    context.translate(x, y);
    // The same flattening as in paintClouds; the two have to change together.
    context.scale(1.9, 0.42);
    const drift = context.createRadialGradient(0, 0, 0, 0, 0, radius);
    // Red above 128 drifts to the right, green a little below it slightly upwards. At half opacity
    // one cloud turns the middle to about 171 and 125; overlapping clouds come closer to the full
    // 214 and 122.
    drift.addColorStop(0, 'rgba(214, 122, 0, 0.5)');
    drift.addColorStop(1, 'rgba(214, 122, 0, 0)');
    context.fillStyle = drift;
    context.fillRect(-radius, -radius, 2 * radius, 2 * radius);
    context.restore();
  }
  return canvas;
}

export const backdrop: Generator = {
  name: 'backdrop',
  inputs: ['tools/art/backdrop.ts', 'tools/art/brush.ts'],
  outputs: ['generated/res/loading/background.webp', 'generated/res/loading/flow.png'],
  async run() {
    // The key is the suffix of the file names, empty for the narrow cut. The flow map is a PNG
    // because its colours are measures, which lossy compression would shift.
    for (const [suffix, cut] of Object.entries(cuts)) {
      writeOut(join(resources, `loading/background${suffix}.webp`), await paint(cut).encode('webp', 82));
      writeOut(join(resources, `loading/flow${suffix}.png`), await paintFlow(cut).encode('png'));
    }
  },
};
