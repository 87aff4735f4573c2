// Tells which of the ways of skills have come to pass in a run.
import { Leader } from '../../hero/role/leader';
import { MIN_ROLE_SKILL_POS } from '../../hero/skill/consts';
import type { CombatData } from '../../messages/battle_pb';
import { ended } from '../../testing';
import type { Combat } from '../combat';
import { CombatFlow } from '../combat_flow';
import { SideType } from '../consts';
import type { CombatUnit } from '../fighters/combat_unit';
import { DisplacementSystem } from '../motion/displacement_system';
import { DIZZY, FlyObjType, LineObjType, RangeIndicatorType } from '../skills/consts';
import { begin, playUntil } from './playing';

/** Seconds for which a monster outlives any hero, so that it gets to use its skills: a boss, and the others. */
const SPARED = { boss: 30, other: 6 };
/**
 * Ranks from this one up are spared as bosses.
 */
const BOSS = 4;

/** Fills the hero's bar. */
export async function learn(...skIds: number[]): Promise<void> {
  // The first skill goes to the lowest position of the bar and the others follow. Each change is
  // awaited before the next is asked for.
  for (const [at, id] of skIds.entries())
    await ended(Leader.inst.playerChar.changeSkill(MIN_ROLE_SKILL_POS + at, id));
}

/** Plays the run to its end. */
export async function witness(request: Promise<CombatData | null>): Promise<string[]> {
  const combat = await begin(request);
  const met = new Set<string>();
  const firstSeen = new Map<CombatUnit, number>();
  // Has to come before the first frame, or early displacements would be missed.
  watchDisplacements(combat, met);
  await playUntil(() => {
    for (const kind of presentIn(combat)) met.add(kind);
    for (const monster of combat.oside.monsters.values()) {
      // The time of grace starts when a monster comes into view. One without life is passed over,
      // as setting its life would raise it again.
      if (!monster.entInView || !monster.hasHp()) continue;
      const since = firstSeen.get(monster) ?? combat.mside.time;
      firstSeen.set(monster, since);
      // A monster first seen at second 10 is spared until second 16, a boss until second 40.
      const spared = combat.mside.time - since < (monster.rare >= BOSS ? SPARED.boss : SPARED.other);
      // While spared, its life is filled up in every frame. Afterwards it is capped at 40% of its
      // THP: with 500 it falls from 1e9 to 200, and later blows count, since a lower value is
      // kept.
      monster.setHp(spared ? 1e9 : Math.min(monster.hp, 0.4 * monster.getPropVal('THP')));
    }
    return !CombatFlow.inst.combat;
  });
  return [...met];
}

function* presentIn({ world, mside }: Combat): Generator<string> {
  for (const { obj } of world.flyMgr.units.values()) yield FlyObjType[obj.type];
  for (const { obj } of world.lineMgr.units.values())
    yield obj.intent.isBounce ? 'bounce' : LineObjType[obj.type];
  for (const { type } of world.rangeIndicatorMgr.indicators.values()) yield RangeIndicatorType[type];
  // A summon counts only once its signal is above 0, not for merely being there.
  for (const { sideType, atkActSig } of world.summonMgr.summons.values()) {
    if (atkActSig > 0) yield sideType === SideType.MY_SIDE ? 'own summon' : 'hostile summon';
  }
  for (const status of mside.playerChar?.sts ?? []) {
    if (status.id === DIZZY) yield 'stun';
    if (status.depth > 1) yield 'stacks';
    // A shield counts only after it has taken some damage.
    if (status.shieldRemaining < status.shieldMax) yield 'shield';
  }
}

function watchDisplacements({ world }: Combat, met: Set<string>): void {
  const system = world.getSystem(DisplacementSystem);
  if (!system) return;
  // Bound to its system, because it is called below as a plain function.
  const add = system.addDisplacement.bind(system);
  // Replaces the method on this one system, so other battles are not affected. The displacement is
  // noted first and then carried out as usual.
  system.addDisplacement = (unit, direction, ...rest) => {
    met.add(`displacement ${direction}`);
    add(unit, direction, ...rest);
  };
}
