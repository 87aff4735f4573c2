// The camp page: a clearing at dusk, and the five buildings that the page sets into it as buttons.
import { Brush, between, blob, box, darker, faint, lighter, oval, randomFrom, times } from '../brush';
import { flame } from '../effects/light';
import { dusk } from './places';
import { campfire, chest, crystals, gold, lamplight, lantern, type Prop, roof, tent, wood } from './props';
import { anyOf, paintProps, standing } from './scenery';
import { paintVista, seen } from './vista';

const stone = '#8a8796';

/**
 * The outline goes down first, so the fade hides whatever part of it falls inside the path and
 * leaves a thin dark frame.
 */
function lighted(brush: Brush, path: string): void {
  brush.line(path, darker(wood, 0.5), 2);
  brush.fade(path, ['#ffe9a8', '#e8913a']);
}

function latticeWindow(brush: Brush, x: number, y: number): void {
  brush.glow(x, y, 20, lamplight, 0.5);
  lighted(brush, box(x - 8, y - 7, 16, 14));
  brush.line(`M${x - 8} ${y}h16M${x - 3} ${y - 7}v14M${x + 3} ${y - 7}v14`, darker(wood, 0.3), 1);
}

/** A wall between two posts. */
function storey(brush: Brush, half: number, bottom: number, top: number, color: string): void {
  // Since y grows downwards, `top` is the smaller number: -62 and -100 give a wall 38 high. The
  // posts come last, because they stand on the wall's two sides and cover its edges.
  brush.solid(box(-half, top, 2 * half, bottom - top), color, 2);
  brush.flat(box(-half, top, 2 * half, 7), faint('#171230', 0.3));
  brush.limb(`M${-half} ${bottom}V${top}M${half} ${bottom}V${top}`, wood, 4);
}

/**
 * Each building calls this first, since the rest is painted over it. The plinth runs from -6 to 3,
 * and ground-floor walls start at -5, so they overlap its top by one unit and leave no gap.
 */
function footing(brush: Brush, half: number): void {
  brush.shadow(half + 18);
  brush.solid(box(-half, -6, 2 * half, 9), stone, 2);
}

function barrel(brush: Brush, x: number, y: number): void {
  brush.solid(`M${x - 7} ${y}q-4 -10 0 -20h14q4 10 0 20Z`, '#9a6a3e', 2);
  brush.line(`M${x - 8} ${y - 5}h16M${x - 8} ${y - 15}h16`, '#3a3244', 1.6);
}

function crate(brush: Brush, x: number, y: number): void {
  brush.solid(box(x - 10, y - 19, 20, 19), '#b58a5a', 1.6);
  // `box` gives its path as text, so the brace can be appended to it. The brace runs 14 across and
  // 13 down, from one corner of the inner square to the opposite one.
  brush.line(`${box(x - 7, y - 16, 14, 13)}M${x - 7} ${y - 16}l14 13`, darker(wood, 0.2), 1.2);
}

/**
 * The upper storey and its roof are painted before the lower pair, so that the lower roof lies in
 * front of the upper wall's foot.
 */
const tavern: Prop = brush => {
  footing(brush, 56);
  storey(brush, 34, -62, -100, '#e6d2a8');
  for (const x of [-15, 15]) latticeWindow(brush, x, -84);
  roof(brush, -102, 54, '#8a3a34');
  storey(brush, 48, -5, -58, '#e6d2a8');
  lighted(brush, 'M-11 -5V-34Q0 -44 11 -34V-5Z');
  for (const x of [-30, 30]) latticeWindow(brush, x, -30);
  roof(brush, -58, 72, '#8a3a34');
  for (const x of [-60, 60]) lantern(brush, x, -42, '#ff7a4a');
  barrel(brush, -62, 6);
  barrel(brush, -46, 10);
  brush.limb('M74 4V-112', wood, 2);
  brush.solid('M73 -110H57V-78l8 -6l8 6Z', '#f4e8cc', 1.4);
  brush.solid('M62 -104h6v3q5 9 -3 9t-3 -9Z', '#c8453a', 1);
};

