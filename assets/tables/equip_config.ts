/*
 * Builds the equipment rows from an id, a name and a few traits. The type is read from the id and
 * brings the stats shared by that type and the first affix; ordinary, legendary and ofSet then add
 * the rarity and whatever else sets their kind apart. Each helper returns an object with a single
 * key, and the table spreads them together, so a repeated id would silently replace the earlier
 * row.
 */
import type { Source } from '../../tools/tables/sources';

type Piece = Source<'equip_config'>[string];

const HUNTER = [2];
const MAGE = [3];

/** What every piece of a type has; damage and armour for each level. */
const types: Record<number, Piece> = {
  6: { dmg: 6, aps: 1.1 },
  7: { dmg: 3.2, aps: 1.2 },
  104: { dmg: 7.5, aps: 0.9 },
  105: { dmg: 6.2, aps: 0.7 },
  107: { dmg: 6, aps: 0.9 },
  12: { amr: 10, blc: 0.25, blk: 0.5 },
  14: { dmi: 0.12 },
  51: { amr: 2.5 },
  52: { amr: 2.5 },
  53: { amr: 4 },
  54: { amr: 2 },
  55: { amr: 3 },
  56: { amr: 2 },
  57: { amr: 2 },
  58: { amr: 2 },
};

/** The first affix: the career's main attribute on weapons, orbs and jewellery, vitality on all others. */
const mainAttribute: Piece['affix1'] = [
  [1001, 2],
  [1002, 3],
];
/**
 * Types 59 and 60 have no entry in types, so their pieces get a main attribute but no base stats.
 */
const withMainAttribute = [6, 7, 14, 59, 60, 104, 105, 107];

function piece(id: number, name: string, more: Piece): Source<'equip_config'> {
  // Drops the last two digits: 705 gives 7 and 10501 gives 105. Numbers within a type must stay
  // below 100, or the piece would slip into the next type.
  const type = Math.floor(id / 100);
  const affix1 = withMainAttribute.includes(type) ? mainAttribute : [1003];
  // Later spreads win, so more can override both the affix and the stats of the type. Spreading
  // the undefined of a type without an entry adds nothing.
  return { [id]: { type, name, res: `${id}`, affix1, ...types[type], ...more } };
}

const ordinary = (id: number, name: string) => piece(id, name, { rare: [1, 2, 3, 4] });

const legendary = (id: number, name: string, affix2: number, affix5: number, desc: string) =>
  piece(id, name, { rare: [5], affix2: [affix2], affix5: [affix5], desc });

/**
 * The set is a key of equip_set.
 */
const ofSet = (id: number, name: string, set: number, career: readonly number[]) =>
  piece(id, name, { rare: [5], set, class: career });

export const equip_config: Source<'equip_config'> = {
  ...ordinary(701, '飞刀'),
  ...ordinary(10501, '轻弩'),
  ...ordinary(10701, '猎弓'),
  ...ordinary(601, '橡木魔杖'),
  ...ordinary(10401, '橡木法杖'),
  ...ordinary(1401, '水晶球'),
  ...ordinary(1201, '圆盾'),
  ...ordinary(5101, '皮盔'),
  ...ordinary(5102, '铁盔'),
  ...ordinary(5201, '皮肩'),
  ...ordinary(5202, '铁肩'),
  ...ordinary(5301, '皮甲'),
  ...ordinary(5302, '铁甲'),
  ...ordinary(5401, '皮带'),
  ...ordinary(5402, '铁扣带'),
  ...ordinary(5501, '皮护腿'),
  ...ordinary(5502, '铁护腿'),
  ...ordinary(5601, '皮靴'),
  ...ordinary(5602, '铁靴'),
  ...ordinary(5701, '皮护腕'),
  ...ordinary(5702, '铁护腕'),
  ...ordinary(5801, '皮手套'),
  ...ordinary(5802, '铁手套'),
  ...ordinary(5901, '铜戒指'),
  ...ordinary(5902, '银戒指'),
  ...ordinary(6001, '铜项链'),

  ...legendary(705, '流光飞刀', 1007, 1101, '刀光未散，第二刀已至。'),
  ...legendary(10505, '裂空弩', 1007, 1104, '弩弦响处，云层裂开一线天光。'),
  ...legendary(10705, '长风弓', 1007, 1103, '张弓的人说，他只是替风指了路。'),
  ...legendary(605, '星火魔杖', 1007, 1102, '一点星火，足以照亮回家的路。'),
  ...legendary(10405, '霜语法杖', 1007, 1103, '侧耳细听，霜雪在杖尖低声诵读。'),
  ...legendary(1405, '映月法球', 1011, 1105, '无论昼夜，球中总有一轮满月。'),

  ...ofSet(5105, '猎手头盔', 1, HUNTER),
  ...ofSet(5305, '猎手胸甲', 1, HUNTER),
  ...ofSet(5605, '猎手靴子', 1, HUNTER),
  ...ofSet(5805, '猎手手套', 1, HUNTER),
  ...ofSet(5106, '贤者头盔', 2, MAGE),
  ...ofSet(5306, '贤者胸甲', 2, MAGE),
  ...ofSet(5606, '贤者靴子', 2, MAGE),
  ...ofSet(5806, '贤者手套', 2, MAGE),
};
