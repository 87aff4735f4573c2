import type { Source } from '../../tools/tables/sources';
import { type Passive, passives, subSkills } from './shared/passives';

/** Moments at which a status acts. */
const AFTER_HIT = 4;
const AFTER_CAST = 203;
const EVERY_PERIOD = 999;

const FIRE = 3;
const HEAL = 10;

const carried = (skills: Record<number, Passive>): Source<'status'> =>
  Object.fromEntries(
    Object.entries(skills).map(([id, { name, desc, changes }]) => [
      id,
      { name, desc, trigger_modify: changes },
    ]),
  );

/** A share of its own life that the carrier gets back. */
const heal = (rate: number) => ({
  trigger_action: HEAL,
  trigger_fixed_value: [['1', 'THP', '0', `${rate}`]],
});

export const status: Source<'status'> = {
  ...carried(passives),
  ...carried(subSkills),

  24000: {
    name: '疾风步',
    desc: '攻击速度提高25%，移动速度提高20%',
    icon: 'skill/24000',
    effect: [['haste', '3']],
    du: 8,
    trigger_modify: [
      ['ASI', '0', '0', '', '', '0.25', '0'],
      ['MOI', '0', '0', '', '', '0.2', '0'],
    ],
  },
  34000: {
    name: '法力护盾',
    desc: '吸收受到的伤害',
    icon: 'skill/34000',
    du: 10,
    effect: [['ward', '2']],
    shield_value: [['1', '1', 'THP', '0', '0.2']],
  },
  35000: {
    name: '减速',
    desc: '移动速度降低30%',
    icon: 'skill/35000',
    du: 3,
    type: 2,
    color: '#8fd3ff',
    effect: [['chilled', '3']],
    trigger_modify: [['MOI', '0', '0', '', '', '-0.3', '0']],
  },
  50030: {
    name: '灼烧',
    desc: '每秒受到火焰伤害',
    icon: 'skill/50030',
    du: 4,
    cd: 1,
    type: 2,
    color: '#ff9a6b',
    effect: [['burning', '2']],
    trigger_timing: EVERY_PERIOD,
    trigger_action: FIRE,
    trigger_tar: 1,
    trigger_fixed_value: [['0', 'BDM', '0', '0.15']],
  },
  50070: {
    name: '中毒',
    desc: '每层每秒受到暗影伤害',
    icon: 'skill/15',
    du: 4,
    cd: 1,
    type: 2,
    depth_max: 3,
    repeat_type: 2,
    effect: [['poisoned', '2']],
    trigger_timing: EVERY_PERIOD,
    trigger_action: 5,
    trigger_fixed_value: [['0', 'BDM', '0', '0.05']],
    value_rate: [['1', '2', '50070', '1', '1']],
  },
  50100: {
    name: '战吼',
    desc: '攻击速度提高20%',
    du: 4,
    effect: [['enraged', '2']],
    trigger_modify: [['ASI', '0', '0', '', '', '0.2', '0']],
  },
  60070: {
    name: '不屈',
    trigger_timing: 99,
    trigger_cond: [['100', '60070_1']],
    trigger_modify: [['VAL', '', '0', '', '', '1', '0']],
    trigger_status: [['1', '60070_1', '1', '0']],
  },
  '60070_1': {
    name: '不屈',
    icon: 'skill/34000',
    overwrite: ['debuff'],
    effect: [['revive', '3']],
    effect_play_timing: 3,
  },
  60080: {
    name: '闪现',
    cd: 6,
    trigger_timing: 14,
    trigger_cond: [['102', '0.5']],
    trigger_move: [['1', '7', '100', '0']],
  },
  76040: {
    name: '处决',
    trigger_timing: 7,
    multiple: 1,
    trigger_cond: [['202', '0.35']],
    trigger_modify: [['VAL', '', '4', 'VAL', '', '0.4', '0']],
  },
  76050: {
    name: '回响',
    trigger_timing: 16,
    trigger_cd: [['-1', '0', '', '1']],
    trigger_sp: [['3', '0', '', '0.05', '1']],
  },
  dizzy: { name: '眩晕', desc: '无法行动', icon: 'skill/dizzy', du: 1, type: 2, effect: [['stunned', '1']] },
  10800120: { name: '稳固', desc: '不会被击退或拉动' },

  74060: { name: '回春祝福', desc: '持续回复生命', cd: 1, trigger_timing: EVERY_PERIOD, ...heal(0.005) },
  76010: {
    name: '连射',
    desc: '施放技能后有15%几率再次施放',
    trigger_timing: AFTER_CAST,
    trigger_odd: [['0', '', '1500']],
    trigger_cond: [['10']],
    trigger_skill: [['2', '0', '0']],
  },
  76020: { name: '汲取', desc: '攻击命中时回复2%生命', cd: 1, trigger_timing: AFTER_HIT, ...heal(0.02) },
};
