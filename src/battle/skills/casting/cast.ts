/*
 * Takes the intents queued on each fighter, finds their targets and starts the casts, one failure
 * not stopping the rest.
 */
import { Logger } from '../../../framework/logger';
import { System } from '../../world/component';
import { CastIntentComponent } from '../../world/stores';
import type { CastIntent } from './cast_intent';
import { castToTargets } from './execution';
import { findPrimaryTargets } from './targets';

/** Starts the casts that were chosen in this frame. */
export class Cast extends System {
  step(): void {
    this.world.getComponent(CastIntentComponent).forEach((intents, entity) => {
      entity.delComponent(CastIntentComponent);
      for (const intent of intents) startSafely(intent);
    });
  }
}

function startSafely(intent: CastIntent): void {
  try {
    start(intent);
  } catch (error) {
    Logger.error(`[Cast] skill ${intent.sk.skId}`, error);
    // A throw before the steps are queued would otherwise leave the skill marked as casting.
    intent.sk.isCasting = false;
  }
}

function start(intent: CastIntent): void {
  const targets = findPrimaryTargets(intent);
  // A skill that hits a circle needs no target, so an empty list does not stop it.
  if (targets.length > 0 || intent.def.hitsCircle(intent.caster)) {
    castToTargets(intent, targets);
    return;
  }
  Logger.warn(`[Cast] No valid primary targets for skill ${intent.sk.skId}`);
  intent.sk.isCasting = false;
}
