import type { Source } from '../../tools/tables/sources';

const waves: Source<'world_event'> = {
  1: { npc_rare1: [0.75, 1.125] },
  2: { npc_rare1: [0.5], npc_rare2: [0.25] },
  3: { npc_rare1: [0.375], npc_rare3: [0.125] },
  4: { npc_rare1: [0.25], npc_rare3: [0.125] },
  // Gold adventure
  5: { npc_rare1: [0.5], npc: [1201], rate_grow: 0.05 },
  // Boss of a stage, of a rift floor
  6: { npc_rare4: [0.125] },
  8: { npc_rare5: [0.125] },
  // Monsters that come from the edge
  9: { npc_rare1: [0.75], rate_grow: 0.02 },
};

export const world_event: Source<'world_event'> = Object.fromEntries(
  Object.entries(waves).map(([id, wave]) => [id, { cd: 1, ...wave }]),
);
