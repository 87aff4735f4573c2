// What a cast does for its caster when it begins: summons, shorter cooldowns, resource.
import { Career } from '../../../hero/role/career';
import { EVERY_SKILL } from '../cooldowns/skill_set';
import { type Cells, dec, int, perAttack, roundTo } from '../numbers';
import { changeResource } from '../resource';
import type { Skill } from '../skill';

/** In place of the career whose resource is gained. */
const EVERY_RESOURCE = -1;

/** Each row is [monster, count, seconds]; the summons of a status go when it does. */
export function summon({ def, owner }: Skill, rows: readonly Cells[], statusUuid: number): void {
  const more = (key: string) => Math.floor(owner.getPropVal(key, '0')) + def.wholeBonus(owner, key);
  const orders = rows.map(([id, count, seconds]) => ({
    npcId: def.wholeBonus(owner, 'SK_SU_ID') || int(id),
    count: Math.max(0, int(count) + more('SK_SU_CNT')),
    remainTime: dec(seconds) > 0 ? 1000 * (dec(seconds) + more('SK_SU_DU')) : 0,
  }));
  // The oldest give way beyond this many for caster and skill, whichever row made them.
  const cap = orders.reduce((sum, { count }) => sum + count, 0);
  for (const { npcId, count, remainTime } of orders) {
    for (let made = 0; made < count; made++) {
      owner.world?.summonMgr.genSummon({ npcId, owner, remainTime, skillId: def.id, cap, statusUuid });
    }
  }
}

export function shortenCooldowns({ def, owner }: Skill): void {
  for (const [id, seconds] of def.row.cddec) {
    for (const skill of owner.pos2Sk.values()) {
      if (int(id) === EVERY_SKILL || int(id) === skill.skId) skill.cd = Math.max(0, skill.cd - int(seconds));
    }
  }
}

/** The amounts are meant for each second of attacking. A skill that names none gives only its owner's bonus. */
export function gainResource({ def, owner }: Skill): void {
  const gain = (amount: number, career: number) => {
    const value = roundTo(perAttack(amount + def.bonus(owner, 'SK_RSP'), owner), 1);
    if (value > 0) changeResource(owner, value, career);
  };
  if (def.row.spadd.length === 0) gain(0, owner.career);
  for (const [kind, amount] of def.row.spadd) {
    if (int(kind) !== 0) gain(int(amount), int(kind) === EVERY_RESOURCE ? Career.NONE : int(kind));
  }
}
