// The reward tables, each under the id that others name it by.
import type { Source } from '../../tools/tables/sources';
import { numbered } from './shared/rules';

type Entry = Source<'info_reward'>[string];

const CERTAIN = 10000;

const entry = (type: string, id: string | number, amount = 1, odds = CERTAIN): Entry => ({
  type,
  item: `${id}`,
  amount: [amount],
  show: 1,
  odds,
});

const item = (id: string, amount = 1, percent = 100) => entry('item', id, amount, 100 * percent);
/** Shown among the possible drops, but given by another rule. */
const shownEquip = (rarity: number) => entry('randomEquip', rarity, 1, 0);

const table = (...entries: Entry[]): Source<'info_reward'> =>
  Object.fromEntries(entries.map((row, i) => [i + 1, row]));

/** The last wave of a stage. */
const stage = (...more: Entry[]) =>
  table(
    item('CL0002', 1, 50),
    item('CL0001', 1, 50),
    item('CL0011', 1, 30),
    item('BX0003', 1, 8),
    ...more,
    ...[2, 3, 4, 5].map(shownEquip),
  );

/** An hour of exploration. */
const exploration = numbered(5, level =>
  table(
    entry('resource', 1, 600 * level),
    entry('resource', 100, 100 * level),
    entry('resource', 105, 20 * level),
  ),
);

export const info_reward: Record<string, Source<'info_reward'>> = {
  101: stage(),
  102: stage(),
  103: stage(item('BX0004', 1, 3)),
  104: stage(item('BX0004', 1, 3)),

  ...Object.fromEntries(
    Object.entries(exploration).map(([level, rewards]) => [200 + Number(level), rewards]),
  ),

  // Boxes and gifts
  301: table(entry('resource', 1, 2000)),
  302: table(item('CL0001', 5), item('CL0002', 5)),
  303: table(entry('randomGem', 1), entry('randomGem', 3, 1, 2000)),
  304: table(entry('randomGem', 3)),
  305: table(entry('randomGem', 5)),
  306: table(entry('randomEquip', 4, 2), item('BX0004')),
  307: table(item('BX0001', 5), item('BX0003', 2), item('CL0001', 10)),
  308: table(item('BX0001'), item('CL0002', 2)),
  309: table(item('BX0004'), item('BX0002', 2), item('BX0001', 2)),

  // Gold adventure: what all of its waves bring together
  401: table(entry('resource', 1, 80000, 0)),
  // Rift
  410: table(item('CL0011', 2), item('BX0004', 1, 20), shownEquip(5)),
};
