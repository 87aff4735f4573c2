// What lies in the bag and in the shop: money, stones, keys, boxes and materials.
import { box, oval, type Placement, type Point } from '../brush';
import { corners, type Material, materials, type Smith, star, type Thing } from './smith';

const { gold, hide, paper, red, rock, wood } = materials;

function coin(s: Smith, place: Placement, metal: Material): void {
  s.at(place, () => {
    // The disc behind gives the coin its thickness. Its shade is as deep as its radius, so the
    // sliver that shows at the lower right stays dark.
    s.part(oval(1.5, 1.5, 19), metal, 19);
    s.part(oval(0, 0, 18.5), metal, 2);
    s.seam(oval(0, 0, 14), metal);
    s.hollow(box(-4.5, -4.5, 9, 9));
    s.seam(box(-5, -5, 10, 10), metal, 1.4);
  });
}

/**
 * The points run clockwise, as `cut` needs them to tell which edges face the light. Those at [0,
 * -14] and [13.5, 15] lie on straight edges: they change no outline, but split an edge into two
 * facets.
 */
function diamond(s: Smith, place: Placement, stone: Material): void {
  const outline: Point[] = [
    [-15, -14],
    [0, -14],
    [15, -14],
    [27, 0],
    [13.5, 15],
    [0, 30],
    [-13.5, 15],
    [-27, 0],
  ];
  // The inner shift brings the stone from y -14..30 to -20..24, nearer the middle. It is kept out
  // of `place`, so callers turn and scale about that middle.
  s.at(place, () => s.at({ y: -6 }, () => s.cut(outline, stone, 0.48)));
}

function crystal(s: Smith, place: Placement, stone: Material): void {
  s.at(place, () =>
    s.cut(
      [
        [0, -27],
        [11, -14],
        [9, 17],
        [0, 25],
        [-9, 17],
        [-11, -14],
      ],
      stone,
      0.42,
    ),
  );
}

/** What looks out of an open box or sack: stones, or else gold. */
function hoard(s: Smith, places: readonly Point[], stone?: Material): void {
  // The order of the places is the order of painting, so those in front belong at the end of the
  // list.
  for (const [x, y] of places) {
    // The pieces fan out from the middle: x -16 gives a turn of -25.6, x 0 none. At this scale a
    // coin has a radius of about 7 units.
    const place = { x, y, scale: 0.38, turn: 1.6 * x };
    if (stone) diamond(s, place, stone);
    else coin(s, place, gold);
  }
}

/**
 * Shared by the closed, the full and the empty chest. Call it after the lid and the contents, as
 * the front wall has to hide their lower edges.
 */
function chestBody(s: Smith, body: Material, trim: Material): void {
  s.part('M-25 1H25L23 24H-23Z', body);
  s.seam('M-24 12H24', body);
  s.both(() => s.part('M-25 1H-17V24H-23Z', trim, 1));
  s.rod('M-23 23H23M-25 2H25', trim, 3.4);
}

function lock(s: Smith, trim: Material, stone?: Material): void {
  s.part('M-7 -4H7V8L0 14L-7 8Z', trim, 1.4);
  // Circle and slot are joined into one path, so the keyhole gets a single run of shade.
  s.hollow(`${oval(0, 2, 2.4)}${box(-1.1, 2, 2.2, 6)}`);
  // The stone covers nearly the whole keyhole; without one the bead paints nothing and the keyhole
  // shows.
  s.bead(0, 3.5, 4.2, stone);
}

const gem =
  (outline: readonly Point[], y = 0): Thing =>
  (s, { body }) => {
    // `cut` shrinks the outline towards the origin, so the origin must lie inside it. `y` then
    // centres the finished gem: Drop reaches from -33 to 22, and 5 makes that -28 to 27.
    s.at({ y }, () => s.cut(outline, body));
    // Outside the shift, so the glint stands at the same spot on every gem made here.
    s.glint(-10, -11, 7);
  };

