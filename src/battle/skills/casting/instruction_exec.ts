import type { CombatUnit } from '../../fighters/combat_unit';
import { System } from '../../world/component';
import { InstructionComponent } from '../../world/stores';
import type { Instruction } from './instruction_queue';

/** Runs the steps of casts as their time comes. */
export class InstructionExec extends System {
  step(dt: number): void {
    this.world.getComponent(InstructionComponent).forEach(queue => {
      queue.step(dt);
    });
  }
}

/** Puts steps on a fighter's queue. Those whose time comes after he has left the battle are dropped. */
export function schedule(unit: CombatUnit, ...instructions: Instruction[]): void {
  unit.liveEntity?.getComData(InstructionComponent)?.add(...instructions);
}
