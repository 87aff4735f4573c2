// A place as one sees it from its road: a square with the horizon in its middle, so that any cut about the middle holds.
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
  times,
} from '../brush';
import type { Place } from './places';
import type { Prop } from './props';
import { anyOf, paintProps, type Standing, standing } from './scenery';

const SIDE = 800;
const MIDDLE = SIDE / 2;
const HORIZON = 380;

/** `near` is 0 at the horizon and 1 at the lower edge; `aside` counts in units of the ground. */
const scaleAt = (near: number) => 0.28 + 2.9 * near;
/**
 * Width grows in step with `near`, so a line of constant `aside` stays straight and draws in
 * towards the middle as it nears the horizon. At `near` 0.5 the scale is 1.73, so an `aside` of 52
 * lands at about x 490, y 590.
 */
const spot = (aside: number, near: number): Point => [
  MIDDLE + aside * scaleAt(near),
  HORIZON + near * (SIDE - HORIZON),
];
/**
 * The seed comes from the position in the picture, so moving a prop can also change its shape.
 */
export const seen = (prop: Prop, aside: number, near: number, size = 1): Standing => ({
  ...standing(prop, ...spot(aside, near), size * scaleAt(near)),
  mirrored: aside > 0,
});

const hazeOf = ({ sky }: Place) => sky[sky.length - 1];

function paintSky(brush: Brush, place: Place, random: Random): void {
  brush.fade(box(0, 0, SIDE, HORIZON + 2), place.sky);
  for (const _ of times(130)) {
    // The power crowds the stars towards the top, and they fade on the way down: at y 130 half the
    // opacity is left, at 260 none.
    const y = 260 * random() ** 1.5;
    brush.flat(
      oval(SIDE * random(), y, between(0.4, 1.2, random() ** 3)),
      faint('#e6ecff', 0.7 * (1 - y / 260)),
    );
  }
  brush.glow(MIDDLE, HORIZON - 30, 360, place.sun, 0.45);
  if (place.way !== 'hall') {
    brush.glow(520, 276, 130, place.sun, 0.6);
    brush.flat(oval(520, 276, 22), lighter(place.sun, 0.5));
  }
  for (const _ of times(22)) {
    brush.at({ x: SIDE * random(), y: between(120, 330, random()), scaleY: 0.16 }, () =>
      brush.glow(0, 0, between(80, 170, random()), lighter(hazeOf(place), 0.4), 0.4),
    );
  }
}

function paintMountains(brush: Brush, place: Place, random: Random): void {
  // From the farthest ridge to the nearest: high and hazy first, low and clear last, so that each
  // covers the foot of the one behind.
  for (const [rise, clear] of [
    [150, 0.4],
    [104, 0.68],
    [54, 0.95],
  ]) {
    const phase = 9 * random();
    const ridge = times(201).map((step): Point => {
      const x = 4 * step;
      // One minus the size of a sine is sharp where the sine crosses zero, which gives pointed
      // peaks with rounded valleys.
      const peaks =
        1 - Math.abs(Math.sin(x / 83 + phase)) + 0.3 * Math.sin(x / 29 + 2 * phase) + 0.06 * Math.sin(x / 7);
      // The ridge sinks to 0.35 of its height in the middle and has its full height from 220 away,
      // which leaves the view along the road open.
      return [
        x,
        HORIZON - rise * (0.35 + 0.65 * Math.min(1, Math.abs(x - MIDDLE) / 220)) * (0.55 + 0.55 * peaks),
      ];
    });
    const color = mix(hazeOf(place), place.mountains, clear);
    brush.fade(polygon([...ridge, [SIDE, HORIZON + 2], [0, HORIZON + 2]]), [
      color,
      color,
      mix(color, hazeOf(place), 0.55),
    ]);
  }
}

