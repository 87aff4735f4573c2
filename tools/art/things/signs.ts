// What stands for a part of the game, on tabs, buttons and banners.
import { box, oval } from '../brush';
import { materials, star, type Thing } from './smith';

const { gold, hide, red, wood } = materials;

/**
 * These are spread last into the common table, so a name used here as well as in another group
 * would replace that one.
 */
export const signs: Record<string, Thing> = {
  Target(s, { body, trim }) {
    s.both(() => s.rod('M-8 10L-17 26', wood, 4.4));
    // From the largest to the smallest, or the outer discs would hide the inner ones. Odd places
    // take the trim: 23 and 11 are body, 17 and 5 trim.
    for (const [ring, radius] of [23, 17, 11, 5].entries())
      s.part(oval(0, -3, radius), ring % 2 ? trim : body, 1.5);
    // Moves the origin to the centre of the rings, so the arrow ends exactly there at any turn.
    s.at({ y: -3, turn: 48 }, () => {
      s.both(() => s.part('M0 -19L-5 -24V-32L0 -28Z', gold, 1));
      s.rod('M0 0V-28', wood, 2.4);
    });
  },
  Tent(s, { body, trim }) {
    s.part('M0 -28L15 -24L0 -18Z', red, 1);
    // The foot of the pole, at y -12, vanishes under the tent, which begins at -16.
    s.rod('M0 -27V-12', wood, 2);
    s.part('M0 -16Q-10 8 -28 24H28Q10 8 0 -16Z', body);
    s.both(() => s.part('M0 -16Q-10 8 -28 24H-17Q-6 6 0 -16Z', trim, 1.5));
    s.hollow('M0 0Q-3 14 -10 24H10Q3 14 0 0Z');
    s.brush.glow(0, 19, 9, '#ffb040');
  },
  Cup(s, { body, trim }) {
    s.both(() => s.rod('M-16 -18H-25Q-26 -2 -11 1', body, 3.6));
    s.part('M-4 4H4V13L11 19H-11L-4 13Z', body, 1.5);
    s.part(box(-15, 19, 30, 8), hide, 1.5);
    s.part('M-18 -24H18Q19 5 0 8Q-19 5 -18 -24Z', body);
    s.rod('M-18 -24H18', body, 4);
    s.at({ y: -9 }, () => s.part(star(5, 9.5, 4.4), trim, 1));
  },
  Letter(s, { body, trim }) {
    s.part(box(-27, -19, 54, 38), body);
    s.both(() => s.seam('M-26 18L-6 0', body));
    // The flap covers the inner ends of the two folds, and the seal its tip at y 6.
    s.part('M-27 -19H27L0 6Z', body, 1.5);
    s.bead(0, 4, 7, trim);
  },
  Lantern(s, { body, trim }) {
    s.part('M-2 16H2L5 28H-5Z', body, 1);
    s.rod('M0 -28V-20', trim, 2);
    s.part(oval(0, -3, 24, 18), body);
    // Before the ribs, so that they stay dark against the light.
    s.brush.glow(0, -2, 19, '#ffd070', 0.8);
    s.both(() => s.seam('M-3 -20Q-12 -3 -3 14M-8 -20Q-25 -3 -8 14', body));
    // The two caps hide the ends of the ribs at y -20 and 14.
    for (const y of [-23, 12]) s.part(box(-10, y, 20, 5.5), trim, 1);
  },
};
