/*
 * The bonuses are skill ids that shared/passives defines, such as 71020.
 */
import type { Source } from '../../tools/tables/sources';

export const equip_set: Source<'equip_set'> = {
  1: { name: '猎手的征途', set2: [71020], set4: [71040] },
  2: { name: '贤者的沉思', set2: [72020], set4: [72040] },
};
