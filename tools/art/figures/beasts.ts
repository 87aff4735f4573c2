// Monsters and companions that have a shape of their own.
import { type Brush, blob, darker, INK, lighter, oval, randomFrom, wave } from '../brush';
import { eye } from './body';
import type { Painter } from './poses';

const dummy: Painter = (brush, { step, strike, bob }) => {
  // Painted outside the tilted space, so the shadow stays flat while the dummy rocks about its
  // foot.
  brush.shadow(14);
  brush.at({ turn: 5 * step + 12 * strike + bob }, () => {
    brush.limb('M0 -2V-40M-19 -33H19', '#8a5a34', 3.6);
    brush.solid(oval(0, -27, 11, 13), '#e0bc6a', 3);
    // From large to small, as each disc covers the middle of the last. `as const` keeps the rows
    // as pairs, so that radius is typed as a number and color as a string.
    for (const [radius, color] of [
      [7.4, '#d8433a'],
      [4.8, '#fff4e0'],
      [2.2, '#d8433a'],
    ] as const) {
      brush.flat(oval(1, -27, radius), color);
    }
    brush.solid(oval(0, -48, 9), '#e8cf94');
    brush.line('M-2 -50l3 3m0 -3l-3 3M4 -50l3 3m0 -3l-3 3', INK, 0.9);
    brush.solid('M-15 -52L0 -62L15 -52Q0 -49 -15 -52Z', '#c2924a', 1.6);
  });
};

const beetle: Painter = (brush, { step, strike, bob }) => {
  // Paints one side's three legs; `phase` is 1 or -1, so that the two sides step against each
  // other.
  const legs = (color: string, shift: number, phase: number) => {
    for (const [index, x] of [-13, -3, 7].entries()) {
      // The middle leg goes against its neighbours: at step 1 the near side swings 4, -4, 4 and
      // the far side -4, 4, -4, so three feet move one way while three move the other.
      const swing = (index === 1 ? -4 : 4) * step * phase;
      brush.limb(`M${x + shift} -12l${swing / 2 - 3} 4l${swing / 2} 7`, color, 2.2);
    }
  };
  brush.at({ x: 6 * strike - 3 }, () => {
    brush.shadow(22);
    legs('#2c2a48', 5, -1);
    // Only the shell and head bob and tilt; the legs are painted outside this space and keep to
    // the ground.
    brush.at({ y: -0.6 * bob, turn: 6 * strike }, () => {
      brush.solid('M17 -21Q27 -22 26 -36Q34 -24 23 -14Z', '#f3d9a0', 1.4);
      brush.solid(oval(15, -15, 9.4, 8.4), '#3d3c66');
      eye(brush, 19, -15.6, '#ffb83c', 2.3);
      brush.solid('M-22 -10Q-24 -33 -4 -33Q13 -33 12 -11Q-4 -6 -22 -10Z', '#3f8fe0', 4);
      brush.line('M4 -31Q8 -21 5 -10M-21 -17Q-9 -23 6 -22', '#22407e', 1.1);
      brush.line('M-15 -26Q-10 -30 -4 -30', '#e6f6ff', 2);
    });
    // The near legs come after the shell and the far ones before it, which is what gives the body
    // its depth.
    legs('#45426e', 0, 1);
  });
};

const jelly: Painter = (brush, { bob, strike, lift }) => {
  // What is added to the height is taken from the width, so the jelly seems to keep its volume: a
  // bob of 1 gives 0.95 by 1.05.
  const stretch = 0.05 * bob + 0.16 * strike;
  brush.at({ x: 6 * strike }, () => {
    brush.shadow(20);
    brush.at({ y: -3 * Math.abs(lift), scaleX: 1 - stretch, scaleY: 1 + stretch, turn: 7 * strike }, () => {
      brush.solid(
        'M-19 -5Q-21 -22 -6 -29Q-2 -31 -2 -36Q6 -32 11 -27Q21 -19 19 -5Q18 1 0 1Q-18 1 -19 -5Z',
        '#5fe08a',
        5,
      );
      brush.flat(oval(-9, -9, 2.4) + oval(-13, -14, 1.3), '#d6ffe0a0');
      brush.line('M-13 -19Q-11 -24 -6 -25.6', '#ffffff', 2.4);
      eye(brush, 3, -15, '#1f7a4a', 2.6);
      eye(brush, 12, -15, '#1f7a4a', 2.3);
      // The mouth opens only in a forward blow, from a half height of 1.1 to 3.1 at strike 1;
      // drawing back leaves it as it is.
      brush.flat(oval(8, -8.4, 2.4, 1.1 + 2 * Math.max(strike, 0)), '#14482e');
    });
  });
};

