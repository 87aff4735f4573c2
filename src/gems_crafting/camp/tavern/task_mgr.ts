/*
 * Holds one Task object per id and passes each message to it.
 */
import type { CampTask } from '../../../messages/camp_pb';
import { Task } from './task';

/** The tasks of the tavern. They come and change, and never go. */
export class TaskMgr {
  private readonly tasks = new Map<number, Task>();

  updateTask(message: CampTask): void {
    // A known task is updated in place, so cells bound to it keep following the same object; only
    // a new id makes a Task.
    const task = this.getTask(message.Id) ?? new Task(message.Id);
    this.tasks.set(task.id, task);
    task.update(message);
  }

  getTask(id: number): Task | undefined {
    return this.tasks.get(id);
  }

  getAllTasks(): Task[] {
    return [...this.tasks.values()].sort((a, b) => a.id - b.id);
  }

  get hintTypes(): number[] {
    return this.getAllTasks().map(task => task.hintType);
  }
}
