/*
 * Turns the game's tables into developers' commands that fill a new account with resources, items,
 * equipment and gems.
 */
import { equip_config } from '../../assets/tables/equip_config';
import { gem_config } from '../../assets/tables/gem_config';
import { gem_random_affix } from '../../assets/tables/gem_random_affix';
import { item_config } from '../../assets/tables/item_config';
import { Res } from '../rules/resources';
import type { Past } from './world';

const affixes = Object.keys(gem_random_affix);

/** Somebody to whom every function is open, and who owns some of everything. */
export function latePlayer(career: number): Past {
  // These three get amounts of their own below; whatever else `Res` holds gets 3000.
  const { gold, exp, passPoints, ...smallChange } = Res;
  // Rarities and affixes are dealt in turn by position: with `rare` [2, 3], the entry at index 4
  // gets 2, since 4 % 2 = 0.
  const commands = [
    'pass 60',
    `addres ${gold} 5000000`,
    `addres ${exp} 300000`,
    `addres ${passPoints} 500`,
    ...Object.values(smallChange).map(kind => `addres ${kind} 3000`),
    ...Object.keys(item_config).map(id => `additem ${id} 60`),
    ...Object.entries(equip_config).map(
      ([id, { rare = [1] }], at) => `addequip ${id} 60 ${rare[at % rare.length]}`,
    ),
    ...Object.keys(gem_config).flatMap((id, at) =>
      Array(3).fill(`addgem ${id} ${affixes[at % affixes.length]}`),
    ),
  ];
  return { career, commands };
}