const depot: Prop = (brush, random) => {
  footing(brush, 58);
  storey(brush, 50, -5, -72, '#a8a4b0');
  // Odd courses shift their joints by 9, half of the 18 between two joints: row 0 has them from
  // -40 to 32, row 1 from -31 to 41.
  for (const row of times(6)) {
    const joints = times(5).map(joint => `M${-40 + 18 * joint + 9 * (row % 2)} ${-15 - 10 * row}v10`);
    brush.line(`M-47 ${-15 - 10 * row}h94${joints.join('')}`, faint('#171230', 0.2), 1);
  }
  brush.solid('M-21 -5V-42Q0 -62 21 -42V-5Z', wood, 2);
  // The arch peaks halfway between its shoulders at -42 and its control point at -62, which is
  // -52, so the line between the two wings starts there.
  brush.line('M0 -52V-5M-21 -18h42M-21 -36h42', '#3a3244', 2);
  brush.line(oval(-6, -27, 3) + oval(6, -27, 3), gold, 1.4);
  brush.solid('M-56 -78L-34 -108H34L56 -78Z', '#4a5a52', 3);
  brush.line('M-34 -108H34', gold, 1.4);
  roof(brush, -72, 72, '#4a5a52');
  lantern(brush, 36, -50, lamplight);
  crate(brush, -62, 8);
  crate(brush, -41, 10);
  // Rests on the two crates before it, whose tops lie at 8 - 19 = -11 and 10 - 19 = -9.
  crate(brush, -53, -10);
  brush.at({ x: 56, y: 8, scale: 0.8 }, () => chest(brush, random));
};

const enchanter: Prop = (brush, random) => {
  const light = '#c9a0ff';
  footing(brush, 44);
  storey(brush, 32, -5, -52, '#6a5a9a');
  brush.glow(0, -24, 44, light, 0.7);
  brush.solid(oval(0, -25, 18), '#2a2050', 1);
  brush.halo(0, -25, 17, ['#ffffff', light, '#6a3ad0', faint('#6a3ad0', 0)]);
  brush.line('M0 -25q4 -3 5 2t-7 5t-6 -10t14 -6', '#ffffff', 1.2);
  storey(brush, 20, -58, -88, '#6a5a9a');
  brush.halo(0, -74, 9, ['#ffffff', light, faint(light, 0)]);
  // Both roofs wait until the walls are done: the upper wall ends at -58 and the lower one begins
  // at -52, and the lower roof is painted over that joint.
  roof(brush, -52, 56, '#3c2c74');
  roof(brush, -88, 38, '#3c2c74');
  brush.glow(0, -116, 22, light, 0.9);
  brush.solid('M0 -130L7 -116L0 -103L-7 -116Z', light, 1);
  for (const [x, color] of [
    [-56, '#7fcfff'],
    [57, '#e87ad0'],
  ] as const) {
    brush.at({ x, y: 6, scale: 0.55 }, () => crystals(color)(brush, random));
  }
};

const artisan: Prop = brush => {
  footing(brush, 58);
  // The chimney and its smoke come before the wall and the roof, which then overlap its foot.
  brush.solid('M18 -70L21 -114H39L42 -70Z', stone, 2);
  brush.solid(box(18, -119, 24, 6), darker(stone, 0.2), 1);
  // The puffs drift to the right, grow and thin out: radius 8, 9 and 10 at strength 0.7, 0.5 and
  // 0.3.
  for (const puff of times(3)) brush.glow(34 + 9 * puff, -122 + puff, 8 + puff, '#d8d0e0', 0.7 - 0.2 * puff);
  storey(brush, 50, -5, -68, '#3e2e34');
  brush.solid('M6 -5V-40Q27 -72 48 -40V-5Z', stone, 2);
  brush.flat('M15 -10V-32Q27 -50 39 -32V-10Z', '#5a1e14');
  flame(brush, 27, -18, 11, '#ff7a2e');
  brush.glow(27, -22, 52, '#ff9a4a', 0.5);
  for (const x of [-38, -26, -14]) {
    brush.limb(`M${x} -56v22`, '#d0d6e2', 2.6);
    brush.limb(`M${x - 4} -51h8`, gold, 1.4);
  }
  roof(brush, -68, 72, '#5a4038');
  brush.solid(box(-37, -6, 22, 16), wood, 2);
  brush.solid('M-52 -24H-9V-17Q-20 -16 -20 -11L-15 -6H-37L-32 -11Q-32 -17 -52 -24Z', '#7c8498', 2);
  barrel(brush, 66, 8);
};

