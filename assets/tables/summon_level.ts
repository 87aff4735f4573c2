import type { Source } from '../../tools/tables/sources';
import { numbered } from './shared/rules';

export const summon_level: Source<'summon_level'> = numbered(100, level => ({ dmg: level }));
