import type { Target } from './survey';

/** The share of moves that are made by chance alone. */
const WHIM = 0.15;
/** What is left of a thing's appeal one move away from it. */
const FADING = 0.8;
/** The higher, the more surely the most appealing target is chosen. */
const GREED = 10;

interface Memory {
  uses: number;
  /** What was in reach after its last use. */
  ledTo: readonly Memory[];
  /** 1 while it is untried; later what little novelty it has left, or what lies behind it. */
  appeal: number;
}

/** Chooses by chance, but rather what has been tried least, and the ways that lead there. */
export class Curiosity {
  private readonly memories = new Map<string, Memory>();
  private last: Memory | null = null;

  constructor(private readonly random: () => number) {}

  choose(targets: readonly Target[]): Target {
    const inReach = targets.map(({ path }) => this.memoryOf(path));
    if (this.last) this.last.ledTo = inReach;
    this.reconsider();
    const greed = this.random() < WHIM ? 0 : GREED;
    const index = this.draw(inReach.map(({ appeal }) => appeal ** greed));
    this.last = inReach[index];
    this.last.uses++;
    return targets[index];
  }

  private memoryOf(path: string): Memory {
    const memory = this.memories.get(path) ?? { uses: 0, ledTo: [], appeal: 1 };
    this.memories.set(path, memory);
    return memory;
  }

  /** Each time the appeal of a thing spreads at least one move further. */
  private reconsider(): void {
    for (const memory of this.memories.values()) {
      const behind = memory.ledTo.reduce((most, { appeal }) => Math.max(most, appeal), 0);
      memory.appeal = Math.max(1 / (1 + memory.uses) ** 3, FADING * behind);
    }
  }

  private draw(weights: readonly number[]): number {
    let rest = this.random() * weights.reduce((sum, weight) => sum + weight);
    for (const [index, weight] of weights.entries()) {
      rest -= weight;
      if (rest < 0) return index;
    }
    return 0;
  }
}
