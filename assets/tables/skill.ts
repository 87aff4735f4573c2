import type { Source } from '../../tools/tables/sources';
import { type Passive, passives, subSkills } from './shared/passives';

type Skill = Source<'skill'>[string];

const HUNTER = 2;
const MAGE = 3;

/** Damage as a share of that of the main hand. */
const damage = (rate: number) => [['0', 'BDM', '0', `${rate}`]];

const toSelf: Skill = { target_type: 102, effect_res_tar: ['none'] };

/** What a career calls its attacks, and the skills that it casts on itself. */
const schools: Record<number, { attack: string; own: string }> = {
  [HUNTER]: { attack: '射术', own: '生存技巧' },
  [MAGE]: { attack: '元素魔法', own: '咒术' },
};

/** A skill that the player of a career can choose; `stype` and the role level at which it opens. */
function ofCareer(id: number, career: number, stype: number, unlock: number, skill: Skill): Source<'skill'> {
  return {
    [id]: {
      icon: `skill/${id}`,
      group: id / 1000,
      gname: schools[career][skill.target_type === 102 ? 'own' : 'attack'],
      class: career,
      stype,
      unlock,
      ...(skill.target_type === 102 ? {} : { lockTar: 1 }),
      ...skill,
    },
  };
}

/** An attack with the weapon in hand. */
const attack = (name: string, desc: string, hand: string): Skill => ({
  name,
  desc,
  icon: 'skill/10010',
  stype: 1,
  apscd: 1,
  lockTar: 1,
  dmg: [['0', hand, '0', '1']],
});

/** A monster's short jump when its target has come near. */
const leap = (name: string, desc: string, direction: string): Skill => ({
  name,
  desc,
  cd: 12,
  originRange: 160,
  ban_action: 1,
  displacement: [['1', direction, '40', '250']],
  effect_res_tar: ['none'],
});

/** Players see these as places of a tree and as blessings; all others only by what they do. */
const isPictured = (id: string) => id in subSkills || /^7[45]/.test(id);

const lasting = (id: string, { name, desc }: Passive): Skill => ({
  name,
  desc,
  icon: isPictured(id) ? `skill/${id}` : '',
  type: 2,
  ...toSelf,
  self_status: [id],
});

const lastingOnes = (skills: Record<number, Passive>): Source<'skill'> =>
  Object.fromEntries(Object.entries(skills).map(([id, skill]) => [id, lasting(id, skill)]));

