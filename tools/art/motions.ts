// How a silhouette moves in a clip. Lengths are shares of the picture's size, angles degrees clockwise; a figure
// looks left, so it steps and leans towards negative x.
import type { Move } from '../../src/kit/packages/format';

export interface Pose {
  x?: number;
  y?: number;
  scaleX?: number;
  scaleY?: number;
  turn?: number;
  alpha?: number;
  /** Turn of the weapon alone. */
  swing?: number;
  /** How far the feet are apart, from -1 to 1. */
  step?: number;
}

export interface Motion {
  frames: number;
  ms: number;
  /** Figures turn and stretch about their feet, effects about their middle. */
  pivot: 'foot' | 'middle';
  /** `time` runs from 0 to 1, without 1 in motions that repeat. */
  pose(time: number): Pose;
  repeats?: true;
}

const wave = (time: number) => Math.sin(time * 2 * Math.PI);
const hop = (time: number) => Math.abs(wave(time));
const smooth = (from: number, to: number, time: number) => {
  const share = Math.min(1, Math.max(0, (time - from) / (to - from)));
  return share * share * (3 - 2 * share);
};

/** Draws back, strikes when three fifths have passed, and comes back. */
const strike = (time: number) =>
  smooth(0.35, 0.6, time) * 1.4 - smooth(0, 0.35, time) * 0.4 - smooth(0.7, 1, time);

export const motions: Record<Move | 'idle' | 'walk' | 'atk', Motion> = {
  idle: {
    frames: 4,
    ms: 200,
    pivot: 'foot',
    repeats: true,
    pose: time => ({ scaleX: 1 - 0.02 * wave(time), scaleY: 1 + 0.03 * wave(time), swing: 4 * wave(time) }),
  },
  walk: {
    frames: 6,
    ms: 100,
    pivot: 'foot',
    repeats: true,
    pose: time => ({
      y: -0.05 * hop(time),
      turn: -5 + 3 * wave(time),
      swing: 8 * wave(time),
      step: wave(time),
    }),
  },
  atk: {
    frames: 6,
    ms: 100,
    pivot: 'foot',
    pose: time => ({
      x: -0.09 * strike(time),
      turn: -11 * strike(time),
      swing: -55 * strike(time),
      step: strike(time),
    }),
  },
  burst: {
    frames: 8,
    ms: 50,
    pivot: 'middle',
    pose: time => {
      const scale = 0.35 + 0.65 * smooth(-0.5, 0.7, time);
      return { scaleX: scale, scaleY: scale, alpha: 1 - smooth(0.45, 1.1, time) };
    },
  },
  rise: {
    frames: 10,
    ms: 60,
    pivot: 'middle',
    pose: time => ({
      y: 0.2 - 0.35 * time,
      scaleX: 0.8,
      scaleY: 0.8,
      alpha: smooth(-0.2, 0.2, time) - smooth(0.6, 1.1, time),
    }),
  },
  spin: { frames: 8, ms: 50, pivot: 'middle', repeats: true, pose: time => ({ turn: 360 * time }) },
  fly: {
    frames: 4,
    ms: 50,
    pivot: 'middle',
    repeats: true,
    pose: time => ({ scaleX: 1 + 0.06 * wave(time), scaleY: 1 - 0.06 * wave(time) }),
  },
};
