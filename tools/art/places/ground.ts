// The ground of a map: one tile that fits to itself on all sides. Fighters are drawn over all of it, so in the field
// across its middle everything is flat.
import { GROUND_FIELD, GROUND_TILE as SIDE } from '../../../src/core/define';
import {
  Brush,
  between,
  blob,
  box,
  darker,
  faint,
  lighter,
  mix,
  oval,
  type Point,
  polygon,
  type Random,
  randomFrom,
  TURN,
  times,
  wave,
} from '../brush';
import { zigzag } from '../effects/light';
import type { Place } from './places';
import type { Prop } from './props';
import { anyOf, paintProps, type Standing, standing } from './scenery';

const PIXELS_PER_UNIT = 2;
const MIDDLE = SIDE / 2;
const SHIFTS = [-SIDE, 0, SIDE];

/** The highest and the lowest feet of fighters, who keep their bodies in the field. */
const FAR_EDGE = MIDDLE - GROUND_FIELD / 2 + 20;
const NEAR_EDGE = MIDDLE + GROUND_FIELD / 2 + 10;
/** Half of a road's width. */
const ROAD = 84;
const GATE_X = 280;

/**
 * One whole wave over the tile, so the road leaves on the right at the height where it enters on
 * the left.
 */
const bend = (x: number) => 16 * wave(x / SIDE);
/**
 * False for places whose way is not `across`, so callers need no case for halls. A margin of 34
 * widens the test to 84 + 34 = 118 from the road's middle line; a negative one narrows it.
 */
const isOnRoad = ({ way }: Place, [x, y]: Point, margin: number) =>
  way === 'across' && Math.abs(y - MIDDLE - bend(x)) < ROAD + margin;

/** How far a prop of that height keeps from the field; below 0, fighters would walk over it. */
const clearance = (y: number, height: number) => Math.max(FAR_EDGE - y, y - height - NEAR_EDGE);

/** What crosses an edge comes in again on the other side. */
function copies([x, y]: Point, reach: number): Point[] {
  // Of the nine shifted points, those within `reach` of the tile stay. With a reach of 20, a point
  // at x = 5 is kept there and at SIDE + 5, where its left part shows at the right edge.
  const all = SHIFTS.flatMap(dx => SHIFTS.map((dy): Point => [x + dx, y + dy]));
  return all.filter(copy => copy.every(part => Math.abs(part - MIDDLE) < MIDDLE + reach));
}

/**
 * `paint` runs once per copy, about the origin. Shapes and colours must be drawn at random before
 * the call, or the copies would differ and the edges would not fit.
 */
function wrapped(brush: Brush, point: Point, reach: number, paint: () => void): void {
  for (const [x, y] of copies(point, reach)) brush.at({ x, y }, paint);
}

const anywhere = (random: Random): Point => [SIDE * random(), SIDE * random()];

function paintSoil(brush: Brush, { ground }: Place, random: Random): void {
  brush.flat(box(0, 0, SIDE, SIDE), ground);
  for (const index of times(70)) {
    const radius = between(30, 110, random());
    const patch = blob(0, 0, radius, 0.5 * radius, random);
    const color = faint(index % 2 ? lighter(ground, 0.2) : darker(ground, 0.25), 0.16);
    wrapped(brush, anywhere(random), 1.3 * radius, () => brush.flat(patch, color));
  }
}

