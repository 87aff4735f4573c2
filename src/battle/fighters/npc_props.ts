// The numbers that monsters and summons have by themselves.
import { Data } from '../../core/config/data';
import type { NpcConfigRow } from '../../core/config/rows';
import type { PropDict } from '../../hero/role/prop_dict';
import { exact } from '../consts';
import type { Monster, Summon } from './monster';

const MONSTER_DODGE = 0.1;
const OWNER_SHARE = 0.75;
const MAX_SUMMON_LEVEL = 100;

export function calcMonsterProps(
  props: PropDict,
  { level, enhance, scale }: Monster,
  conf: NpcConfigRow,
): void {
  const ofLevel = Data.npc_level.get(level);
  const value = (column: 'mhp' | 'dmg' | 'amr' | 'edr', factor: number) =>
    exact(Math.ceil(exact((ofLevel?.[column] ?? 0) * conf[column])) * factor);
  const life = Math.max(1, value('mhp', enhance.mhp));
  props.assign({
    THP: life,
    MHP: life,
    BDM: value('dmg', enhance.bdm),
    AMR: value('amr', enhance.amr),
    EDR: { 0: value('edr', 0.5 * enhance.amr) },
    DGC: MONSTER_DODGE,
    MOV: conf.mov,
    AKR: Math.floor(exact(conf.akr * scale)),
  });
  if (conf.aps > 0) props.setValue('APS', null, conf.aps);
}

/** It has no armour or resistance; speeds and range that its row leaves out are those of its owner. */
export function calcSummonProps(props: PropDict, { owner, level }: Summon, conf: NpcConfigRow): void {
  props.reset().compose(owner.props).setScale(OWNER_SHARE);
  const life = Math.max(1, props.getNumber('THP'));
  props.setValue('EDR', null, {});
  props.assign({
    THP: life,
    MHP: life,
    AMR: 0,
    BDM: Math.max(1, conf.dmg * damageOfLevel(level)) + Math.floor(props.getNumber('BDM')),
    APS: conf.aps || props.getNumber('APS'),
    MOV: conf.mov || props.getNumber('MOV'),
    AKR: conf.akr || props.getNumber('AKR'),
  });
}

/** A level beyond the table counts as its highest. */
function damageOfLevel(level: number): number {
  const table = Data.summon_level;
  const row = table.get(level) ?? table.get(Math.max(...table.keys.filter(key => key <= MAX_SUMMON_LEVEL)));
  return row?.dmg || 1;
}