export const goods: Record<string, Thing> = {
  Coins(s, { body }) {
    coin(s, { x: 9, y: -9, scale: 0.9, turn: 15 }, body);
    coin(s, { x: -7, y: 6, scale: 1.05, turn: -10 }, body);
  },
  Diamond(s, { body }) {
    diamond(s, {}, body);
    s.glint(-13, -14, 7);
  },
  Diamonds(s, { body }) {
    // The two at the back come first; the larger one in front overlaps them.
    diamond(s, { x: -13, y: -9, scale: 0.56, turn: -20 }, body);
    diamond(s, { x: 13, y: -11, scale: 0.56, turn: 18 }, body);
    diamond(s, { y: 9, scale: 0.76 }, body);
    s.glint(-10, -1, 6);
  },
  Hexagon: gem(corners(6, 27)),
  Octagon: gem([
    [-11, -26],
    [11, -26],
    [21, -16],
    [21, 16],
    [11, 26],
    [-11, 26],
    [-21, 16],
    [-21, -16],
  ]),
  Drop: gem(
    [
      [0, -33],
      [13, -18],
      [22, -1],
      [19, 14],
      [8, 22],
      [-8, 22],
      [-19, 14],
      [-22, -1],
      [-13, -18],
    ],
    5,
  ),
  Trillion: gem(
    [
      [-19, -17],
      [0, -20],
      [19, -17],
      [27, -8],
      [17, 12],
      [5, 28],
      [-5, 28],
      [-17, 12],
      [-27, -8],
    ],
    -3,
  ),
  Crystals(s, { body }) {
    crystal(s, { x: -14, y: 8, scale: 0.68, turn: -28 }, body);
    crystal(s, { x: 14, y: 7, scale: 0.74, turn: 26 }, body);
    crystal(s, { scale: 1.04 }, body);
  },
  Ore(s, { body }) {
    // These two come before the rock and look half buried in it; the two small ones after it sit
    // on its face.
    crystal(s, { x: 12, y: -7, scale: 0.66, turn: 28 }, body);
    crystal(s, { x: -4, y: -8, scale: 0.76, turn: -12 }, body);
    s.at({ y: 13 }, () =>
      s.cut(
        [
          [-19, -12],
          [-2, -9],
          [18, -11],
          [27, 4],
          [19, 13],
          [-17, 14],
          [-27, 3],
        ],
        rock,
      ),
    );
    crystal(s, { x: -10, y: 9, scale: 0.36, turn: -35 }, body);
    crystal(s, { x: 10, y: 14, scale: 0.26, turn: 30 }, body);
  },
  Dust(s, { body, trim }) {
    s.part('M-23 9Q-12 2 -5 -12Q0 -19 5 -12Q12 2 23 9Z', body);
    // The bowl follows the heap, so that its rim overlaps the heap's lower corners.
    s.part('M-27 7Q0 13 27 7Q24 22 10 24V27H-10V24Q-24 22 -27 7Z', trim);
    for (const [x, y, radius] of [
      [-16, -13, 6],
      [15, -19, 7],
      [2, -2, 4],
      [20, -4, 3.5],
    ])
      s.glint(x, y, radius);
  },
  Key(s, { body, trim }) {
    s.at({ turn: 45, scale: 0.95 }, () => {
      s.part('M0 16H13V21H8V25H13V30H0Z', body, 1.2);
      s.rod('M0 -6V30', body, 5.6);
      s.rod('M-5 1H5', body, 3.6);
      s.at({ y: -17 }, () => {
        s.part(star(8, 16, 13), body, 2);
        s.cut(corners(6, 9), trim);
      });
    });
  },
  Ticket(s, { body, trim }) {
    s.at({ turn: -28 }, () => {
      // The two arcs bend inwards and bite notches of radius 5 out of the short sides, as far as x
      // 21. The frame ends at 17.5 and so stays clear of them.
      s.part('M-26 -15H26V-5A5 5 0 0 0 26 5V15H-26V5A5 5 0 0 0 -26 -5Z', body, 2);
      s.rod(box(-17.5, -10, 35, 20), trim, 1.2);
      s.part(star(5, 9, 4.4), trim, 1);
    });
  },
  Seal(s, { body, trim }) {
    s.part(star(12, 28, 24), trim);
    s.bead(0, 0, 18.5, body);
    s.part('M2 -13A13 13 0 1 0 13 4A10.5 10.5 0 0 1 2 -13Z', paper, 1.2);
  },
  Medal(s, { body, trim }) {
    // Each ribbon runs 6 units past the middle, so the mirrored copy crosses over the first.
    s.both(() => s.part('M-19 -27H-6L6 -4H-7Z', body, 1.5));
    s.at({ y: 8 }, () => {
      s.part(oval(0, 0, 19), trim);
      // A negative depth moves the shade to the upper edge, which makes the inner disc look sunk
      // into the rim.
      s.part(oval(0, 0, 14), body, -2);
      s.part(star(5, 13, 6), trim, 1.2);
    });
  },
  Flask(s, { body, trim }) {
    s.part(box(-5, -28, 10, 8), wood, 1);
    s.part('M-6 -20H6V-10A19.5 19.5 0 1 1 -6 -10Z', materials.silver, 1.5);
    // T mirrors the bend of Q, so the surface rises on the left and dips on the right. The belly's
    // radius is 16.5 against 19.5 for the glass, which leaves a wall visible all round.
    s.part('M-15 1Q-7 -3 0 1T15 1A16.5 16.5 0 1 1 -15 1Z', body);
    s.rod('M-7 -19H7', trim, 3.4);
    s.at({ y: 12 }, () => s.brush.flat(star(4, 9, 2.6), '#ffffff'));
  },
  Scroll(s, { body, trim }) {
    s.at({ turn: -10 }, () => {
      s.part('M-18 -20H18Q15 0 18 20H-18Q-21 0 -18 -20Z', body, 2);
      s.brush.line(`${oval(-1, 0, 8)}${star(4, 12, 3)}`, trim.color, 1.6);
      for (const y of [-20, 20]) {
        // The rod goes under the roll and is 4 units longer at each end; only these knobs remain
        // visible.
        s.rod(`M-24 ${y}H24`, wood, 4);
        s.part(box(-20, y - 4.5, 40, 9), body, 2.5);
      }
    });
  },
  Book(s, { body, trim, stone }) {
    s.at({ turn: -10 }, () => {
      s.part('M-19 14H19V25H-15Q-21 23 -19 14Z', paper, 2);
      s.part('M-15 -25H20V18H-15Q-20 18 -20 22V-20Q-20 -25 -15 -25Z', body);
      s.rod('M-13 -24V17', trim, 2);
      // The star shares its centre with the stone, so the cover has an ornament even when there is
      // none.
      s.at({ x: 4, y: -4 }, () => s.part(star(4, 14, 8), trim, 1.2));
      s.bead(4, -4, 5, stone);
    });
  },
  Chest(s, { body, trim, stone }) {
    s.part('M-25 1V-8Q-25 -22 -13 -22H13Q25 -22 25 -8V1Z', body);
    s.seam('M-24 -11H24', body);
    s.both(() => s.part('M-25 1V-8Q-25 -22 -13 -22H-10Q-17 -19 -17 -8V1Z', trim, 1));
    chestBody(s, body, trim);
    lock(s, trim, stone);
  },
  Hoard(s, { body, trim, stone }) {
    s.at({ y: 2 }, () => {
      const lid = 'M-22 0L-25 -19Q-24 -27 -14 -27H14Q24 -27 25 -19L22 0Z';
      // The open lid shows its inside, hence hide instead of the body's material.
      s.part(lid, hide);
      s.rod(lid, trim, 3);
      // Between lid and treasure, so that the light falls on the lid and the pieces stand out
      // before it.
      s.brush.glow(0, -6, 22, '#fff3b0');
      hoard(
        s,
        [
          [0, -13],
          [-9, -8],
          [9, -8],
          [-16, -3],
          [16, -3],
          [0, -4],
        ],
        stone,
      );
      chestBody(s, body, trim);
      // Gets no stone even when there is one, since the stones are in the hoard; the keyhole stays
      // open.
      s.at({ y: 5 }, () => lock(s, trim));
    });
  },
  Emptied(s, { body, trim }) {
    const lid = 'M-22 0L-25 -17Q-24 -25 -14 -25H14Q24 -25 25 -17L22 0Z';
    s.hollow(lid);
    s.rod(lid, trim, 3);
    chestBody(s, body, trim);
  },
  Sack(s, { body, trim, stone }) {
    s.part('M-12 -8C-30 4 -30 27 -12 27H12C30 27 30 4 12 -8Z', body, 4);
    s.hollow(oval(0, -16, 17, 5));
    hoard(
      s,
      [
        [0, -20],
        [-9, -17],
        [9, -17],
      ],
      stone,
    );
    // The front lip has to come after the hoard: it hides the lower halves of the pieces, so they
    // seem to stick out of the mouth.
    s.part('M-19 -16Q0 -9 19 -16L12 -5H-12Z', body, 1.5);
    s.rod('M-12 -5Q0 -2 12 -5M6 -3Q11 2 10 8M6 -3Q15 -2 18 4', trim, 2.4);
    hoard(s, [[-4, 13]], stone);
  },
  Crate(s, { body, trim }) {
    s.part('M-24 -14L-17 -24H17L24 -14Z', body, 0);
    s.part(box(-24, -14, 48, 40), hide, 0);
    s.seam('M-9 -13V25M0 -13V25M9 -13V25', hide);
    s.part('M-22 18L17 -13L22 -6L-17 25Z', body, 1.2);
    // The inner rectangle runs against the direction of the outer one. Under the usual nonzero
    // fill rule this leaves a hole, through which planks and brace show; the frame also covers the
    // ends of the brace.
    s.part('M-24 -14H24V26H-24ZM-17 -7V19H17V-7Z', body, 1.2);
    // The middles of the frame's bars: the upper one spans y -14 to -7, so its nail is at -10.5.
    for (const y of [-10.5, 22.5]) s.both(() => s.bead(-20.5, y, 2.2, trim));
  },
  Gift(s, { body, trim }) {
    s.part(box(-21, -3, 42, 30), body);
    s.part(box(-5, -3, 10, 30), trim, 1);
    s.part(box(-25, -12, 50, 12), body, 2);
    s.part(box(-5.5, -12, 11, 12), trim, 1);
    s.both(() => {
      s.part('M0 -13C-6 -31 -24 -29 -19 -17Q-15 -11 0 -13Z', trim, 2);
      s.seam('M-3 -15Q-9 -21 -14 -21', trim);
    });
    // Last, to cover the point where the two loops meet.
    s.part(oval(0, -15, 5, 4.4), trim, 1.4);
  },
  Crown(s, { body, trim }) {
    s.part('M-17 4Q-17 -16 0 -16T17 4Z', red);
    // The red lining comes before this, so that it shows only between the points.
    s.part('M-21 18L-26 -12L-12 1L0 -20L12 1L26 -12L21 18Z', body);
    s.part('M-23 14Q0 18 23 14V22Q0 27 -23 22Z', body, 1.5);
    for (const [x, y] of [
      [-25, -13],
      [0, -22],
      [25, -13],
    ])
      s.bead(x, y, 3.8, trim);
    diamond(s, { y: 5, scale: 0.36 }, trim);
  },
};