/** Rows of stones that divide the tile evenly; `kept` tells which of them are laid. */
function paintStones(
  brush: Brush,
  { road }: Place,
  width: number,
  random: Random,
  kept: (at: Point) => boolean,
): void {
  const height = 0.64 * width;
  // Rounded to an even number, because odd rows are shifted by half a stone and must alternate
  // across the seam too. For a side of 800 and a width of 40, 800 / 25.6 / 2 = 15.6 becomes 16,
  // which gives 32 rows of 25.
  const rows = 2 * Math.round(SIDE / height / 2);
  for (const row of times(rows)) {
    // The side has to be a multiple of `width`, or the columns would not close at the edge.
    for (const column of times(SIDE / width)) {
      const at: Point = [(column + (row % 2) / 2) * width, ((row + 0.5) * SIDE) / rows];
      // Each corner is pulled in by 3.4 to 4.9 on its own, which makes the stones uneven. The
      // outline of width 4 below gives back 2 of that.
      const corners = [
        [-1, -1],
        [1, -1],
        [1, 1],
        [-1, 1],
      ].map(
        ([x, y]): Point => [
          x * (width / 2 - 3.4 - 1.5 * random()),
          y * (SIDE / rows / 2 - 3.4 - 1.5 * random()),
        ],
      );
      const color = mix(lighter(road, 0.06), darker(road, 0.14), random());
      const crack =
        random() < 0.12 ? zigzag([-0.4 * width, -4], [0.1 * width, 8], 4, 5, row + column + 1) : '';
      // Tested after the stone's ten random numbers are drawn, so a stone left out uses up as many
      // as one that is laid; `kept` may draw further ones.
      if (!kept(at)) continue;
      wrapped(brush, at, width, () => {
        // The dark copy peeps out below and the light one above the stone itself, which is painted
        // last.
        for (const [y, tone] of [
          [1.4, darker(color, 0.3)],
          [-0.8, lighter(color, 0.12)],
          [0, color],
        ] as const) {
          brush.at({ y }, () => {
            brush.line(polygon(corners), tone, 4);
            brush.flat(polygon(corners), tone);
          });
        }
        if (crack) brush.line(crack, darker(color, 0.3), 1);
      });
    }
  }
}

function paintRoad(brush: Brush, place: Place, random: Random): void {
  const { road, ground } = place;
  const band = (half: number) => {
    // 201 points make 200 steps, so the edge reaches both borders of the tile. The factors 3, 11
    // and 29 are whole, so the roughness ends as it began.
    const edge = (side: number) =>
      times(201).map((step): Point => {
        const share = step / 200;
        const rough = 6 * wave(3 * share + side / 3) + 2.5 * wave(11 * share + half) + 1.5 * wave(29 * share);
        return [share * SIDE, MIDDLE + bend(share * SIDE) + side * half + rough];
      });
    // The second edge runs backwards, so that the outline goes round the band and does not cross
    // itself.
    return polygon([...edge(-1), ...edge(1).reverse()]);
  };
  brush.flat(band(ROAD + 18), faint(mix(ground, road, 0.5), 0.45));
  brush.flat(band(ROAD + 6), darker(mix(ground, road, 0.7), 0.18));
  if (place.paved) {
    // The margin is drawn anew for each stone, so the paving ends raggedly between 66 and 96 from
    // the middle line, and about one stone in twenty is missing.
    paintStones(
      brush,
      place,
      40,
      random,
      at => isOnRoad(place, at, between(-18, 12, random())) && random() > 0.05,
    );
    return;
  }
  brush.flat(band(ROAD), road);
  brush.flat(band(44), faint(lighter(road, 0.14), 0.5));
  for (const index of times(150)) {
    const along = SIDE * random();
    // Squaring favours small pebbles: a draw of 0.5 gives 1 + 3.4 * 0.25 = 1.85, not 2.7.
    const radius = between(1, 4.4, random() ** 2);
    wrapped(brush, [along, MIDDLE + bend(along) + between(-74, 74, random())], 6, () => {
      brush.flat(oval(0, 0.8, radius, 0.6 * radius), darker(road, 0.2));
      if (index % 2) brush.flat(oval(0, 0, radius, 0.6 * radius), lighter(road, 0.24));
    });
  }
}

