// Between two waves of a dungeon a portal takes the hero and his summons back to the safe range.
import type { Vec2 } from '../../framework/geometry';
import { TimerService } from '../../framework/timers';
import { tweenValue } from '../../framework/tweens';
import type { Combat } from '../combat';
import { Config } from '../consts';
import type { CombatUnit } from '../fighters/combat_unit';
import { MapMgr } from '../map/map_mgr';
import { outside } from '../outside';

const GLIDE_MS = 600;
const KEEP_STILL_MS = 50;

/** He neither walks nor casts until the portal has closed. */
export async function runWaveTeleportTransition(combat: Combat, hero: CombatUnit): Promise<void> {
  const { world } = combat;
  const entity = hero.liveEntity;
  if (!entity) return outside.waveChange(combat);
  const keepStill = () => hero.standStill();
  hero.teleportLock = true;
  keepStill();
  TimerService.inst.add(KEEP_STILL_MS, -1, keepStill, world);
  const safe = MapMgr.inst.returnToSafeRange();
  const gliding = safe && glide([hero, ...world.summonMgr.summonsOf(hero)], safe.centerPos.sub(entity.pos));
  try {
    await outside.waveChange(combat);
  } finally {
    await gliding;
    TimerService.inst.remove(keepStill, world);
    // After a surrender the lock is off already, or belongs to another battle.
    if (!world.destroyed) hero.teleportLock = false;
  }
}

function glide(units: readonly CombatUnit[], way: Vec2): Promise<boolean> {
  const starts = units.flatMap(unit =>
    unit.entity ? { unit, entity: unit.entity, from: unit.entity.pos } : [],
  );
  return tweenValue(0, 1, GLIDE_MS, 'quadInOut', progress => {
    for (const { unit, entity, from } of starts) {
      if (entity.expired) continue;
      entity.moveTo(
        Config.inst.clampX(from.x + way.x * progress),
        Config.inst.clampY(from.y + way.y * progress),
      );
      unit.standStill();
    }
  }).done;
}
