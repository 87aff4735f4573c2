// Skills that only put a lasting effect on their owner, each with the status that carries the effect.

type Change = readonly string[];

export interface Passive {
  readonly name: string;
  readonly desc: string;
  readonly changes: readonly Change[];
}

/** Raises a property by a fixed value. */
const add = (property: string, value: number, sub = '0'): Change => [
  property,
  sub,
  '0',
  '',
  '',
  `${value}`,
  '0',
];

/** Raises a property by a value for each level of the owner. */
const addByLevel = (property: string, value: number): Change => [
  property,
  '0',
  '1',
  'LVL',
  '',
  `${value}`,
  '0',
];

/** Raises a property by a value for each point or level that the skill itself has. */
const addByPoint = (skill: number, property: string, value: number, sub = '0'): Change => [
  property,
  sub,
  '1',
  'SK_LEVEL',
  `${skill}`,
  `${value}`,
  '0',
];

const passive = (name: string, desc: string, ...changes: Change[]): Passive => ({ name, desc, changes });

/** What one point of a sub-skill does to its main skill, by the property that it raises. */
const refinements: Record<string, (perPoint: number) => string> = {
  SK_DMG_RATE: n => `伤害倍率提高{$sklv*${n * 100}}%`,
  SK_RCR: n => `消耗降低{$sklv*${n * 100}}%`,
  SK_APS: n => `施放速度提高{$sklv*${n * 100}}%`,
  SK_CD: n => `冷却时间缩短{$sklv*${-n}}秒`,
  SK_CHC: n => `暴击几率提高{$sklv*${n * 100}}%`,
  SK_CHD: n => `暴击伤害提高{$sklv*${n * 100}}%`,
  SK_TCNT: n => `攻击目标增加{$sklv*${n}}个`,
  SK_BREP: n => `弹射次数增加{$sklv*${n}}次`,
};

type Place = readonly [name: string, property: string, perPoint: number, desc?: string];

/** Two places in each of three layers; the place stands in the last digit, the layer in the one before. */
const trees: Record<number, readonly (readonly [Place, Place])[]> = {
  21000: [
    [
      ['锐利箭簇', 'SK_DMG_RATE', 0.03],
      ['凝神', 'SK_RSP', 0.4, '射击时每秒额外回复{$sklv*0.4}点专注'],
    ],
    [
      ['轻弦', 'SK_APS', 0.02],
      ['鹰眼', 'SK_CHC', 0.01],
    ],
    [
      ['分光箭', 'SK_TCNT', 1],
      ['致命一击', 'SK_CHD', 0.2],
    ],
  ],
  22000: [
    [
      ['重箭', 'SK_DMG_RATE', 0.03],
      ['巧劲', 'SK_RCR', 0.04],
    ],
    [
      ['快手', 'SK_CD', -0.1],
      ['寻隙', 'SK_CHC', 0.01],
    ],
    [
      ['满弓', 'SK_TCNT', 2, '箭矢增加{$sklv*2}支'],
      ['穿心', 'SK_CHD', 0.2],
    ],
  ],
  23000: [
    [
      ['烈性火药', 'SK_DMG_RATE', 0.05],
      ['精简配方', 'SK_RCR', 0.04],
    ],
    [
      ['速燃引信', 'SK_CD', -0.1],
      ['火星', 'SK_CHC', 0.01],
    ],
    [
      ['扩散爆炸', 'SK_SIZE', 28, '爆炸范围扩大40%'],
      ['爆燃', 'SK_CHD', 0.2],
    ],
  ],
  31000: [
    [
      ['奥能充盈', 'SK_DMG_RATE', 0.03],
      ['法力回流', 'SK_RSP', 0.6, '攻击时每秒额外回复{$sklv*0.6}点法力'],
    ],
    [
      ['疾咏', 'SK_APS', 0.02],
      ['奥术洞察', 'SK_CHC', 0.01],
    ],
    [
      ['分裂弹', 'SK_TCNT', 1],
      ['奥能迸发', 'SK_CHD', 0.2],
    ],
  ],
  32000: [
    [
      ['炽热', 'SK_DMG_RATE', 0.05],
      ['余温', 'SK_RCR', 0.04],
    ],
    [
      ['连珠火', 'SK_CD', -0.1],
      ['灼眼', 'SK_CHC', 0.01],
    ],
    [
      ['烈焰蔓延', 'SK_SIZE', 24, '爆炸范围扩大40%'],
      ['焚心', 'SK_CHD', 0.2],
    ],
  ],
  33000: [
    [
      ['高压', 'SK_DMG_RATE', 0.04],
      ['静电', 'SK_RCR', 0.04],
    ],
    [
      ['蓄电', 'SK_CD', -0.1],
      ['雷鸣', 'SK_CHC', 0.01],
    ],
    [
      ['长链', 'SK_BREP', 1],
      ['天雷', 'SK_CHD', 0.2],
    ],
  ],
};

