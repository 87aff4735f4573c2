import { logError } from '../../../framework/callbacks';
import { isDue } from '../../consts';

/** A step, and the seconds from the start of its set after which it runs. */
export type Instruction = readonly [delay: number, closure: () => void];

/** Steps that count their time from one moment. */
class InstructionSet {
  private sec = 0;
  private readonly instructions: Instruction[];

  constructor(instructions: readonly Instruction[]) {
    this.instructions = [...instructions].sort(([a], [b]) => a - b);
  }

  get isEmpty(): boolean {
    return this.instructions.length === 0;
  }

  step(dt: number): void {
    this.sec += dt;
    while (!this.isEmpty && isDue(this.sec, this.instructions[0][0])) {
      const [[, closure]] = this.instructions.splice(0, 1);
      try {
        closure();
      } catch (error) {
        logError(error);
      }
    }
  }
}

/** What a fighter is going to do, in battle time. It leaves the battle with him. */
export class InstructionQueue {
  private sets: InstructionSet[] = [];

  /** Steps with the same delay run in the order given. What a step adds begins to count in the next frame. */
  add(...instructions: Instruction[]): void {
    this.sets.push(new InstructionSet(instructions));
  }

  step(dt: number): void {
    const count = this.sets.length;
    let ended = false;
    for (let index = 0; index < count; index++) {
      this.sets[index].step(dt);
      ended ||= this.sets[index].isEmpty;
    }
    if (ended) this.sets = this.sets.filter(set => !set.isEmpty);
  }
}