const library: Prop = (brush, random) => {
  footing(brush, 56);
  storey(brush, 46, -5, -70, '#4a3430');
  brush.glow(0, -36, 56, lamplight, 0.6);
  for (const shelf of [-8, -27, -46]) {
    // Thirteen books at a pitch of 6.2 reach from -40 to about 39, inside the wall's 46. Shelves
    // are 19 apart and books at most 16 high, so a row stays clear of the shelf above.
    for (const book of times(13)) {
      const height = between(11, 16, random());
      const color = anyOf(['#c8453a', '#3f74c0', '#3f9a6a', '#d9b46a', '#e8dcc4'], random);
      brush.solid(box(-40 + 6.2 * book, shelf - height, 4.8, height), color, 0.6);
    }
    brush.limb(`M-44 ${shelf + 1}h88`, wood, 2);
  }
  storey(brush, 24, -76, -98, '#e6d2a8');
  latticeWindow(brush, 0, -90);
  roof(brush, -70, 70, '#2f5a8a');
  roof(brush, -102, 44, '#2f5a8a');
  brush.solid(oval(0, -118, 4), gold, 1);
  for (const x of [-58, 58]) lantern(brush, x, -54, lamplight);
  brush.limb('M0 10V-8', wood, 4);
  brush.solid('M0 -8Q-8 -13 -17 -10L-14 -24Q-6 -27 0 -22Q6 -27 14 -24L17 -10Q8 -13 0 -8Z', '#fff4e0', 1.4);
  brush.line('M0 -22V-8', wood, 1);
};

export const buildings: Record<string, Prop> = { tavern, depot, enchanter, artisan, library };

/** Its foot stands 132 units below the top of the picture. */
export function drawBuilding(building: Prop): Promise<Uint8Array> {
  // The origin is moved to (90, 132), so a building has 90 units to either side, 132 above its
  // foot and 28 below. The enchanter's crystal, with its tip at -130, nearly fills that height.
  // Each building gets a fresh random source, so a change to one leaves the others as they were.
  const brush = Brush.on(180, 160, 3);
  brush.at({ x: 90, y: 132 }, () => building(brush, randomFrom(5)));
  return brush.context.canvas.encode('webp', 86);
}

/** Higher than any screen, which shows the middle of it. */
const [WIDTH, HEIGHT] = [480, 1100];
/**
 * Besides the clearing, the vista in drawCamp is placed by this, at 343 - 380 = -37, so both move
 * together.
 */
const HORIZON = 343;
const FIRE = [240, 640] as const;
/** Where the page puts the feet of the buildings, and a sixth place for the tents. */
const feet = [463, 650, 837].flatMap(y => [98, 382].map(x => [x, y] as const));