function paintLand(brush: Brush, place: Place, random: Random): void {
  const { ground, road, waters } = place;
  const distant = (color: string) => [
    mix(color, hazeOf(place), 0.45),
    color,
    color,
    darker(color, 0.15),
    darker(color, 0.3),
  ];
  const patch = (aside: number, near: number, radius: number) =>
    blob(...spot(aside, near), radius * scaleAt(near), 0.22 * radius * scaleAt(near), random);
  brush.fade(box(0, HORIZON, SIDE, SIDE - HORIZON), distant(ground));
  for (const index of times(60)) {
    brush.flat(
      patch(between(-420, 420, random()), between(0.06, 1, random() ** 1.6), 46),
      faint(index % 2 ? lighter(ground, 0.2) : darker(ground, 0.3), 0.16),
    );
  }
  if (waters?.glows) {
    for (const [aside, near] of [
      [-150, 0.2],
      [170, 0.13],
      [120, 0.5],
    ]) {
      brush.at({ x: spot(aside, near)[0], y: spot(aside, near)[1], scaleY: 0.4 }, () =>
        brush.glow(0, 0, 130 * scaleAt(near), waters.color, 0.6),
      );
      brush.fade(patch(aside, near, 56), [waters.color, '#ffc84a', waters.color]);
    }
  }
  // Dividing by 59 lets the last of the 60 points reach `near` 1, the lower edge of the picture. A
  // paved way gets straight edges, others waver by up to 2 units.
  const edge = (side: number, half: number) =>
    times(60).map(step =>
      spot(side * (half + (place.paved ? 0 : 2 * Math.sin(step ** 0.7 * 2.4 + side))), step / 59),
    );
  // The right edge is reversed so that the outline goes down one side and back up the other
  // without crossing itself.
  const way = (half: number) => polygon([...edge(-1, half), ...edge(1, half).reverse()]);
  brush.fade(way(56), distant(darker(mix(ground, road, 0.6), 0.15)));
  brush.fade(way(52), distant(road));
  if (!place.paved) {
    for (const index of times(70))
      brush.flat(
        patch(between(-46, 46, random()), random() ** 1.4, between(2, 5, random())),
        faint(index % 2 ? lighter(road, 0.4) : darker(road, 0.4), 0.4),
      );
    return;
  }
  for (const row of times(16)) {
    // Squares make the rows deeper towards the viewer: the first spans 0 to 1/256, the last
    // 225/256 to 1.
    const [far, near] = [(row / 16) ** 2, ((row + 1) / 16) ** 2];
    // Odd rows shift by half a stone: joints at -45.5, -19.5, 6.5 and 32.5 become -32.5, -6.5,
    // 19.5 and 45.5.
    const joints = times(4)
      .map(index => 26 * (index - 1.75 + (row % 2) / 2))
      .map(aside => `M${spot(aside, far)} ${spot(aside, near)}`);
    brush.line(
      `M${spot(-52, near)} ${spot(52, near)}${joints.join('')}`,
      faint(darker(road, 0.6), 0.45),
      0.8 * scaleAt(near),
    );
  }
}

/** Woods on both sides, and a clearing of this width between them. */
function surroundings(place: Place, clearing: number, random: Random): Standing[] {
  const strew = (props: readonly Prop[], count: number, from: number, nearest: number) =>
    times(count).map(index => {
      const near = nearest * random() ** 1.8;
      // Dividing by the scale makes the strip 480 wide on the picture at any depth, so distant
      // woods spread as broadly as near ones.
      const aside = between(from, from + 480 / scaleAt(near), random());
      return seen(anyOf(props, random), index % 2 ? aside : -aside, near, between(0.85, 1.15, random()));
    });
  return [
    ...strew(place.large, 76, clearing + 60, 0.34),
    ...strew(place.middling, 26, clearing, 0.9),
    ...strew(place.small, 260, 58, 1),
  ];
}

export function paintVista(
  brush: Brush,
  place: Place,
  own: Standing[],
  clearing: number,
  seed: number,
): void {
  // One generator runs through all the steps, so a draw added to the sky also changes the
  // mountains, the land and the woods after it.
  const random = randomFrom(seed);
  paintSky(brush, place, random);
  paintMountains(brush, place, random);
  paintLand(brush, place, random);
  const all = [...surroundings(place, clearing, random), ...own];
  const haze = hazeOf(place);
  let behind = 0;
  // Haze lies between the far things and the near ones.
  for (const front of [HORIZON + 10, HORIZON + 30]) {
    // The bands are y below 390, 390 to 410, and the rest, without overlap, so no prop is painted
    // twice. The farthest end up under two layers of haze, the middle band under one.
    paintProps(
      brush,
      all.filter(({ y }) => y >= behind && y < front),
    );
    brush.fade(
      box(0, HORIZON - 130, SIDE, 200),
      [0, 0.16, 0.34, 0].map(alpha => faint(haze, alpha)),
    );
    behind = front;
  }
  paintProps(
    brush,
    all.filter(({ y }) => y >= behind),
  );
  for (const _ of times(34))
    brush.halo(SIDE * random(), between(260, 620, random()), between(2, 5, random()), [
      '#ffffffc0',
      faint(place.sun, 0.4),
      faint(place.sun, 0),
    ]);
}

/** The corridor of lanterns that leads to the place's landmark. */
export function corridor({ lamp, landmark }: Place): Standing[] {
  return [
    seen(landmark, 0, 0.075, 2),
    ...[0.15, 0.3, 0.56].flatMap(near => [seen(lamp, -84, near), seen(lamp, 84, near)]),
  ];
}

export function drawVista(place: Place, seed: number): Promise<Uint8Array> {
  const brush = Brush.on(SIDE, SIDE, 2.2);
  // The lamps stand at 84, inside the clearing of 108, so large and middling props begin beyond
  // them.
  paintVista(brush, place, corridor(place), 108, seed);
  // Texts and buttons stand at the top and at the bottom.
  brush.fade(
    box(0, 0, SIDE, SIDE),
    [0.45, 0.1, 0, 0, 0.3, 0.72].map(alpha => faint('#14131a', alpha)),
  );
  return brush.context.canvas.encode('webp', 80);
}

/** The strip about the horizon, with props of its own. */
export function drawBanner(place: Place, own: Standing[], seed: number): Promise<Uint8Array> {
  const brush = Brush.on(SIDE, 300, 1.5);
  // Moved up by 240, the horizon comes to lie at 140 of the strip's 300.
  brush.at({ y: -240 }, () => paintVista(brush, place, own, 300, seed));
  return brush.context.canvas.encode('webp', 82);
}
