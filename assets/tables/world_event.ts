import type { Source } from '../../tools/tables/sources';

/** Shares of the monsters of a wave, by rank: most waves have eight. */
const waves: Source<'world_event'> = {
  1: { npc_rare1: [0.75, 1.125] },
  2: { npc_rare1: [0.5], npc_rare2: [0.25] },
  3: { npc_rare1: [3 / 8], npc_rare3: [1 / 8] },
  4: { npc_rare1: [2 / 8], npc_rare3: [1 / 8] },
  // Gold adventure
  5: { npc_rare1: [0.5], npc: [1201], rate_grow: 0.05 },
  // Boss of a stage, of a rift floor
  6: { npc_rare4: [1 / 8] },
  8: { npc_rare5: [1 / 8] },
  // Monsters that come from the edge
  9: { npc_rare1: [0.75], rate_grow: 0.02 },
};

export const world_event: Source<'world_event'> = Object.fromEntries(
  Object.entries(waves).map(([id, wave]) => [id, { cd: 1, ...wave }]),
);