function paintClearing(brush: Brush): void {
  const random = randomFrom(3);
  const { ground, road } = dusk;
  brush.fade(box(0, HORIZON + 24, WIDTH, 50), [faint(ground, 0), ground]);
  // Starts at 416, one unit above the end of the fade before it at 417, so the vista cannot show
  // through a seam.
  brush.fade(box(0, HORIZON + 73, WIDTH, HEIGHT), [ground, darker(ground, 0.15), darker(ground, 0.5)]);
  for (const index of times(70)) {
    const patch = blob(WIDTH * random(), between(430, HEIGHT, random()), 44, 12, random);
    brush.flat(patch, faint(index % 2 ? lighter(ground, 0.2) : darker(ground, 0.3), 0.16));
  }
  // Side ways from the main road to the buildings, each with a sag: for the feet at (98, 463) it
  // leaves (240, 447), bends towards (169, 487) and ends at (98, 467), just below the door.
  const ways = feet.map(([x, y]) => `M240 ${y - 16}Q${(x + 240) / 2} ${y + 24} ${x} ${y + 4}`).join('');
  // Made once, outside the loop, because both passes must paint the same shape.
  const square = blob(...FIRE, 62, 44, random, 13);
  // First everything in the dark rim colour and 5 wider, then everything in the road's own colour.
  // Finishing one way after another would leave rims across the junctions.
  for (const [color, rim] of [
    [darker(road, 0.3), 5],
    [road, 0],
  ] as const) {
    brush.line(ways, color, 22 + rim);
    brush.line(`M240 ${HORIZON + 60}Q228 520 240 640T236 ${HEIGHT}`, color, 50 + rim);
    brush.line(square, color, 2 + rim);
    brush.flat(square, color);
  }
  // The far end of the road widens from 36 to 50 and ends at 343 + 14 + 46 = 403, where the main
  // road begins with the same width of 50.
  brush.fade(`M222 ${HORIZON + 14}h36l7 46h-50Z`, [faint(road, 0), road, road]);
  for (const index of times(90)) {
    const pebble = oval(
      between(220, 258, random()),
      between(400, HEIGHT, random()),
      between(1.5, 4, random()),
      1.2,
    );
    brush.flat(pebble, faint(index % 2 ? lighter(road, 0.4) : darker(road, 0.4), 0.4));
  }
  for (const [x, y] of feet) brush.at({ x, y, scaleY: 0.45 }, () => brush.glow(0, 0, 130, lamplight, 0.3));
}

function paintSurroundings(brush: Brush): void {
  const random = randomFrom(8);
  // Even indices go left of the middle and odd ones right. `from` keeps a strip free: 44 leaves 88
  // units for the road.
  const aside = (from: number, to: number, index: number) =>
    240 + (index % 2 ? 1 : -1) * between(from, to, random());
  // The first row of large props stands 238 to 262 from the middle, about on the picture's edges,
  // from y 420 down to 914. The second closes the bottom, from 1000 to 1135, partly below the
  // picture.
  paintProps(brush, [
    ...times(110).map(i =>
      standing(anyOf(dusk.small, random), aside(44, 240, i), between(420, HEIGHT, random())),
    ),
    ...times(14).map(i => standing(anyOf(dusk.large, random), aside(238, 262, i), 420 + 38 * i, 0.8)),
    ...times(16).map(i => standing(anyOf(dusk.large, random), aside(80, 250, i), 1000 + 9 * i, 1.1)),
    ...times(4).map(i => standing(anyOf(dusk.middling, random), aside(52, 200, i), 912 + 8 * i, 0.8)),
    standing(dusk.lamp, 196, 540, 0.7),
    standing(dusk.lamp, 284, 770, 0.7),
    standing(campfire, FIRE[0], FIRE[1] + 8, 1.5),
    standing(tent('#6f88b0'), 420, 812, 0.85),
    standing(tent('#d8c49a'), 360, 850, 1),
  ]);
}

/** What lies behind the screens of the buildings: the same evening, without them. */
export function drawYard(): Promise<Uint8Array> {
  const brush = Brush.on(WIDTH, 800, 1.5);
  // The shift and scale show the vista from 312 / 1.38, about 226, to 792 / 1.38, about 574. That
  // is centred on 400, as in drawCamp, which shows 160 to 640.
  brush.at({ x: -312, y: -300, scale: 1.38 }, () => paintVista(brush, dusk, [], 110, 4));
  return brush.context.canvas.encode('webp', 76);
}

export function drawCamp(): Promise<Uint8Array> {
  const brush = Brush.on(WIDTH, HEIGHT, 1.85);
  brush.at({ x: -160, y: HORIZON - 380 }, () =>
    paintVista(brush, dusk, [seen(dusk.landmark, 0, 0.05, 1.5)], 300, 4),
  );
  paintClearing(brush);
  paintSurroundings(brush);
  return brush.context.canvas.encode('webp', 82);
}