function elemental(color: string, core: string): Painter {
  return (brush, { time, strike }) => {
    const flick = 2.4 * wave(time);
    brush.shadow(12, 0.24);
    // The quarter added to the time keeps the hovering out of step with the flicker of the tips.
    brush.at({ x: 3 * strike, y: -24 - 1.5 * wave(time + 0.25), turn: 10 * strike }, () => {
      brush.glow(0, -4, 25, color, 0.55);
      // The side tips lean with `flick` and the top one against it: at 2.4 they stand at x = -9.6
      // and 14.4, the top at -2.4.
      const flame = `M0 17Q-14 13 -14 0Q-15 -9 ${flick - 12} -18Q-8 -13 -6 -13Q-6 -23 ${-flick} -31Q3 -21 8 -15Q11 -16 ${12 + flick} -21Q15 -9 14 0Q14 13 0 17Z`;
      brush.solid(flame, color, 3);
      // The same path once more, only smaller, so the inner fire flickers along with the outer
      // one.
      brush.at({ x: 1, y: 3, scale: 0.68 }, () => brush.fade(flame, [lighter(color, 0.3), core]));
      brush.flat(
        'M-3 -1L3 1.6Q2 5 -1 4.4Q-3.6 3.6 -3 -1ZM11 -1L6 1.6Q6.6 5 9 4.4Q11.4 3.6 11 -1Z',
        darker(color, 0.8),
      );
      brush.solid(oval(-17, 7 + flick / 2, 3.4), color, 1.2);
      brush.solid(oval(18 + 3 * strike, 5 - 7 * Math.abs(strike), 3.6), core, 1.2);
    });
  };
}

const hawk: Painter = (brush, { time, strike }) => {
  // A factor of 1 spreads the wing upwards; below 0 it flips over and hangs under the body, which
  // makes the downstroke. The far wing is painted before the body, the near one last.
  const wing = (color: string, x: number) =>
    brush.at({ x, y: -3, scaleY: 0.25 + 0.75 * wave(time + 0.2) }, () =>
      brush.solid('M6 0Q8 -14 -3 -21L-19 -22L-13 -17L-18 -14L-11 -11L-14 -6L-6 0Z', color),
    );
  brush.shadow(11, 0.24);
  // Only a forward blow lowers the hawk, from -27 to -22 at strike 1, while the tilt follows
  // strike both ways.
  brush.at({ x: 5 * strike, y: -27 + 5 * Math.max(strike, 0), turn: 22 * strike }, () => {
    wing('#7a4a2c', 5);
    brush.solid('M-8 -2L-23 0L-20 4L-22 8L-7 5Z', '#f4ecd8', 1.4);
    brush.limb('M1 6l1 5h3', '#f4c542', 1.4);
    brush.solid(oval(0, 1, 12, 6.6), '#a86a3a');
    brush.solid('M16 -6Q23 -5 21 1L16 -1Z', '#f4c542', 0.8);
    brush.solid(oval(11.6, -3.6, 6.2, 5.6), '#fff8ea', 1.6);
    eye(brush, 13.4, -4.4, '#e09a2a', 1.4);
    wing('#b9783f', 0);
  });
};

