import type { Target } from './survey';

interface Memory {
  uses: number;
  /** What was seen for the first time after this one was used. */
  readonly ledTo: Memory[];
}

/** Chooses by chance, but rather what has not been tried, and the ways that lead there. */
export class Curiosity {
  private readonly memories = new Map<string, Memory>();
  private last: Memory | null = null;

  constructor(private readonly random: () => number) {}

  choose(targets: readonly Target[]): Target {
    const memories = targets.map(({ path }) => this.memoryOf(path));
    const weights = memories.map(pull);
    let rest = this.random() * weights.reduce((sum, weight) => sum + weight);
    let index = 0;
    for (; index < targets.length - 1 && rest >= weights[index]; index++) rest -= weights[index];
    this.last = memories[index];
    this.last.uses++;
    return targets[index];
  }

  private memoryOf(path: string): Memory {
    const known = this.memories.get(path);
    if (known) return known;
    const memory = { uses: 0, ledTo: [] };
    this.memories.set(path, memory);
    this.last?.ledTo.push(memory);
    return memory;
  }
}

/** What lies behind it may have gone for good, so that pull fades too, only more slowly. */
function pull(memory: Memory): number {
  const weariness = 1 + memory.uses;
  return 1 / weariness ** 2 + (0.1 * Math.min(untriedBehind(memory), 5)) / weariness;
}

function untriedBehind({ ledTo }: Memory): number {
  return ledTo.reduce((sum, next) => sum + (next.uses === 0 ? 1 : untriedBehind(next)), 0);
}
