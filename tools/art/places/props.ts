// What stands about in the places. Each prop is painted with its foot at the origin; a hero is 64 units high.
import { type Brush, between, blob, box, darker, faint, lighter, oval, type Random, times } from '../brush';
import { flame } from '../effects/light';

/**
 * Y grows downwards, so whatever rises above the foot has a negative y. The generator is made
 * afresh from the prop's own seed, so one more draw in here changes this prop and not its
 * neighbours.
 */
export type Prop = (brush: Brush, random: Random) => void;

export const wood = '#7a5236';
export const gold = '#f0c65a';
export const lamplight = '#ffbf6a';

/** Light on the ground around a prop. */
export function pool(brush: Brush, radius: number, color: string, alpha = 0.4): void {
  // Squeezed to 0.55 of its height, the round glow lies flat: a radius of 60 reaches 60 aside but
  // 33 up and down. Props call this first, so that their bodies cover it.
  brush.at({ scaleY: 0.55 }, () => brush.glow(0, 0, radius, color, alpha));
}

export const tree =
  (leaves: string): Prop =>
  (brush, random) => {
    // A single draw for the whole crown, so trees of one colour differ by up to 0.16 in darkness
    // while each stays even.
    const color = darker(leaves, 0.16 * random());
    brush.shadow(46, 0.26);
    brush.solid('M-12 2Q-5 -8 -6 -44H7Q5 -8 13 2Q0 5 -12 2Z', darker(wood, 0.15));
    // The fourth puff comes last because it covers the seam in the middle, where the two side ones
    // reach to 3 and -3.
    for (const [x, y, radius, light] of [
      [-24, -50, 27, 0],
      [24, -52, 27, 0],
      [0, -76, 33, 0.08],
      [2, -50, 24, 0.04],
    ]) {
      brush.solid(blob(x, y, radius, 0.8 * radius, random, 11), lighter(color, light), 7);
    }
    // Each stroke is 8 wide, so starts from -30 to 24 keep them between -30 and 32.
    for (const _ of times(7)) {
      brush.line(
        `M${between(-30, 24, random())} ${between(-88, -52, random())}q4 -4 8 0`,
        lighter(color, 0.36),
        1.6,
      );
    }
  };

export const pine =
  (needles: string, cap = needles): Prop =>
  (brush, random) => {
    const shade = 0.2 * random();
    brush.shadow(36, 0.26);
    brush.solid(box(-5, -20, 10, 22), darker(wood, 0.3));
    // From the bottom up, so that each tier overlaps the one below: half widths 37, 29.5, 22 and
    // 14.5, set at -16, -36, -56 and -76. Tiers 2 and 3 take the cap colour, and the lower a tier,
    // the more it is darkened.
    for (const tier of times(4)) {
      const half = 37 - 7.5 * tier;
      const skirt = `M0 -40Q${half / 3} -16 ${half} -2Q${half / 2} -3 ${half / 2} 2Q0 -3 0 4Q0 -3 ${-half / 2} 2Q${-half / 2} -3 ${-half} -2Q${-half / 3} -16 0 -40Z`;
      brush.at({ y: -16 - 20 * tier }, () =>
        brush.solid(skirt, darker(tier > 1 ? cap : needles, shade + 0.05 * (3 - tier)), 5),
      );
    }
  };

export const deadTree =
  (color: string): Prop =>
  brush => {
    brush.shadow(26, 0.26);
    brush.limb(
      'M2 -40Q-16 -50 -20 -70l-9 -6m9 6l4 -13M4 -50Q20 -56 26 -76l9 -3M4 -56Q0 -72 6 -90',
      color,
      4.4,
    );
    brush.solid('M-12 2Q-1 -14 -3 -46L8 -60Q6 -14 13 2Z', color);
  };

export const bush =
  (color: string, berries?: string): Prop =>
  (brush, random) => {
    brush.shadow(24, 0.22);
    for (const [x, y] of [
      [-11, -9],
      [11, -9],
      [0, -15],
    ])
      brush.solid(blob(x, y, 14, 11, random), color, 4);
    if (!berries) return;
    for (const _ of times(6))
      brush.flat(oval(between(-18, 18, random()), between(-21, -7, random()), 1.8), berries);
  };

