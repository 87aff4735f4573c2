// A hit that jumps on from its target to his neighbours, by the skill's line or projectile.
import { random } from '../../../framework/random';
import { Config } from '../../consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import type { CastIntent } from '../casting/cast_intent';
import { findNeighbours } from '../casting/targets';
import { FlyObjType } from '../consts';
import { castLine } from '../lines/beams';
import { dec, int } from '../numbers';
import { launch } from '../projectiles/launch';
import { giveStatuses, giveTargetStatuses } from './hit';
import { showHitOn } from './shown';

/** How far a chain has come. */
interface BounceIntent {
  /**
   * Cloned for each hop, with the fighter last hit as its start and the next one as its target.
   */
  readonly intent: CastIntent;
  /** Hops still to make. */
  readonly bounceRep: number;
  /** Of every hop alike. */
  readonly bounceDmg: number;
  readonly bounceRange: number;
  /** It never comes back to these. */
  readonly visited: readonly CombatUnit[];
}

/** Starts the chains of a hit that did this damage. */
export function handleBounce(intent: CastIntent, target: CombatUnit, damage: number): void {
  const { def, caster } = intent;
  if (def.row.bounce.length === 0) return;
  const [repeats, chains, rate, range] = def.row.bounce;
  // Damage is fixed here for the whole chain: a hit of 200 at rate 0.5 without bonus gives 100 on
  // every hop. A range of 0 in the row falls back to the configured one.
  const start: BounceIntent = {
    intent,
    bounceRep: int(repeats) + def.wholeBonus(caster, 'SK_BREP'),
    bounceDmg: damage * (dec(rate) + def.bonus(caster, 'SK_BDMG')),
    bounceRange: (dec(range) || Config.inst.bounceRange) + def.bonus(caster, 'SK_BRNG'),
    visited: [target],
  };
  const count = int(chains) + Math.floor(caster.getPropVal('SK_BCNT')) + def.wholeBonus(caster, 'SK_BCNT');
  if (start.bounceDmg > 0 && start.bounceRange > 0) hopOn(start, target, count);
}

/**
 * Each fighter picked carries on a branch with its own copy of the visited list, so a branch never
 * returns to its own targets, yet two branches of one hit can strike the same fighter.
 */
function hopOn(chain: BounceIntent, from: CombatUnit, count: number): void {
  if (chain.bounceRep <= 0) return;
  const candidates = findNeighbours(from, chain.bounceRange).filter(unit => !chain.visited.includes(unit));
  for (const to of random.pick(candidates, count)) {
    const intent = chain.intent.clone({ fromUnit: from, casterTar: to, isBounce: true });
    const next = { ...chain, intent, bounceRep: chain.bounceRep - 1, visited: [...chain.visited, to] };
    const flyEff = intent.def.getFlyEffectRes(intent.caster, intent.sk);
    // The next hop waits for the line or projectile to call back; a skill with neither makes no
    // hop.
    if (intent.def.lineEff) castLine(intent, () => arrive(next, to));
    else if (flyEff) launch(intent, flyEff, FlyObjType.FO_P2P, () => arrive(next, to));
  }
}

function arrive(chain: BounceIntent, target: CombatUnit): void {
  const { sk, def, caster } = chain.intent;
  // If either has left the battle by now, the branch ends here, as only the last line below leads
  // on.
  if (!caster.liveEntity || !target.liveEntity) return;
  showHitOn(target, sk);
  giveTargetStatuses(sk, target);
  giveStatuses(def.row.aft_tar_status, sk, target, target);
  target.doDmg(chain.bounceDmg, { source: caster, skill: sk, label: def.label });
  // Only the first hop fans out: 2 chains with 3 repeats make at most 6 hits, not 2 more from each
  // target.
  hopOn(chain, target, 1);
}