export interface SubSkill extends Passive {
  readonly main: number;
  readonly layer: number;
}

function subSkill(
  main: number,
  layer: number,
  place: number,
  [name, property, perPoint, desc]: Place,
): [number, SubSkill] {
  const id = main + 10 * layer + place;
  const text = desc ?? refinements[property]?.(perPoint) ?? '';
  return [id, { main, layer, ...passive(name, text, addByPoint(id, property, perPoint, `${main}`)) }];
}

/** Sub-skills by id. */
export const subSkills: Record<number, SubSkill> = Object.fromEntries(
  Object.entries(trees).flatMap(([main, layers]) =>
    layers.flatMap((places, i) => places.map((place, j) => subSkill(Number(main), i + 1, j + 1, place))),
  ),
);

export const passives: Record<number, Passive> = {
  // Affixes of monsters
  60010: passive('迅捷', '移动速度提高30%', add('MOI', 0.3)),
  60020: passive('狂暴', '攻击速度提高30%', add('ASI', 0.3)),
  60030: passive('坚甲', '护甲大幅提高', addByLevel('AMR', 20)),
  60040: passive('抗魔', '元素抗性大幅提高', addByLevel('EDR', 20)),
  60050: passive('荆棘', '受到攻击时反弹伤害', addByLevel('TRS', 0.5)),

  // Equipment sets
  71020: passive('猎手之怒', '造成的伤害提高8%', add('DMI', 0.08)),
  71040: passive('猎手之速', '攻击速度提高15%', add('ASI', 0.15)),
  72020: passive('贤者之怒', '造成的伤害提高8%', add('DMI', 0.08)),
  72040: passive('贤者之思', '技能冷却速度提高15%', add('CDR', 0.15)),

  // Blessings of the dungeon adventure
  74010: passive('力量祝福', '造成的伤害提高{$sklv*5}%', addByPoint(74010, 'DMI', 0.05)),
  74020: passive('生命祝福', '生命上限提高{$sklv*6}%', addByPoint(74020, 'HPI', 0.06)),
  74030: passive('迅捷祝福', '攻击速度提高{$sklv*4}%', addByPoint(74030, 'ASI', 0.04)),
  74040: passive('锐眼祝福', '暴击几率提高{$value}%', add('CHC', 0.08)),
  74050: passive('护体祝福', '受到的伤害降低{$value}%', add('DMR', 0.1)),

  // Blessings of the rift
  75010: passive('幽域之力', '造成的伤害提高20%', add('DMI', 0.2)),
  75020: passive('幽域之壁', '受到的伤害降低15%', add('DMR', 0.15)),
  75030: passive('幽域之风', '移动速度提高20%，攻击速度提高10%', add('MOI', 0.2), add('ASI', 0.1)),
  75040: passive('幽域之眼', '暴击几率提高10%', add('CHC', 0.1)),
  75050: passive('幽域之思', '技能冷却速度提高25%', add('CDR', 0.25)),

  // Affixes of equipment and gems
  76030: passive('专注', '暴击几率提高5%，造成的伤害提高20%', add('CHC', 0.05), add('DMI', 0.2)),
  77010: passive('晶辉', '宝石每级使造成的伤害提高0.5%', addByPoint(77010, 'DMI', 0.005)),
};