export const rock =
  (color: string, height = 24): Prop =>
  (brush, random) => {
    // For a height of 24 this gives -19.2 to -28.8. The outline and both facets are built from
    // `top` and `peak`, so they meet at any height.
    const top = -height * between(0.8, 1.2, random());
    const peak = between(-7, 5, random());
    brush.shadow(25, 0.26);
    brush.solid(`M-21 0L-17 ${0.6 * top}L${peak} ${top}L13 ${0.82 * top}L21 0Q0 6 -21 0Z`, color, 3);
    brush.flat(`M-21 0L-17 ${0.6 * top}L${peak} ${top}L-4 ${0.5 * top}L-7 3Z`, faint('#171230', 0.2));
    brush.flat(`M${peak} ${top}L13 ${0.82 * top}L10 ${0.58 * top}L-4 ${0.5 * top}Z`, lighter(color, 0.3));
    brush.solid('M13 5l2 -8l8 -2l5 9Z', color, 2);
  };

export const crystals =
  (color: string): Prop =>
  (brush, random) => {
    pool(brush, 60, color, 0.35);
    for (const [x, turn, length] of [
      [-10, -26, 34],
      [11, 24, 30],
      [0, 3, 54],
    ]) {
      const top = -length * between(0.8, 1.2, random());
      brush.at({ x, turn }, () => {
        brush.solid(`M-5 2L-8 ${top + 10}L0 ${top}L8 ${top + 10}L5 2Z`, color, 1);
        brush.flat(`M1 2L1.5 ${top + 11}L0 ${top}L8 ${top + 10}L5 2Z`, faint('#ffffff', 0.4));
      });
    }
  };

export const mushrooms =
  (color: string, glows = false): Prop =>
  brush => {
    if (glows) pool(brush, 42, color);
    for (const [x, scale] of [
      [-5, 1],
      [8, 0.66],
    ]) {
      brush.at({ x, scale }, () => {
        brush.solid(box(-2, -9, 4, 10), '#e8dcc4', 1);
        brush.solid('M-9 -8Q-8 -18 0 -18Q8 -18 9 -8Q0 -5 -9 -8Z', color, 2);
        brush.flat(oval(-3, -13, 1.6) + oval(4, -11.6, 1.2), '#fffbe6');
      });
    }
  };

export const tuft =
  (color: string, blossom?: string): Prop =>
  (brush, random) => {
    for (const blade of times(5)) {
      const [x, y] = [4 * (blade - 2), -between(6, 13, random())];
      brush.flat(
        `M${x / 2 - 1.2} 0Q${x / 2} ${y / 2} ${x} ${y}Q${x / 2 + 1} ${y / 2} ${x / 2 + 1.2} 0Z`,
        color,
      );
      // Blades 0, 2 and 4 bloom, which makes three flowers. The height is drawn before this, so
      // blossoms do not alter the shape of the grass.
      if (!blossom || blade % 2) continue;
      brush.flat(oval(x, y, 2.3), blossom);
      brush.flat(oval(x, y, 0.9), gold);
    }
  };

export const grave =
  (stone: string): Prop =>
  (brush, random) => {
    // The mound is painted outside the turn, so it stays level under the leaning stone.
    brush.solid(oval(0, 5, 18, 7), darker(stone, 0.45), 2);
    brush.at({ turn: between(-9, 9, random()) }, () => {
      brush.solid('M-11 2V-24Q-11 -35 0 -35Q11 -35 11 -24V2Z', stone);
      brush.line('M0 -27V-8M-4 -22H4M-4 -16H4', darker(stone, 0.45), 1.4);
    });
  };

/**
 * Half a turn is enough, for the bone looks the same from either end.
 */
export const bones: Prop = (brush, random) =>
  brush.at({ turn: 180 * random(), alpha: 0.7 }, () => brush.limb('M-7 0H7M-8 -2V2M8 -2V2', '#d8d0bc', 2));

export const coins: Prop = (brush, random) => {
  for (const _ of times(3))
    brush.solid(oval(between(-9, 9, random()), between(-4, 4, random()), 3.4, 2.2), '#c9a24c', 0.8);
};

