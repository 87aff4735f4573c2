// The body that everybody on two legs shares.
import { type Brush, darker, INK, oval, type Point } from '../brush';
import type { Pose } from './poses';

export interface Body {
  skin: string;
  sleeves: string;
  legs: string;
  boots: string;
  /** Width of arms and legs. */
  girth?: number;
  /** From the belt at y = -18 to the shoulders at -33. */
  torso(brush: Brush, pose: Pose): void;
  /** About its own middle, with a radius of 13. */
  head(brush: Brush, pose: Pose): void;
  /** A cape, wings, a sack. */
  back?(brush: Brush, pose: Pose): void;
}

export interface Hand {
  at: Point;
  /** Paints what it holds, with the grip at the origin. */
  holds?(): void;
}

/**
 * Both garments share the shoulders at -33; the tunic's hem hangs from -12, the robe's from -6, so
 * it hides more of the legs.
 */
export const TUNIC = 'M-7 -33Q0 -36 7 -33Q10 -24 11 -12Q0 -8 -11 -12Q-10 -24 -7 -33Z';
export const ROBE = 'M-7 -33Q0 -36 7 -33Q10 -20 13 -6Q0 -2 -14 -6Q-10 -20 -7 -33Z';

export function belt(brush: Brush, color: string, buckle = '#f0c65a'): void {
  brush.solid('M-10 -21Q0 -18 10 -21L10.4 -17Q0 -14 -10.4 -17Z', color, 1);
  brush.solid(oval(3, -17.6, 2.2), buckle, 0.8);
}

export function cape(brush: Brush, color: string, { time, lift, strike }: Pose): void {
  // Walking and a forward blow both push the hem back, to the left: at time 0.25 and strike 1 flap
  // is 2 - 3 = -1, and its corner lies at x = -20.
  const flap = 2 * Math.sin(time * 2 * Math.PI) - 3 * Math.abs(lift) - 3 * Math.max(strike, 0);
  brush.solid(`M-2 -35Q-13 -32 ${flap - 19} -9Q-12 -4 2 -9Z`, color, 3);
}

export function eye(brush: Brush, x: number, y: number, iris: string, radius = 2.2): void {
  brush.flat(oval(x, y, radius, 1.35 * radius), INK);
  brush.flat(oval(x, y + 0.45 * radius, 0.68 * radius), iris);
  brush.flat(oval(x + 0.25 * radius, y - 0.55 * radius, 0.42 * radius), '#ffffff');
}

function leg(brush: Brush, { legs, boots, girth = 5 }: Body, side: 1 | -1, { step, lift, bob }: Pose): void {
  const shade = side === 1 ? 0 : 0.2;
  // Side 1 is the near leg. At step 0 the feet are at -3 and 3, at step 1 at 4 and -4: they have
  // passed each other.
  const x = -side * 3 + side * step * 7;
  const y = -4 * Math.max(0, side * lift);
  // Only the hip follows the bob; the foot stays put, so the leg stretches and shortens.
  brush.limb(`M${-side * 3} ${-15 - bob}L${x} ${y - 4}`, darker(legs, shade), girth);
  brush.at({ x, y, scale: Math.max(0.8, girth / 5) }, () =>
    brush.solid('M-3.4 -6H3Q3 -4 5 -3.5Q7 -2.5 6 0H-3.4Z', darker(boots, shade), 1.2),
  );
}

function arm(brush: Brush, { sleeves, skin, girth = 5 }: Body, [x, y]: Point, { at, holds }: Hand): void {
  // The bend lies 3 below and 1 behind the midpoint, so the elbow sags. `at` turns into "x,y"
  // within the path.
  brush.limb(`M${x} ${y}Q${(x + at[0]) / 2 - 1} ${(y + at[1]) / 2 + 3} ${at}`, sleeves, girth * 0.92);
  brush.at({ x: at[0], y: at[1] }, () => {
    // Before the fist, so that the hand closes over the grip.
    holds?.();
    brush.solid(oval(0, 0, 1.4 + 0.32 * girth), skin, 1);
  });
}

/** `front` is the hand that is held towards the enemy. */
export function paintBody(brush: Brush, body: Body, pose: Pose, front: Hand, rear: Hand): void {
  const { bob, strike, lift } = pose;
  const lean = 2.5 * strike + Math.abs(lift);
  // Moves whatever rides on the hips. The arms are painted outside it, so they add lean and bob to
  // their shoulders themselves, and the hands stay exactly where `front` and `rear` put them.
  const upper = (paint: () => void) => brush.at({ y: -bob, turn: 1.6 * lean }, paint);
  // From here on the order is the depth: back, far leg, near leg, torso, rear arm, head, front
  // arm.
  upper(() => body.back?.(brush, pose));
  leg(brush, body, -1, pose);
  leg(brush, body, 1, pose);
  upper(() => body.torso(brush, pose));
  arm(brush, body, [lean - 6, -30 - bob], rear);
  upper(() => brush.at({ x: 1, y: -45 - 0.4 * bob }, () => body.head(brush, pose)));
  arm(brush, body, [lean + 6, -29 - bob], front);
}