/** From the road up to the gate. */
function paintSteppingStones(brush: Brush, { road, ground }: Place, random: Random): void {
  const color = mix(road, ground, 0.25);
  for (const step of times(7)) {
    const stone = blob(GATE_X + 9 * wave(step / 2.6), MIDDLE - ROAD - 8 - 18 * step, 19, 7, random, 7);
    brush.at({ y: 1.6 }, () => brush.flat(stone, darker(color, 0.35)));
    brush.flat(stone, color);
  }
}

/** A floor with a seal in its middle. */
function paintHall(brush: Brush, place: Place, random: Random): void {
  // In the field the clearance is below 0, so all stones are laid there; beyond it they thin out
  // between 10 and 90 units. An open place is paved throughout.
  paintStones(brush, place, 80, random, ([, y]) => place.open || clearance(y, 0) < between(10, 90, random()));
  brush.at({ x: MIDDLE, y: MIDDLE, scaleY: 0.8 }, () => {
    const line = faint(place.sun, 0.34);
    brush.flat(oval(0, 4, 164), darker(place.road, 0.4));
    brush.flat(oval(0, 0, 160), darker(place.road, 0.1));
    brush.glow(0, 0, 300, place.sun, 0.2);
    for (const radius of [150, 104, 98, 44]) brush.line(oval(0, 0, radius), line, 2);
    for (const index of times(8)) {
      brush.at({ turn: 45 * index }, () => {
        brush.line('M0 -44Q26 -70 0 -98Q-26 -70 0 -44', line, 2);
        // The three bits of `index` choose between whole and broken bars, so the eight groups all
        // differ: 5 is 101 in binary, which gives whole, broken, whole.
        for (const bar of times(3))
          brush.line(`M-17 ${-117 - 10 * bar}${(index >> bar) & 1 ? 'h34' : 'h12m10 0h12'}`, line, 4);
      });
    }
  });
}

/** Gives where the ponds lie. */
function paintWaters(brush: Brush, { waters, ground, road }: Place, random: Random): Point[] {
  if (!waters) return [];
  const { color, glows } = waters;
  const ponds: Point[] = [[560, NEAR_EDGE + 48]];
  if (glows) ponds.push([150, NEAR_EDGE + 56], [560, FAR_EDGE - 56]);
  for (const at of ponds) {
    const shore = blob(0, 0, 84, 34, random, 10);
    const cracks = times(glows ? 4 : 0).map(index => {
      // One crack to each quarter turn, at a random angle within it, so they spread to all sides.
      const angle = (index + random()) * (TURN / 4);
      return zigzag([0, 0], [150 * Math.cos(angle), 70 * Math.sin(angle)], 7, 8, index + at[0]);
    });
    wrapped(brush, at, 180, () => {
      if (glows) brush.at({ scaleY: 0.6 }, () => brush.glow(0, 0, 180, color, 0.6));
      // Painted before the shore and the filling, which cover the cracks' inner ends.
      for (const crack of cracks) brush.line(crack, color, 1.8);
      brush.line(shore, darker(mix(ground, road, 0.5), 0.3), 9);
      brush.fade(
        shore,
        glows ? [color, '#ffc84a', color] : [darker(color, 0.35), color, lighter(color, 0.15)],
      );
      brush.line('M-36 -6h22M4 8h30M-18 16h12M16 -12h14', faint('#ffffff', 0.4), 1.6);
    });
  }
  return ponds;
}

/** Strews props over the tile, each with room about it. */
class Strewing {
  private readonly props: Standing[] = [];
  /**
   * Places that are taken, with or without a prop: `put` fills both lists, `keepFree` this one
   * alone.
   */
  private readonly taken: { x: number; y: number; room: number }[] = [];

  constructor(private readonly random: Random) {}

  /** With those that reach in from beyond the edges. */
  get all(): Standing[] {
    return this.props.flatMap(one => copies([one.x, one.y], 190).map(([x, y]) => ({ ...one, x, y })));
  }

  keepFree(x: number, y: number, room: number): void {
    this.taken.push({ x, y, room });
  }