export const hoard: Prop = (brush, random) => {
  pool(brush, 70, gold, 0.3);
  brush.solid('M-38 2Q-20 -10 -10 -26Q0 -34 10 -24Q22 -8 38 2Q0 12 -38 2Z', '#dfa93c', 5);
  for (const _ of times(16)) {
    const height = random();
    // The higher a coin lies, the less it may stray: at height 0 up to 28 aside, at 0.5 up to 14,
    // so the coins follow the slopes of the heap.
    brush.solid(oval(between(-28, 28, random()) * (1 - height), 2 - 26 * height, 3.6, 2.4), gold, 0.8);
  }
};

export const chest: Prop = brush => {
  brush.shadow(26);
  brush.solid('M-19 2V-20Q-19 -30 -10 -30H10Q19 -30 19 -20V2Z', '#9a4a34');
  brush.limb('M-11 1V-29M11 1V-29M-18 -15H18', gold, 2.4);
  brush.solid(box(-3, -18, 6, 8), gold, 1);
};

/**
 * `x` and `y` are the middle of the light, not a foot; the cord runs 16 above and below it.
 */
export function lantern(brush: Brush, x: number, y: number, light: string): void {
  brush.line(`M${x} ${y - 16}V${y + 16}`, darker(light, 0.6), 1);
  brush.glow(x, y, 38, light, 0.55);
  brush.halo(x, y, 8.4, ['#fffbe6', lighter(light, 0.5), light, light, faint(light, 0)]);
  brush.flat(box(x - 3.4, y - 8.6, 6.8, 2.2) + box(x - 3.4, y + 6.4, 6.8, 2.2), darker(light, 0.7));
}

/** Eaves that swing up at both ends. */
export function roof(brush: Brush, y: number, half: number, color: string): void {
  // `y` is where the roof rests on its posts. Wider roofs rise higher, though less than in
  // proportion: 9.64 for a half width of 26, 18.32 for 88.
  const rise = 6 + 0.14 * half;
  brush.solid(
    `M${-half} ${y - 0.6 * rise}Q${-0.7 * half} ${y - 0.3 * rise} ${-0.55 * half} ${y - rise}H${0.55 * half}Q${0.7 * half} ${y - 0.3 * rise} ${half} ${y - 0.6 * rise}Q${0.85 * half} ${y + 2} ${0.6 * half} ${y + 2}H${-0.6 * half}Q${-0.85 * half} ${y + 2} ${-half} ${y - 0.6 * rise}Z`,
    color,
    3,
  );
  brush.line(`M${-0.55 * half} ${y - rise}H${0.55 * half}`, gold, 1.4);
}

/** The posts of the corridor on the login screen, with their lanterns. */
export const post =
  (color: string, light = lamplight): Prop =>
  brush => {
    pool(brush, 80, light, 0.3);
    brush.shadow(13);
    brush.solid(box(-4, -74, 8, 72), color, 1);
    brush.solid('M-9 2L-7 -8H7L9 2Z', '#8a8796', 2);
    roof(brush, -74, 26, '#3a4260');
    // It hangs to the right, and `seen` mirrors the posts on the right of the road, so along a
    // vista the lanterns of both sides hang towards the road.
    lantern(brush, 16, -55, light);
  };

export const gate =
  (color: string, light = lamplight): Prop =>
  brush => {
    pool(brush, 140, light, 0.3);
    for (const x of [-52, 52]) {
      brush.at({ x }, () => {
        brush.shadow(17);
        brush.solid(box(-6, -108, 12, 104), color, 1);
        brush.solid('M-12 2L-9 -14H9L12 2Z', '#8a8796', 2);
      });
    }
    brush.solid(box(-68, -94, 136, 8), color, 2);
    roof(brush, -108, 88, '#3a4260');
    brush.solid(box(-26, -134, 52, 14), color, 2);
    roof(brush, -134, 48, '#3a4260');
    brush.solid(box(-15, -106, 30, 16), '#2a3050', 1);
    brush.line(box(-5.5, -103.5, 11, 11) + box(-2, -100, 4, 4), gold, 1.2);
    // The cords start 16 above -70, at -86, which is the underside of the beam.
    for (const x of [-33, 33]) lantern(brush, x, -70, light);
  };

