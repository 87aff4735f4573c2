// The steps of a transition in the form in which they are played. Made once for each item.
import { type Ease, eases } from '../../framework/tweens';
import type { Step, TransitionFile } from '../packages/format';
import { parseColor } from '../packages/line_reader';

export type Way = 'xy' | 'size' | 'scale' | 'alpha' | 'rotate' | 'color' | 'frame';

/** Numbers that run from one set to another; without `from` they start where they stand. */
export interface Change {
  readonly way: Way;
  readonly from: readonly number[] | null;
  readonly to: readonly number[];
}

export interface StepPlan {
  /** Name of the child; the component itself when empty. */
  readonly of: string;
  readonly at: number;
  readonly length: number;
  readonly ease: (part: number) => number;
  readonly label: string;
  readonly changes: readonly Change[];
  /** What is done once, when the step begins. */
  readonly acts: Pick<Step, 'show' | 'text' | 'icon' | 'play' | 'sound'>;
}

export interface TransitionPlan {
  readonly name: string;
  readonly auto: boolean;
  readonly times: number;
  readonly duration: number;
  readonly steps: readonly StepPlan[];
}

const ways: readonly Way[] = ['xy', 'size', 'scale', 'alpha', 'rotate', 'color', 'frame'];

function numbers(value: unknown): readonly number[] {
  if (typeof value === 'number') return [value];
  if (Array.isArray(value)) return value;
  const color = parseColor(String(value));
  return [color >> 16, (color >> 8) & 0xff, color & 0xff];
}

function planChanges(step: Step): Change[] {
  return ways.flatMap(way => {
    const pair = step[way];
    if (!pair) return [];
    return { way, from: pair[0] === null ? null : numbers(pair[0]), to: numbers(pair[1]) };
  });
}

function planStep(step: Step): StepPlan {
  const { of = '', at = 0, for: length = 0, ease = 'linear' as Ease, label = '' } = step;
  const { show, text, icon, play, sound } = step;
  const acts = { show, text, icon, play, sound };
  return { of, at, length, ease: eases[ease], label, changes: planChanges(step), acts };
}

export function planTransition(name: string, file: TransitionFile): TransitionPlan {
  const steps = file.steps.map(planStep);
  return {
    name,
    auto: file.auto ?? false,
    times: file.times ?? 1,
    duration: Math.max(0, ...steps.map(({ at, length }) => at + length)),
    steps,
  };
}
