// What is worn on the body.
import { box, oval } from '../brush';
import { corners, materials, type Thing } from './smith';

const { hide, red, fur } = materials;

/**
 * The keys are the shape names by which paintThing finds a painter, so renaming one breaks every
 * art text that uses it. Parts are painted from back to front, and y grows downwards.
 */
export const armour: Record<string, Thing> = {
  Cap(s, { body, trim }) {
    s.hollow(box(-14, 2, 28, 14));
    s.both(() => s.part('M-22 2H-10V17Q-12 27 -20 24Q-23 14 -22 2Z', body, 2));
    // Painted before the dome, whose top at y -22 hides the lowest part of this ball, which
    // reaches down to -20.5.
    s.bead(0, -24, 3.5, trim);
    s.part('M-22 3C-22 -14 -12 -22 0 -22S22 -14 22 3Z', body);
    s.both(() => s.seam('M-4 -21Q-12 -14 -12 -3', body));
    s.part('M-24 -3Q0 -9 24 -3V6Q0 0 -24 6Z', hide, 1.5);
    // The height follows the curve of the band: -1 at x 6, but 0.1 at x 17, where the band hangs
    // lower.
    for (const x of [-17, -6, 6, 17]) s.bead(x, -1.6 + Math.abs(x) / 10, 1.9, trim);
  },
  Helm(s, { body, trim }) {
    // Comes first, so that the helmet covers the foot of the plume.
    s.part('M-3 -19C-8 -32 16 -32 26 -17Q20 -19 18 -13Q8 -22 -3 -19Z', red, 2);
    s.part('M-20 20V0C-20 -14 -10 -20 0 -20S20 -14 20 0V20L6 28H-6Z', body);
    s.hollow('M-15 3H15V9L4.5 12V28H-4.5V12L-15 9Z');
    s.part('M-21 -4Q0 -9 21 -4V3Q0 -1 -21 3Z', trim, 1.5);
    // Has to follow the opening and the brow band: it runs over both and leaves an eye hole on
    // either side.
    s.part('M-3.2 -20L0 -24L3.2 -20V8L0 12L-3.2 8Z', trim, 1);
    s.both(() => s.bead(-14, 17, 1.6, trim));
  },
  Hood(s, { body, trim, stone }) {
    s.part('M-14 -8Q-29 -12 -26 -28Q-12 -25 -10 -10Z', red, 1.5);
    s.part(
      'M2 -25C-14 -23 -22 -8 -21 8L-27 20Q0 33 27 20L21 8C23 -4 20 -13 15 -18L23 -24Q12 -28 2 -25Z',
      body,
    );
    // One outline serves for the dark opening and for its rim, so the two stay in line when the
    // shape changes.
    const face = 'M0 -12C-11 -8 -15 3 -13 11Q0 22 13 11C15 3 11 -8 0 -12Z';
    s.hollow(face);
    s.rod(face, trim, 2.4);
    s.bead(0, 19, 4.5, stone);
  },
  Hat(s, { body, trim, stone }) {
    s.part(oval(0, 16, 28, 10), body);
    s.part('M-16 13Q-11 -8 -3 -22Q6 -32 23 -19Q11 -19 9 -12Q12 2 16 13Q0 21 -16 13Z', body);
    s.seam('M9 -12Q5 -11 2 -8', body);
    // The lower edge bends like that of the cone but is half a unit wider on each side, which
    // hides the join with the brim.
    s.part('M-14 5Q0 12 14 5L16.5 13Q0 21 -16.5 13Z', trim, 1.5);
    s.bead(0, 12, 5, stone);
    s.bead(23, -16, 3, trim);
  },
  Pauldron(s, { body, trim }) {
    s.at({ turn: 20, y: 2, scale: 0.94 }, () => {
      // The plates go from the lowest to the highest, each overlapping the one before.
      s.part('M-16 8H16L17 24Q0 29 -17 24Z', body, 2);
      s.part('M-20 0H20L21 15Q0 21 -21 15Z', body, 2);
      // The cap that follows covers the feet of the spikes: the middle one starts at y -18, while
      // the cap reaches up to -22.
      for (const turn of [-52, 0, 52]) s.at({ turn, y: 2 }, () => s.part('M-5 -20L0 -32L5 -20Z', trim, 1.2));
      s.part('M-24 4C-24 -14 -12 -22 0 -22S24 -14 24 4Q0 12 -24 4Z', body, 4);
      s.rod('M-23 4Q0 12 23 4', trim, 3.6);
      s.part(oval(0, -8, 6.5), trim, 1.5);
      s.bead(0, -8, 2.6, body);
      s.both(() => s.bead(-14, 13, 1.5, trim));
    });
  },
  Cuirass(s, { body, trim, stone }) {
    // The neckline of the breastplate dips to y -19 and hides the lower part of this oval; what
    // stays visible above it looks like the inside of the back.
    s.hollow(oval(0, -20, 10, 6));
    s.part('M-14 12H14L19 25Q0 31 -19 25Z', body, 2);
    s.seam('M-7 17L-8 27M7 17L8 27', body);
    s.part('M-9 -24Q0 -14 9 -24L19 -20Q21 -2 14 13H-14Q-21 -2 -19 -20Z', body);
    s.seam('M0 -17V9M-15 -3Q-7 2 0 -3Q7 2 15 -3', body);
    s.rod('M-9 -24Q0 -13 9 -24', trim, 2.6);
    s.both(() => {
      s.part('M-14 -23Q-28 -24 -28 -8Q-21 -6 -16 -11Z', body, 2);
      s.rod('M-27 -8Q-21 -6 -16 -11', trim, 2);
    });
    // Lies from y 10 to 16, over the seam where the breastplate ends at 13 and the skirt begins at
    // 12.
    s.part(box(-15, 10, 30, 6), hide, 1);
    s.part(box(-4, 9, 8, 8), trim, 1);
    s.bead(0, -7, 4.5, stone);
  },
  Robe(s, { body, trim, stone }) {
    // The sleeves come before the gown, which covers their inner edges.
    s.both(() => {
      s.part('M-10 -23Q-21 -22 -28 3L-17 9L-10 -6Z', body, 2);
      s.rod('M-27 3L-17 8.5', trim, 2.6);
    });
    s.part('M-11 -24H11L12 0L20 24Q0 31 -20 24L-12 0Z', body);
    // Starts at y 2, a unit above the lower edge of the sash painted later, so no gap shows
    // between them.
    s.part('M-2 2H2L7 27H-7Z', fur, 1);
    s.rod('M-19 24Q0 31 19 24', trim, 2.4);
    s.hollow('M-7 -24H7L0 -12Z');
    s.rod('M-8 -24L0 -10L8 -24', fur, 3.4);
    s.part(box(-13, -3, 26, 6), trim, 1.2);
    s.bead(0, 0, 4.5, stone);
  },
  Belt(s, { body, trim }) {
    s.at({ turn: -14 }, () => {
      // The far side of the loop. In the middle it ends at y -6.5 and the near side begins at 1.5;
      // the gap between them makes the belt look round.
      s.part('M-27 -5C-27 -21 27 -21 27 -5V4C27 -10 -27 -10 -27 4Z', hide, 1);
      s.part('M8 8H17L21 22L16 26L11 23Z', body, 1.5);
      s.part('M-27 -6C-24 4 24 4 27 -6V6C24 17 -24 17 -27 6Z', body, 2);
      s.both(() => s.bead(-19, 5, 1.8, trim));
      s.rod(box(-8, -1, 16, 16), trim, 3.8);
      s.rod('M-7 7H3', trim, 2);
    });
  },
  Leggings(s, { body, trim }) {
    s.part('M-16 -21H16Q21 0 19 24H6L0 -4L-6 24H-19Q-21 0 -16 -21Z', body);
    s.both(() => {
      s.seam('M-17 -9Q-10 -9 -8 -17', body);
      s.part(box(-20, 21, 15, 6), hide, 1);
      s.part('M-18 2Q-11 -2 -5 2V9L-12 14L-19 9Z', trim, 1.5);
    });
    s.part(box(-17, -26, 34, 7), hide, 1.2);
    s.part(box(-4, -27, 8, 9), trim, 1);
  },
  Boot(s, { body, trim, stone }) {
    s.part('M-18 -18H6L5 2Q9 8 19 10Q27 13 26 22H-19Q-21 12 -17 5Z', body);
    s.part('M14 9Q27 11 26 22H11Q10 14 14 9Z', trim, 2);
    s.part('M-20 21H27V26H-3L-6 24L-8 27H-20Z', hide, 1);
    s.rod('M-17 6Q-5 9 5 3', hide, 3.4);
    s.bead(-7, 7, 2.8, trim);
    // A stone changes more than the bead: the cuff turns from the body's material to fur. Glove
    // does the same.
    s.part('M-22 -26Q-6 -23 10 -26L8 -12L-6 -8L-20 -12Z', stone ? fur : body, 2);
    s.rod('M-20 -12L-6 -8L8 -12', trim, 2);
    s.bead(-6, -16, 4, stone);
  },
  Bracer(s, { body, trim }) {
    s.at({ turn: 35 }, () => {
      s.part('M-16 -19H16Q12 0 11 21Q0 27 -11 21Q-12 0 -16 -19Z', body);
      // Centred on the straight upper edge of the body, half above and half below it, which turns
      // the flat shape into an open tube.
      s.hollow(oval(0, -19, 15, 5));
      s.rod(oval(0, -19, 15.5, 5.5), trim, 2.6);
      s.rod('M-11 20Q0 26 11 20', trim, 3);
      for (const y of [-4, 8]) {
        // The ends move in as the arm narrows: x is 13.5 at y -4 and 12 at y 8. The curve sinks
        // 2.5 units in its middle, which is where the bead sits.
        s.rod(`M${-13 + y / 8} ${y}Q0 ${y + 5} ${13 - y / 8} ${y}`, hide, 3.6);
        s.bead(0, y + 2.5, 2.8, trim);
      }
    });
  },
  Glove(s, { body, trim, stone }) {
    s.at({ turn: 12 }, () => {
      s.rod('M-9 6Q-18 3 -21 -6', body, 7);
      // Each finger leans outwards from its foot: x 13 gives a line from 11.05 to 14.3. The feet
      // end at y -4, under the back of the hand, which must therefore come later.
      for (const [x, tip] of [
        [13, -16],
        [6, -22],
        [-1, -24],
        [-8, -21],
      ])
        s.rod(`M${0.85 * x} -4L${1.1 * x} ${tip}`, body, 6.4);
      s.part('M-11 -8Q2 -13 15 -6Q15 6 10 14H-8Q-13 4 -11 -8Z', body, 2);
      for (const x of [-6.5, -0.5, 5.5, 11]) s.bead(x, -7 + Math.abs(x) / 7, 1.7, trim);
      s.part('M-10 12H12L16 25Q1 29 -14 25Z', stone ? fur : body, 2);
      s.rod('M-9 12H11', trim, 3.4);
      s.bead(2, 3, 4.2, stone);
    });
  },
  Ring(s, { body, trim }) {
    s.at({ turn: 22 }, () => {
      s.rod(oval(0, 7, 17, 16), body, 6.5);
      s.part('M-14 -14H14L8 -3H-8Z', body, 1.5);
      // The gem is the trim, not the stone: "Ring gold #8fd3ff" shows a blue gem, but has no halo,
      // as only a third material brings that. The half step at the end puts a flat edge at the top
      // instead of a corner.
      s.at({ y: -16 }, () => s.cut(corners(8, 13, 10.5, 0.5), trim));
    });
  },
  Necklace(s, { body, trim }) {
    // Starting half a step on leaves the lowest point between two beads; the pendant, painted
    // next, covers both of these.
    for (const [x, y] of corners(18, 21, 15, 0.5)) s.bead(x, y - 11, 3, body);
    s.at({ y: 13 }, () => {
      s.part('M0 -14L13 -3L0 15L-13 -3Z', body, 1.5);
      s.cut(
        [
          [0, -9],
          [8, -2.5],
          [0, 9],
          [-8, -2.5],
        ],
        trim,
        0.4,
      );
    });
  },
};