export const column =
  (stone: string): Prop =>
  (brush, random) => {
    const top = -between(50, 100, random());
    brush.shadow(26);
    brush.solid(box(-19, -10, 38, 13), stone);
    // The steps of the broken top add up to 26, from -13 to 13, the width of the shaft; change one
    // and the right side moves with it.
    brush.solid(`M-13 -9V${top}l8 -6l6 7l12 -4V-9Q0 -4 -13 -9Z`, stone, 2);
    brush.line(`M-6 -12V${top + 6}M1 -11V${top + 8}M7 -12V${top + 6}`, faint('#171230', 0.22), 2);
  };

export const brazier =
  (fire: string): Prop =>
  brush => {
    pool(brush, 110, fire);
    brush.shadow(14);
    brush.solid('M-10 2L-4 -6V-22H4V-6L10 2Z', '#4a4658', 1.6);
    // Before the bowl, whose rim at -32 then covers whatever part of the flame dips below it.
    flame(brush, 0, -37, 13, fire);
    brush.solid('M-14 -32H14Q12 -20 0 -20Q-12 -20 -14 -32Z', '#5d586e');
  };

export const campfire: Prop = brush => {
  pool(brush, 130, '#ff9a4a', 0.7);
  brush.limb('M-14 1L12 -6M14 1L-12 -6', darker(wood, 0.2), 4.6);
  // The largest flame comes last, in front of the others. Half the size goes into its y, which
  // gives -11 for 14 and -8.5 for 9.
  for (const [x, size] of [
    [-6, 9],
    [7, 10],
    [0, 14],
  ])
    flame(brush, x, -4 - size / 2, size, '#ff7a2e');
  for (const x of [-18, -8, 3, 14]) brush.solid(oval(x + 2, 4, 5, 3.4), '#7a7684', 1.4);
};

export const tent =
  (cloth: string): Prop =>
  brush => {
    brush.shadow(62);
    brush.limb('M0 -60V-84', wood, 2);
    brush.solid('M1 -84L20 -79L1 -73Z', '#d8433a', 1);
    brush.solid('M-54 2Q-22 -26 0 -66Q22 -26 54 2Q0 9 -54 2Z', cloth, 4);
    brush.line('M0 -64Q-12 -26 -32 3M0 -64Q12 -26 32 3', darker(cloth, 0.25), 2);
    brush.fade('M-16 5Q-4 -14 0 -42Q4 -14 16 5Z', ['#5a3020', lamplight]);
  };

export const stall =
  (cloth: string, wares: string): Prop =>
  brush => {
    brush.shadow(56);
    brush.flat(box(-40, -60, 80, 40), '#3a2626');
    brush.glow(0, -38, 50, lamplight, 0.7);
    brush.limb('M-41 0V-62M41 0V-62', wood, 4);
    // The remainder of -28, 0 and 28 is zero, so those three get `wares`, and the two at -14 and
    // 14 get gold.
    for (const x of [-28, -14, 0, 14, 28])
      brush.solid(`M${x - 2} -38h4v4q8 10 -2 10t-2 -10Z`, x % 28 ? gold : wares, 1.6);
    brush.solid(box(-45, -24, 90, 25), wood);
    brush.line('M-44 -12H44', darker(wood, 0.4));
    // The awning widens from 84 at the top to 105 at the hem, in seven stripes of 12 and 15. Even
    // stripes take the cloth's colour, so both ends match.
    for (const stripe of times(7)) {
      const [top, low] = [12 * stripe - 42, 15 * stripe - 52.5];
      brush.solid(`M${top} -80h12L${low + 15} -58q-7.5 10 -15 0Z`, stripe % 2 ? '#f4e8cc' : cloth, 2);
    }
    lantern(brush, 53, -44, lamplight);
  };

export const target: Prop = brush => {
  brush.shadow(20);
  brush.limb('M-13 0L0 -50L13 0', wood, 3.4);
  brush.solid(oval(0, -34, 19), '#e0bc6a');
  // From the largest ring to the smallest, as each covers part of the one before. `as const` keeps
  // number and colour apart for the type checker.
  for (const [radius, color] of [
    [14, '#d8433a'],
    [9, '#fff4e0'],
    [4.4, '#d8433a'],
  ] as const)
    brush.flat(oval(0, -34, radius), color);
};
