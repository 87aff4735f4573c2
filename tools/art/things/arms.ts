// What is held in the hands. Long things are drawn upright and lie along the diagonal.
import { oval } from '../brush';
import { corners, materials, type Smith, star, type Thing } from './smith';

const { hide, red, silver, wood, gold, fur } = materials;

/**
 * Turning gives long things more room. The knife's tip at y -36 would leave the square, which ends
 * at 32; scaled to 34.2 and turned, it lies about 24 units up and 24 to the side.
 */
const slanted =
  (thing: Thing): Thing =>
  (s, make) =>
    s.at({ turn: 45, scale: 0.95 }, () => thing(s, make));

/**
 * `tip` and `tail` are heights, with the tip the smaller number as it points up. The place across
 * is fixed at x 0.
 */
function arrow(s: Smith, tip: number, tail: number): void {
  s.both(() => s.part(`M0 ${tail - 11}L-5 ${tail - 6}V${tail + 2}L0 ${tail - 2}Z`, red, 1));
  // For a tip at -34 the shaft ends at -26, beyond the notch of the head at -24, so the head
  // painted next hides its end.
  s.rod(`M0 ${tail - 2}V${tip + 8}`, fur, 2);
  s.part(`M0 ${tip}l5.5 13l-5.5 -3l-5.5 3Z`, silver, 1);
}

export const arms: Record<string, Thing> = {
  Bow: slanted((s, { body, trim, stone }) => {
    s.rod('M-29 4L0 19L29 4', fur, 0.7);
    s.both(() => {
      // Only an enchanted bow has these extra prongs; they come before the limb, which covers
      // their roots.
      if (stone) s.part('M-6 -14Q-14 -23 -23 -18Q-19 -16 -19 -14Q-24 -15 -28 -11Q-22 -10 -19 -5Z', trim, 1.5);
      s.part('M0 -16Q-16 -17 -24 -3Q-28 3 -34 0Q-32 8 -25 6Q-20 4 -17 -2Q-11 -10 0 -9Z', body, 1.8);
      s.rod('M-24.5 -2L-19 2.5', trim, 2.2);
    });
    // The grip is 7.5 wide and hides the line at x 0 where the two mirrored limbs meet, from y -16
    // to -9.
    s.rod('M-5 -12.5H5', trim, 7.5);
    arrow(s, -34, 29);
    s.bead(0, -12.5, 4.6, stone);
  }),
  Crossbow: slanted((s, { body, trim, stone }) => {
    s.rod('M-26 -4L0 8L26 -4', fur, 0.7);
    s.part('M-4 -22H4L4.5 14L7 29Q0 34 -7 29L-4.5 14Z', body, 2);
    s.both(() => s.part('M0 -22Q-17 -22 -29 -6L-25 -2Q-14 -14 0 -14Z', trim, 1.6));
    s.rod('M-4 16H4M-5 26H5', trim, 2.6);
    arrow(s, -35, 6);
    // After the arrow, so that the stone lies on top of the shaft.
    s.bead(0, -16, 4.6, stone);
  }),
  Knife: slanted((s, { body, trim, stone }) => {
    s.rod(oval(0, 27, 4.4), trim, 2.6);
    s.rod('M0 8V20', stone ? red : hide, 5.6);
    s.seam('M-2.6 14L2.6 12M-2.6 18L2.6 16', hide, 0.9);
    // A table of 0 draws all facets in to one point, the origin, which gives the blade its ridges.
    // The guard comes later, as it covers the blade's foot at y 6.
    s.at({ y: -5 }, () =>
      s.cut(
        [
          [0, -31],
          [9, -3],
          [4, 11],
          [-4, 11],
          [-9, -3],
        ],
        body,
        0,
      ),
    );
    s.part('M-12 2Q0 7 12 2Q11 10 0 11Q-11 10 -12 2Z', trim, 1.4);
    s.bead(0, 6, 3.8, stone);
  }),
  Wand: slanted((s, { body, trim, stone }) => {
    s.part('M-4 -10H4L2.6 30H-2.6Z', body, 1.6);
    s.rod('M-3 12H3M-3 18H3', gold, 2);
    s.bead(0, 30, 3.8, gold);
    // The tip is a cut crystal even without a stone; then it takes the trim's material.
    s.at({ y: -21 }, () =>
      s.cut(
        [
          [0, -15],
          [9, -2],
          [5, 11],
          [-5, 11],
          [-9, -2],
        ],
        stone ?? trim,
        0.35,
      ),
    );
    s.part('M-10 -17L-4 -12L0 -16L4 -12L10 -17Q9 -6 0 -4Q-9 -6 -10 -17Z', gold, 1.4);
  }),
  Staff: slanted((s, { body, trim, stone }) => {
    s.rod('M0 33V-6', body, 5);
    // Painted before the prongs, so that they seem to grip the ball.
    s.bead(0, -21, 10, stone ?? trim);
    s.both(() =>
      s.part('M0 -2Q-8 -4 -17 -12Q-13 -13 -12 -15Q-17 -20 -16 -28Q-10 -14 0 -12Z', stone ? trim : body, 1.5),
    );
    s.rod('M-3.5 -1H3.5M-2.5 29H2.5', gold, 3);
    s.rod('M0 8V17', stone ? trim : hide, 6);
  }),
  Shield(s, { body, trim }) {
    s.part(oval(0, 0, 25), body, 5);
    // The lengths keep the grooves within the circle of radius 25: at x 15 it ends at y 20, the
    // groove at 19.
    s.both(() => s.seam('M-5 -24V24M-15 -19V19', wood));
    s.rod(oval(0, 0, 24.5), trim, 5);
    for (const [x, y] of corners(8, 24.5)) s.bead(x, y, 1.5, gold);
    s.bead(0, 0, 8.5, trim);
  },
  /** Stands for any piece. */
  Gear(s, make) {
    // The knife is slanted already, so mirroring it gives two crossed blades. They are silver
    // whatever the body is, and the shield then covers their middle.
    s.both(() => arms.Knife(s, { ...make, body: silver }));
    const shield = 'M0 -17Q8 -12 16 -13Q18 12 0 24Q-18 12 -16 -13Q-8 -12 0 -17Z';
    s.part(shield, make.body);
    s.rod(shield, make.trim, 3);
    s.at({ y: 1 }, () => s.part(star(4, 10, 4), make.trim, 1));
  },
  Orb(s, { body, trim, stone }) {
    s.part('M-8 15H8L10 21L17 24V28H-17V24L-10 21Z', trim, 1.5);
    s.bead(0, -6, 21, body);
    // With a stone the ball holds a crescent of it, otherwise a white star that lets some of the
    // ball through.
    if (stone) s.part('M4 -18A12 12 0 1 0 13 0A10 10 0 0 1 4 -18Z', stone, 1);
    else s.at({ x: 3, y: -3 }, () => s.brush.flat(star(4, 9, 2), '#ffffffb0'));
    s.part('M-21 3Q-15 11 -7 11L0 7L7 11Q15 11 21 3Q19 18 0 19Q-19 18 -21 3Z', trim, 1.6);
  },
};
