/*
 * Two activities, each with a sort number equal to its own key.
 */
import type { Source } from '../../tools/tables/sources';

export const activity_config: Source<'activity_config'> = { 1: { sort: 1 }, 2: { sort: 2 } };
