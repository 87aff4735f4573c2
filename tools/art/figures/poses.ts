// How a figure stands in each frame of its three clips. Figures are painted looking right, with their feet at the origin.
import { type Brush, times, wave } from '../brush';

export interface Pose {
  /** From 0 to 1 through the clip, for what flickers or flaps. */
  time: number;
  /** How far the body is raised. */
  bob: number;
  /** From -1 to 1: the near foot behind or ahead. */
  step: number;
  /** From -1 to 1: the far or the near foot in the air. */
  lift: number;
  /** -1 drawn back, 1 at the blow. */
  strike: number;
}

export type Painter = (brush: Brush, pose: Pose) => void;

const rest: Pose = { time: 0, bob: 0, step: 0, lift: 0, strike: 0 };

export const motions = {
  idle: { ms: 200, poses: times(4).map(frame => ({ ...rest, time: frame / 4, bob: 0.8 * wave(frame / 4) })) },
  walk: {
    ms: 100,
    poses: times(6).map(frame => {
      const time = frame / 6;
      const lift = wave(time + 0.25);
      return { ...rest, time, bob: 2 * Math.abs(lift) - 0.5, step: wave(time), lift };
    }),
  },
  /** The blow lands in the fifth frame, as the table of monsters says. */
  atk: {
    ms: 100,
    poses: [-0.3, -0.8, -1, 0.4, 1, 0.45].map((strike, frame) => ({
      ...rest,
      time: frame / 6,
      bob: -Math.max(strike, 0),
      step: 0.7 * Math.abs(strike),
      strike,
    })),
  },
} satisfies Record<string, { ms: number; poses: Pose[] }>;