const treant: Painter = (brush, { step, lift, strike, bob }) => {
  const bark = '#8a5f3c';
  // Made anew with the same seed for each frame, so the crown keeps its shape. The calls of
  // `leaves` draw on it in turn: adding or moving one reshapes those after it.
  const random = randomFrom(4);
  const leaves = (x: number, y: number, radius: number, color: string) =>
    brush.solid(blob(x, y, radius, 0.74 * radius, random, 11), color, 3.4);
  brush.shadow(25);
  for (const side of [-1, 1]) {
    // The feet slide against each other, at -8 and 8 for step 0 and at -4 and 4 for step 1, and
    // the sign of lift picks the one that rises.
    brush.at({ x: -side * 8 + side * step * 4, y: -3 * Math.max(0, side * lift) }, () =>
      brush.solid('M-5 -16H5L6 -5L11 0H3L0 -2L-3 0H-9L-6 -5Z', darker(bark, side === 1 ? 0 : 0.2)),
    );
  }
  brush.at({ y: -bob, turn: 7 * strike }, () => {
    brush.limb('M-11 -34Q-24 -30 -25 -17m0 0l-4 5m4 -5l3 6', darker(bark, 0.15), 4.6);
    leaves(-16, -52, 15, '#2f7a44');
    leaves(16, -53, 14, '#2f7a44');
    brush.solid('M-15 -10Q-11 -28 -15 -48H15Q11 -28 15 -10Q0 -5 -15 -10Z', bark, 3);
    brush.line('M-10 -13Q-8 -22 -10 -30M-4 -10V-14M11 -12V-16', darker(bark, 0.5), 1);
    brush.flat(`M-6 -37L3 -33Q1 -28 -3 -29Q-7 -31 -6 -37ZM13 -37L6 -33Q7 -28 10 -29Q13 -31 13 -37Z`, INK);
    brush.flat(`M-4 -24l4 2l3 -2l3 2l4 -2L9 ${-17 + 2 * strike}l-3 -1.6l-3 2.6l-3 -2.6l-3 1.6Z`, INK);
    for (const x of [-1.6, 9.6]) brush.halo(x, -32, 4.4, ['#ffffff', '#d8ff5a', '#d8ff5a00']);
    leaves(0, -58, 19, '#4fa84a');
    leaves(-12, -47, 9, '#5fb852');
    leaves(12, -47, 8, '#5fb852');
    for (const [x, y] of [
      [-8, -62],
      [9, -58],
      [-19, -53],
    ])
      brush.solid(oval(x, y, 1.8), '#ffb84a', 0.6);
    // Both signs turn the arm upwards from its hanging pose: by 100 degrees at strike -1, so it
    // reaches overhead, and by 45 at strike 1, so it stretches out in front. It comes last to lie
    // over the leaves.
    brush.at({ x: 13, y: -33, turn: strike < 0 ? 100 * strike : -45 * strike }, () =>
      brush.limb('M0 0Q11 3 13 15m0 0l5 4m-5 -4l-1 7m1 -7l-5 4', bark, 5),
    );
  });
};

/**
 * The origin is where the neck ends. `open` drops the jaw from 8 degrees at 0 to 32 at 1, and
 * above 0.5 a glow appears before the mouth.
 */
function serpentHead(brush: Brush, color: string, open: number): void {
  brush.at({ turn: 8 + 24 * open }, () => brush.solid('M-3 0H11Q10 5 0 5Z', '#ffd9a0', 1));
  brush.solid('M-3 -4L-11 -10L-6 -1Z', '#ffe9c0', 0.8);
  brush.solid('M-6 1Q-6 -7 2 -6.6Q8 -5 13 -2.6Q15 0 13 2L0 3.6Q-5 5 -6 1Z', color, 1.6);
  brush.flat('M8 2.2l1 3l1.4 -3.2Z', '#ffffff');
  brush.solid('M1 -4L6 -2Q3 1 1 -4Z', '#fff06a', 0);
  if (open > 0.5) brush.halo(15, 5, 7, ['#ffffff', '#ffb03c', '#ff5a2a00']);
}

