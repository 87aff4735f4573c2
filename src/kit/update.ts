import { Logger } from '../framework/logger';

export interface Mover {
  /** One frame of movement. */
  move(seconds: number): void;
}

/** What moves, in the order in which a frame moves it. */
export const movers = {
  transitions: new Set<Mover>(),
  clips: new Set<Mover>(),
  scrolling: new Set<Mover>(),
  building: new Set<Mover>(),
};

function moveAll(group: Set<Mover>, seconds: number): void {
  if (group.size === 0) return;
  // What begins to move in this frame moves from the next one on.
  for (const mover of [...group]) {
    if (!group.has(mover)) continue;
    try {
      mover.move(seconds);
    } catch (error) {
      Logger.error('A movement failed', error);
    }
  }
}

export const kit = {
  /** One frame, before drawing. What rests is in no group and costs nothing. */
  update(seconds: number): void {
    moveAll(movers.transitions, seconds);
    moveAll(movers.clips, seconds);
    moveAll(movers.scrolling, seconds);
    moveAll(movers.building, seconds);
  },
};