  put(one: Standing, room: number): void {
    this.props.push(one);
    this.keepFree(one.x, one.y, room);
  }

  /**
   * `tries` is an upper limit, not a count: a try that lands too close or does not fit is dropped
   * without another.
   */
  strew(props: readonly Prop[], tries: number, room: number, fits: (at: Point) => boolean): void {
    const { random, taken } = this;
    for (const _ of times(tries)) {
      const at = anywhere(random);
      // The copies let a spot near one edge notice neighbours across the seam. The larger of the
      // two rooms counts, not their sum: a blade with room 16 still keeps 84 from the landmark.
      const crowded = copies(at, 100).some(([x, y]) =>
        taken.some(other => Math.hypot(other.x - x, other.y - y) < Math.max(room, other.room)),
      );
      if (crowded || !fits(at)) continue;
      const one = standing(anyOf(props, random), ...at, between(0.85, 1.2, random()));
      this.put({ ...one, mirrored: random() < 0.5 }, room);
    }
  }
}

function flatProps(place: Place, random: Random): Standing[] {
  const strewing = new Strewing(random);
  const isHall = place.way === 'hall';
  if (isHall) strewing.keepFree(MIDDLE, MIDDLE, 200);
  strewing.strew(place.flat, 240, isHall ? 125 : 70, at => !isOnRoad(place, at, 34));
  return strewing.all;
}

function standingProps(place: Place, ponds: Point[], random: Random): Standing[] {
  const strewing = new Strewing(random);
  for (const [x, y] of ponds) {
    // Two spots in the pond and one below it, because a prop with its foot lower down would rise
    // in front of the water.
    for (const [dx, dy] of [
      [-40, 0],
      [40, 0],
      [0, 70],
    ])
      strewing.keepFree(x + dx, y + dy, 66);
  }
  const gateX = place.way === 'hall' ? MIDDLE : GATE_X;
  // `put` does not test for room, so the landmark and the lamps go first and the strewn props make
  // way for them.
  strewing.put(standing(place.landmark, gateX, FAR_EDGE - 8), 84);
  for (const away of [160, 400, 640]) strewing.put(standing(place.lamp, (gateX + away) % SIDE, FAR_EDGE), 44);
  // The edge of the woods comes and goes.
  strewing.strew(place.large, 1400, 44, ([x, y]) => clearance(y, 110) > 14 + 14 * wave((2 * x) / SIDE));
  // Feet may stand above the far edge, or more than 44 below the near one, so that the top stays
  // out of the field.
  strewing.strew(place.middling, 420, 36, ([, y]) => clearance(y, 44) > 0);
  // Blades of grass and the like, which end below the ankle.
  strewing.strew(place.small, place.way === 'hall' ? 50 : 380, 16, at => !isOnRoad(place, at, 12));
  return strewing.all;
}

export function drawGround(place: Place, seed: number): Promise<Uint8Array> {
  // One source feeds all the steps below, so an added draw or a changed order alters everything
  // painted after it.
  const random = randomFrom(seed);
  const brush = Brush.on(SIDE, SIDE, PIXELS_PER_UNIT);
  paintSoil(brush, place, random);
  if (place.way === 'hall') paintHall(brush, place, random);
  else {
    // The lowest stone lies 92 above the middle, within the road's outer band of 102, so the road
    // has to be painted over it.
    paintSteppingStones(brush, place, random);
    paintRoad(brush, place, random);
  }
  paintProps(brush, flatProps(place, random));
  if (!place.open) {
    // The waters come first, since the standing props need to know where the ponds lie.
    const ponds = paintWaters(brush, place, random);
    paintProps(brush, standingProps(place, ponds, random));
    // The light lies on the fight.
    const shade = [0.34, 0.16, 0, 0, 0, 0.16, 0.34].map(alpha => faint('#120e24', alpha));
    brush.fade(box(0, 0, SIDE, SIDE), shade);
  }
  return brush.context.canvas.encode('webp', 80);
}