const hydra: Painter = (brush, { time, step, strike, bob }) => {
  const scales = '#2fa896';
  brush.shadow(27);
  brush.solid(`M-14 -20Q-28 -12 -32 ${-27 + 2 * wave(time)}Q-38 -4 -14 -5Z`, darker(scales, 0.12));
  const foot = (x: number, color: string) => brush.solid(`M${x - 5} -12h9v7l4 5h-13Z`, color, 1.6);
  foot(14 - 3 * step, darker(scales, 0.3));
  // Head x, head y and how much darker the neck is. The order is the depth: later necks cover
  // earlier ones.
  const necks = [
    [-20, -48, 0.25],
    [-8, -60, 0.12],
    [8, -56, 0],
    [-4, -41, 0.05],
    [17, -37, 0],
  ];
  // The index shifts the phase, by thirds sideways and by halves up and down, so the heads don't
  // sway as one.
  const neck = ([x, y, shade]: number[], index: number) => {
    const headX = x + 1.5 * wave(time + index / 3) + 8 * strike;
    const headY = y + wave(time + index / 2) + 3 * strike;
    const color = darker(scales, shade);
    // A third of x gathers the roots: heads from -20 to 17 start between about -6.7 and 5.7, at a
    // height that the body, painted afterwards, covers.
    brush.limb(`M${x / 3} -18C${x / 2 + 8} -30 ${headX - 13} ${headY + 12} ${headX - 2} ${headY}`, color, 6);
    brush.at({ x: headX, y: headY, turn: 14 * strike }, () => serpentHead(brush, color, Math.max(strike, 0)));
  };
  necks.forEach(neck);
  brush.at({ y: -0.5 * bob }, () => {
    brush.solid('M-21 -17l-2 -8l7 2l1 -7l6 5Z', '#f0763c', 1);
    brush.solid(oval(-1, -14, 21, 11.4), scales, 3.4);
    brush.flat('M4 -4Q19 -6 19.6 -16Q12 -20 7 -15Q3 -10 4 -4Z', '#ffd9a0');
    brush.line('M7 -13H18M5.6 -9H16', '#c9945a', 0.8);
  });
  // The near foot goes over the body, the far one went under it; their steps have opposite signs,
  // so they close and part.
  foot(-11 + 3 * step, scales);
};

const gazer: Painter = (brush, { time, strike }) => {
  const hide = '#9a55d0';
  brush.shadow(19, 0.26);
  brush.at({ x: 4 * strike, y: -34 - 1.5 * wave(time), turn: 6 * strike }, () => {
    for (const [index, x] of [-11, -3, 5, 12].entries()) {
      const sway = 3 * wave(time + index / 4);
      brush.limb(`M${x} 12q${sway - 3} 7 ${-sway - 2} 14`, darker(hide, 0.2), 3);
    }
    // The stalks turn about the middle of the body and start 16 from it, inside its radius of 19,
    // so the body painted next hides their roots.
    for (const [index, turn] of [-78, -42, -4, 36, 72].entries()) {
      brush.at({ turn: turn + 5 * wave(time + index / 5) }, () => {
        brush.limb('M0 -16Q-4 -22 0 -27', darker(hide, 0.1), 2.8);
        brush.solid(oval(0, -29, 3.8), '#fff4e6', 1);
        brush.flat(oval(0.8, -29, 1.7), '#d8284a');
      });
    }
    brush.solid(oval(0, 0, 20, 19), hide, 4.4);
    // Drawing back narrows the eye, from 9.4 to 5.4 at strike -1; the forward blow has it wide
    // open.
    brush.solid(oval(4, -4, 11.4, 9.4 + Math.min(strike, 0) * 4), '#fff4e6', 1.6);
    brush.halo(7, -4, 6.4, ['#eaff7a', '#8fe03c', '#3f9a2a', '#1f5a2a00']);
    brush.flat(oval(7.4, -4, 1.6, 4.4), INK);
    brush.limb('M-8 -12Q4 -12 15 -9', darker(hide, 0.25), 3);
    brush.flat('M-9 8Q4 12 15 7Q12 16 3 16Q-5 15 -9 8Z', '#3a1024');
    brush.flat('M-6 9l2 4l2 -3l2.4 4l2.4 -3.6l2.4 3.6l2 -4.2l2.2 2.6l1.6 -4.4Q3 11.6 -6 9Z', '#ffffff');
    // The radius grows with the strike, so without the condition it would be zero or negative
    // outside a forward blow.
    if (strike > 0) brush.glow(8, -4, 20 * strike, '#d8ff7a');
  });
};

export const beasts: Record<string, Painter> = {
  dummy,
  beetle,
  jelly,
  hawk,
  treant,
  hydra,
  gazer,
  'fire spirit': elemental('#ff7a2e', '#fff0a0'),
  'star spirit': elemental('#8a7cf8', '#dff6ff'),
};
