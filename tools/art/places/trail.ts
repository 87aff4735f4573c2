// One stage's stretch of the world map: a bend of the road through its place. Stretches that bend to opposite sides
// join, so that the road winds up the list.
import { Brush, between, blob, box, darker, faint, lighter, randomFrom, times } from '../brush';
import type { Place } from './places';
import { anyOf, paintProps, standing } from './scenery';

const [WIDTH, HEIGHT] = [400, 84];
const MIDDLE = WIDTH / 2;
/** From the middle to the stage's marker, which stands on the bend. */
const BEND = 100;
const road = `M60 -15L0 0C-60 15 ${-BEND} 18 ${-BEND} 42S-60 69 0 ${HEIGHT}l60 15`;

/** `side`: -1 for a bend to the left, 1 for one to the right. */
export function drawTrail(place: Place, side: number, seed: number): Promise<Uint8Array> {
  const random = randomFrom(seed);
  const brush = Brush.on(WIDTH, HEIGHT, 3);
  const ground = darker(place.ground, 0.12);
  brush.flat(box(0, 0, WIDTH, HEIGHT), ground);
  for (const index of times(16)) {
    const patch = blob(WIDTH * random(), between(18, 66, random()), between(24, 50, random()), 13, random);
    brush.flat(patch, faint(index % 2 ? lighter(ground, 0.2) : darker(ground, 0.3), 0.2));
  }
  const small = () => standing(anyOf(place.small, random), WIDTH * random(), between(12, 80, random()), 0.6);
  paintProps(brush, times(26).map(small));
  brush.at({ x: MIDDLE, scaleX: -side }, () => {
    brush.line(road, darker(ground, 0.25), 22);
    brush.line(road, darker(place.road, 0.12), 18);
    brush.line(road, lighter(place.road, 0.06), 11);
  });
  const beside = (aside: number) => MIDDLE + side * aside;
  paintProps(brush, [
    standing(anyOf(place.large, random), beside(184), 56, 0.44),
    standing(anyOf(place.large, random), beside(158), 76, 0.52),
    standing(anyOf(place.middling, random), beside(188), 79, 0.55),
    standing(place.lamp, beside(132), 46, 0.42),
    standing(anyOf(place.large, random), beside(-178), 62, 0.48),
    standing(anyOf(place.middling, random), beside(-156), 77, 0.55),
  ]);
  return brush.context.canvas.encode('webp', 84);
}
