import type { Source } from '../../tools/tables/sources';
import { subSkills } from './shared/passives';

/** Points and role level of each layer; the layers of a tree take 11 points. */
const layers = [
  { max: 5, career_level: 3 },
  { max: 5, career_level: 10 },
  { max: 1, career_level: 20 },
];

export const specialize: Source<'specialize'> = Object.fromEntries(
  Object.entries(subSkills).map(([id, { layer }]) => [
    id,
    { skill: Number(id), layer, ...layers[layer - 1] },
  ]),
);
