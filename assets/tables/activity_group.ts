/*
 * One activity group, which holds nothing but the name shown.
 */
import type { Source } from '../../tools/tables/sources';

export const activity_group: Source<'activity_group'> = { 1: { name: '福利活动' } };