export const skill: Source<'skill'> = {
  10010: attack('普通攻击', '以主手武器攻击目标。', 'BDM'),
  10020: attack('副手攻击', '以副手武器攻击目标。', 'ODM'),
  10150: attack('法术攻击', '以法杖凝聚的能量攻击目标。', 'BDM'),

  ...ofCareer(21000, HUNTER, 1, 1, {
    name: '精准射击',
    desc: '瞄准目标要害射出一箭，造成115%伤害，并回复专注。',
    apscd: 1,
    dmg: damage(1.15),
    elemental: 1,
    spadd: [['2', '3']],
    ban_eff_scale: 1,
    effect_res_fly: 'arrow_{1}',
  }),
  ...ofCareer(22000, HUNTER, 2, 2, {
    name: '散射',
    desc: '向前方扇形射出三支箭，每支造成80%伤害并击退敌人，可贯穿一个目标。',
    cost: 20,
    cd: 4,
    dmg: damage(0.8),
    target_cnt: 3,
    rangeType: 2,
    rangeSize: 20,
    spread_ang: 30,
    hits: 2,
    gcd: 2,
    displacement: [['2', '2', '30', '200']],
    ban_indicator: 0,
    effect_res_fly: 'volley',
  }),
  ...ofCareer(23000, HUNTER, 2, 4, {
    name: '爆裂箭',
    desc: '射出绑有火药的箭，对目标及周围敌人造成160%火焰伤害。',
    cost: 25,
    cd: 6,
    dmg: damage(1.6),
    elemental: 3,
    rangeType: 1,
    rangeSize: 70,
    gcd: 2,
    effect_res_fly: 'arrow_{1}',
    effect_res_tar: ['blast'],
  }),
  ...ofCareer(24000, HUNTER, 4, 6, {
    name: '疾风步',
    desc: '回复15%生命，使散射的冷却缩短2秒；8秒内攻击速度提高25%，移动速度提高20%。',
    cost: 15,
    cd: 20,
    ...toSelf,
    self_status: ['24000'],
    heal: [['0', 'THP', '0', '0.15']],
    cddec: [['22000', '2']],
  }),
  ...ofCareer(25000, HUNTER, 3, 10, {
    name: '箭雨',
    desc: '召来四波箭雨，每支落箭对范围内的敌人造成80%伤害。',
    cost: 40,
    cd: 18,
    dmg: damage(0.8),
    target_cnt: 2,
    rangeType: 1,
    rangeSize: 60,
    multi_dis: 90,
    waves: 4,
    interval: 400,
    fly_speed: 1200,
    effect_res_enter: 'rain',
    effect_res_tar: ['rain_hit'],
  }),
  ...ofCareer(26000, HUNTER, 5, 15, {
    name: '召唤猎鹰',
    desc: '召唤一只猎鹰协助战斗，持续20秒。',
    cost: 30,
    cd: 25,
    ...toSelf,
    summon: [['2001', '1', '20']],
  }),

  ...ofCareer(31000, MAGE, 1, 1, {
    name: '奥术弹',
    desc: '射出一枚奥术弹，造成115%奥术伤害，并回复法力。',
    apscd: 1,
    dmg: damage(1.15),
    elemental: 6,
    spadd: [['3', '5']],
    effect_res_fly: 'orb_{1}',
  }),
  ...ofCareer(32000, MAGE, 2, 2, {
    name: '火球术',
    desc: '掷出火球，对目标及周围敌人造成170%火焰伤害。',
    cost: 30,
    cd: 4,
    dmg: damage(1.7),
    elemental: 3,
    rangeType: 1,
    rangeSize: 60,
    gcd: 2,
    ban_indicator: 0,
    effect_res_fly: 'orb_{1}',
    effect_res_tar: ['blaze'],
  }),
  ...ofCareer(33000, MAGE, 2, 4, {
    name: '闪电链',
    desc: '放出闪电，造成130%闪电伤害，并在附近的敌人间弹射两次。',
    cost: 35,
    cd: 5,
    dmg: damage(1.3),
    elemental: 4,
    gcd: 2,
    bounce: ['2', '1', '0.6', '200'],
    effect_res_line: ['line_4'],
  }),
  ...ofCareer(34000, MAGE, 4, 6, {
    name: '法力护盾',
    desc: '回复5%生命，并以法力凝成护盾，吸收相当于生命上限20%的伤害，持续10秒。',
    cost: 40,
    cd: 18,
    ...toSelf,
    self_status: ['34000'],
    heal: [['0', 'THP', '0', '0.05']],
  }),
  ...ofCareer(35000, MAGE, 3, 10, {
    name: '暴风雪',
    desc: '降下四波冰雹，每颗对范围内的敌人造成80%冰霜伤害，并使其减速30%，持续3秒。',
    cost: 70,
    cd: 18,
    dmg: damage(0.8),
    elemental: 2,
    target_cnt: 2,
    rangeType: 1,
    rangeSize: 60,
    multi_dis: 90,
    waves: 4,
    interval: 400,
    tar_status: ['35000'],
    fly_speed: 1000,
    effect_res_enter: 'orb_2',
    effect_res_tar: ['frost'],
  }),
  ...ofCareer(36000, MAGE, 5, 15, {
    name: '召唤元素',
    desc: '召唤一个元素仆从协助战斗，持续20秒。',
    cost: 60,
    cd: 25,
    ...toSelf,
    summon: [['2002', '1', '20']],
  }),

  // Monsters
  50010: {
    name: '重击',
    desc: '猛击目标及其周围，造成180%伤害并将其击退。',
    cd: 8,
    displacement: [['2', '4', '40', '200']],
    dmg: damage(1.8),
    rangeType: 1,
    rangeSize: 60,
    ban_indicator: 0,
    effect_res_tar: ['aoe', '', 'once'],
  },
  50020: {
    name: '冲锋',
    desc: '冲向目标，造成120%伤害并使其眩晕1秒。',
    cd: 12,
    dmg: damage(1.2),
    originRange: 220,
    displacement: [['1', '5', '200', '400']],
    tar_status: ['dizzy'],
  },
  50030: {
    name: '灼烧',
    desc: '点燃目标，造成80%火焰伤害，并在4秒内持续灼烧。',
    cd: 10,
    dmg: damage(0.8),
    elemental: 3,
    tar_status: ['50030'],
  },
  50040: {
    name: '凝视',
    desc: '射出持续的光束，反复造成20%伤害。',
    cd: 14,
    dmg: damage(0.2),
    originRange: 280,
    rangeType: 2,
    rangeSize: 30,
    exec: 3,
    interval: 300,
    effect_res_line: ['gaze'],
    ban_indicator: 0,
  },
  50050: {
    name: '回旋骨刃',
    desc: '掷出三把会飞回的骨刃，各造成40%伤害。',
    cd: 11,
    dmg: damage(0.4),
    originRange: 280,
    target_cnt: 3,
    rangeType: 2,
    rangeSize: 20,
    spread_ang: 45,
    dynamic_return: 1,
    fly_ease: 2,
    effect_res_fly: 'blade',
    ban_indicator: 0,
  },
  50060: {
    name: '熔火陨石',
    desc: '召来三颗陨石，各造成60%火焰伤害。',
    cd: 12,
    dmg: damage(0.6),
    originRange: 300,
    target_cnt: 3,
    rangeType: 1,
    rangeSize: 50,
    multi_dis: 90,
    fly_speed: 900,
    fly_ease: 1,
    effect_res_enter: 'meteor',
    effect_res_tar: ['blast'],
    ban_indicator: 0,
  },
  50070: {
    name: '毒瘴',
    desc: '放出缓慢飘动的毒雾，使沿途的敌人层层中毒。',
    cd: 12,
    dmg: damage(0.1),
    elemental: 5,
    originRange: 280,
    rangeSize: 70,
    fly_speed: 70,
    fly_interval: 500,
    effect_res_fly: 'miasma',
    tar_status: ['50070'],
  },
  50080: {
    name: '藤蔓',
    desc: '将目标拉到身边，造成50%伤害。',
    cd: 15,
    dmg: damage(0.5),
    originRange: 260,
    rangeSize: 40,
    displacement: [['2', '3', '160', '400']],
    effect_res_cast: ['enter', '1'],
    ban_eff_scale: 1,
    effect_res_global: 'vines',
  },
  50090: {
    name: '唤骨',
    desc: '召唤一名骷髅弓手，持续6秒。',
    cd: 20,
    ...toSelf,
    summon: [['1007', '1', '6']],
  },
  50100: {
    name: '战吼',
    desc: '使附近至多三名同伴的攻击速度提高20%，持续4秒。',
    cd: 15,
    target_type: 101,
    target_cnt: 3,
    originRange: 160,
    tar_limit_status: ['50100'],
    tar_status: ['50100'],
    effect_res_tar: ['none'],
  },
  50110: leap('侧跃', '向目标的侧前方跃去。', '6'),
  50120: leap('突进', '向前急冲一小段距离。', '1'),

  ...lastingOnes(passives),
  ...Object.fromEntries(
    Object.entries(subSkills).map(([id, sub]) => [id, { ...lasting(id, sub), parent: sub.main }]),
  ),
  60060: {
    ...lasting('60060', { name: '稳固', desc: '不会被击退或拉动', changes: [] }),
    self_status: ['10800120'],
  },
  60070: lasting('60070', { name: '不屈', desc: '抵挡一次致命伤害', changes: [] }),
  60080: lasting('60080', { name: '闪现', desc: '生命低于一半时，受到伤害会向后闪现', changes: [] }),
  76040: lasting('76040', { name: '处决', desc: '对生命低于35%的敌人伤害提高40%', changes: [] }),
  76050: lasting('76050', { name: '回响', desc: '击杀后冷却缩短1秒并回复5%资源', changes: [] }),
  74060: lasting('74060', { name: '回春祝福', desc: '每10秒回复{$value}%生命', changes: [] }),
  76010: lasting('76010', { name: '连射', desc: '施放技能后有15%几率再次施放', changes: [] }),
  76020: lasting('76020', { name: '汲取', desc: '攻击命中时回复2%生命，每秒最多一次', changes: [] }),
};
