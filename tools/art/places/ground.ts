// The ground of a map: one tile that fits to itself on all sides, calm in its middle, where the fight is.
import { GROUND_TILE as SIDE } from '../../../src/core/define';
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

/** Where things are that lie `along` the way and `aside` of it. */
const spot = ({ way }: Place, along: number, aside: number): Point =>
  way === 'down' ? [MIDDLE + aside, along] : [along, MIDDLE + aside];

/** 0 where the fight is, 1 where a phone's screen ends. */
function remoteness({ way }: Place, [x, y]: Point): number {
  if (way === 'hall') return Math.hypot(x - MIDDLE, y - MIDDLE) / 520;
  // What stands below the road reaches up towards it.
  return way === 'down' ? Math.abs(x - MIDDLE) / 260 : Math.abs(y - MIDDLE - 30) / 340;
}

/** What crosses an edge comes in again on the other side. */
function copies([x, y]: Point, reach: number): Point[] {
  const all = SHIFTS.flatMap(dx => SHIFTS.map((dy): Point => [x + dx, y + dy]));
  return all.filter(copy => copy.every(part => Math.abs(part - MIDDLE) < MIDDLE + reach));
}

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
  const rows = 2 * Math.round(SIDE / height / 2);
  for (const row of times(rows)) {
    for (const column of times(SIDE / width)) {
      const at: Point = [(column + (row % 2) / 2) * width, ((row + 0.5) * SIDE) / rows];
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
      if (!kept(at)) continue;
      wrapped(brush, at, width, () => {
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
  const bend = (along: number) => 16 * wave(along / SIDE);
  const band = (half: number) => {
    const edge = (side: number) =>
      times(201).map(step => {
        const share = step / 200;
        const rough = 6 * wave(3 * share + side / 3) + 2.5 * wave(11 * share + half) + 1.5 * wave(29 * share);
        return spot(place, share * SIDE, bend(share * SIDE) + side * half + rough);
      });
    return polygon([...edge(-1), ...edge(1).reverse()]);
  };
  brush.flat(band(98), faint(mix(ground, road, 0.5), 0.45));
  brush.flat(band(86), darker(mix(ground, road, 0.7), 0.18));
  if (place.paved) {
    paintStones(
      brush,
      place,
      40,
      random,
      ([x, y]) => Math.abs(y - MIDDLE - bend(x)) < between(62, 92, random()) && random() > 0.05,
    );
    return;
  }
  brush.flat(band(80), road);
  brush.flat(band(44), faint(lighter(road, 0.14), 0.5));
  for (const index of times(150)) {
    const along = SIDE * random();
    const radius = between(1, 4.4, random() ** 2);
    wrapped(brush, spot(place, along, bend(along) + between(-74, 74, random())), 6, () => {
      brush.flat(oval(0, 0.8, radius, 0.6 * radius), darker(road, 0.2));
      if (index % 2) brush.flat(oval(0, 0, radius, 0.6 * radius), lighter(road, 0.24));
    });
  }
}

/** A floor with a seal in its middle. */
function paintHall(brush: Brush, place: Place, random: Random): void {
  paintStones(brush, place, 80, random, at => remoteness(place, at) < between(0.85, 1.15, random()));
  brush.at({ x: MIDDLE, y: MIDDLE, scaleY: 0.8 }, () => {
    const line = faint(place.sun, 0.34);
    brush.flat(oval(0, 4, 164), darker(place.road, 0.4));
    brush.flat(oval(0, 0, 160), darker(place.road, 0.1));
    brush.glow(0, 0, 300, place.sun, 0.2);
    for (const radius of [150, 104, 98, 44]) brush.line(oval(0, 0, radius), line, 2);
    for (const index of times(8)) {
      brush.at({ turn: 45 * index }, () => {
        brush.line('M0 -44Q26 -70 0 -98Q-26 -70 0 -44', line, 2);
        for (const bar of times(3))
          brush.line(`M-17 ${-117 - 10 * bar}${(index >> bar) & 1 ? 'h34' : 'h12m10 0h12'}`, line, 4);
      });
    }
  });
}

/** Gives where the ponds lie. */
function paintWaters(brush: Brush, place: Place, random: Random): Point[] {
  if (!place.waters) return [];
  const { color, glows } = place.waters;
  const ponds = glows
    ? [
        [120, 200],
        [520, -210],
        [660, 260],
        [300, -330],
      ]
    : [[590, 190]];
  return ponds.map(([along, aside]) => {
    const at = spot(place, along, aside);
    const shore = blob(0, 0, 74, 36, random, 10);
    const cracks = times(glows ? 4 : 0).map(index => {
      const angle = (index + random()) * (TURN / 4);
      return zigzag([0, 0], [150 * Math.cos(angle), 70 * Math.sin(angle)], 7, 8, index + along);
    });
    wrapped(brush, at, 180, () => {
      if (glows) brush.at({ scaleY: 0.6 }, () => brush.glow(0, 0, 180, color, 0.6));
      for (const crack of cracks) brush.line(crack, color, 1.8);
      brush.line(shore, darker(mix(place.ground, place.road, 0.5), 0.3), 9);
      brush.fade(
        shore,
        glows ? [color, '#ffc84a', color] : [darker(color, 0.35), color, lighter(color, 0.15)],
      );
      brush.line('M-36 -6h22M4 8h30M-18 16h12M16 -12h14', faint('#ffffff', 0.4), 1.6);
    });
    return at;
  });
}

function fixtures(place: Place): Standing[] {
  const { lamp, landmark, way } = place;
  if (way === 'hall') {
    const corners = [-1, 1].flatMap(x =>
      [-1, 1].map(y => standing(lamp, MIDDLE + 190 * x, MIDDLE + 20 + 190 * y)),
    );
    return [...corners, standing(landmark, MIDDLE, 130, 1.1)];
  }
  const lamps = [
    [60, -112],
    [500, -112],
    [280, 150],
    [700, 150],
  ].map(([along, aside]) => standing(lamp, ...spot(place, along, aside)));
  return [
    ...lamps,
    way === 'down' ? standing(landmark, MIDDLE + 14, 190, 1.5) : standing(landmark, 280, MIDDLE - 120, 1.1),
  ];
}

function scatterProps(place: Place, ponds: Point[], random: Random): Standing[] {
  const all = fixtures(place);
  const taken = [
    ...all.map(({ x, y }) => ({ x, y, room: 62 })),
    ...ponds.map(([x, y]) => ({ x, y: y + 20, room: 92 })),
  ];
  const scatter = (
    props: readonly Prop[],
    tries: number,
    room: number,
    fits: (remote: number, at: Point) => boolean,
  ) => {
    for (const _ of times(tries)) {
      const at = anywhere(random);
      const crowded = copies(at, 100).some(([x, y]) =>
        taken.some(other => Math.hypot(other.x - x, other.y - y) < Math.max(room, other.room)),
      );
      if (crowded || !fits(remoteness(place, at), at)) continue;
      taken.push({ x: at[0], y: at[1], room });
      all.push({
        ...standing(anyOf(props, random), ...at, between(0.85, 1.2, random())),
        mirrored: random() < 0.5,
      });
    }
  };
  // The edge of the woods comes and goes.
  scatter(place.large, 700, 46, (remote, [x, y]) => remote > 0.82 + 0.1 * wave((2 * (x + y)) / SIDE));
  scatter(place.middling, 44, 44, remote => remote > 0.52);
  scatter(place.small, place.way === 'hall' ? 90 : 420, 14, remote => remote > 0.4);
  return all.flatMap(one => copies([one.x, one.y], 190).map(([x, y]) => ({ ...one, x, y })));
}

export function drawGround(place: Place, seed: number): Promise<Uint8Array> {
  const random = randomFrom(seed);
  const brush = Brush.on(SIDE, SIDE, PIXELS_PER_UNIT);
  paintSoil(brush, place, random);
  if (place.way === 'hall') paintHall(brush, place, random);
  else paintRoad(brush, place, random);
  const ponds = paintWaters(brush, place, random);
  paintProps(brush, scatterProps(place, ponds, random));
  // The light lies on the fight.
  const shade = [0.34, 0.12, 0, 0, 0, 0.12, 0.34].map(alpha => faint('#120e24', alpha));
  brush.at({ x: MIDDLE, y: MIDDLE, turn: place.way === 'down' ? 90 : 0 }, () =>
    brush.fade(box(-MIDDLE, -MIDDLE, SIDE, SIDE), shade),
  );
  return brush.context.canvas.encode('webp', 80);
}
