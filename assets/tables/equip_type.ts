/*
 * Describes equipment types by the number that equip_config derives from piece ids. A type lists
 * the positions it fits, and the first of them also supplies the position's name and number;
 * careers, two-handedness and bans come as extras.
 */
import type { Source } from '../../tools/tables/sources';

type Type = Source<'equip_type'>[string];

const HUNTER = [2];
const MAGE = [3];

/** Names of the positions by number. */
const positions = [
  '',
  '主手',
  '副手',
  '头盔',
  '护肩',
  '胸甲',
  '腰带',
  '护腿',
  '靴子',
  '护腕',
  '手套',
  '戒指',
  '戒指',
  '项链',
];

/**
 * The tuple type demands at least one position, because pos[0] picks the name: [11, 12] gives '戒指'
 * and 11. The empty first entry of positions lets the numbers start at 1.
 */
const type = (name: string, pos: readonly [number, ...number[]], more: Type = {}): Type => ({
  name,
  posName: positions[pos[0]],
  posNameNu: pos[0],
  pos,
  ...more,
});

/** Nothing that the off hand could hold goes beside it. */
const twoHanded: Type = { twohand: 1, ban: [7, 12, 14] };

export const equip_type: Source<'equip_type'> = {
  6: type('魔杖', [1], { clast: MAGE }),
  7: type('暗器', [1, 2], { clast: HUNTER, double: HUNTER }),
  12: type('盾牌', [2]),
  14: type('法球', [2], { clast: MAGE }),
  104: type('法杖', [1], { clast: MAGE, ...twoHanded }),
  105: type('弩', [1], { clast: HUNTER, ...twoHanded }),
  107: type('弓', [1], { clast: HUNTER, ...twoHanded }),

  51: type('头盔', [3]),
  52: type('护肩', [4]),
  53: type('胸甲', [5]),
  54: type('腰带', [6]),
  55: type('护腿', [7]),
  56: type('靴子', [8]),
  57: type('护腕', [9]),
  58: type('手套', [10]),
  59: type('戒指', [11, 12]),
  60: type('项链', [13]),
};
