// What is seen while a portal takes the hero to the next wave: two lights on him, and a new ground under his feet.
import { type Ease, tween } from '../../../framework/tweens';
import type { Component } from '../../../kit/objects/component';
import { EffectMgr } from '../../../screens/effects/effect_mgr';
import type { Combat } from '../../combat';
import { MapMgr } from '../../map/map_mgr';
import type { Entity } from '../../world/entity';
import type { MapCom } from './map_com';

const FADE_MS = 1000;

/**
 * The steps run one after another. A scale is a factor on the size the light had at the start, not
 * on the size the step before left.
 */
type Pulse = readonly (readonly [scale: number, ms: number, ease: Ease])[];

const leaving: Pulse = [
  [0.2, 200, 'quadIn'],
  [5, 800, 'quadOut'],
  [1, 1000, 'quadIn'],
];
const arriving: Pulse = [
  [5, 1000, 'quadOut'],
  [1, 1000, 'quadIn'],
];

/**
 * Resolves when ground and lights are both done: after about 4 seconds with lights, 2 without.
 * With no map or no hero the lights are skipped.
 */
export async function waveChange(combat: Combat, map: MapCom | null): Promise<void> {
  const hero = combat.mside.playerChar?.entity;
  await Promise.all([changeGround(combat, map), map && hero && showLights(map, hero)]);
}

async function changeGround({ world }: Combat, map: MapCom | null): Promise<void> {
  // Without a map a plain object is faded in its place, so the reroll still comes after FADE_MS.
  const ground = map?.m_bg ?? { alpha: 1 };
  await tween(ground, { alpha: 0 }, FADE_MS, 'quadOut').done;
  // The battle may be torn down during the fade; then no map is rerolled and the ground stays
  // dark.
  if (world.destroyed) return;
  MapMgr.inst.rerollMapRes();
  await tween(ground, { alpha: 1 }, FADE_MS, 'quadIn').done;
}

async function showLights(map: MapCom, hero: Entity): Promise<void> {
  await showLight('review', map.effectRoot, hero, leaving);
  await showLight('revive', map.behindEffRoot, hero, arriving);
}

async function showLight(name: string, layer: Component, hero: Entity, pulse: Pulse): Promise<void> {
  const effect = EffectMgr.inst.newEffect(name, null, layer, hero.position);
  const { loader } = effect;
  effect.applyConf();
  effect.preload();
  // Read after `applyConf`, and before the first tween changes them.
  const { scaleX, scaleY } = loader;
  // The clip lasts as long as its pulse.
  const pulseSeconds = pulse.reduce((sum, [, ms]) => sum + ms / 1000, 0);
  // A clip of 1 second under a pulse of 2 seconds plays at half speed.
  void effect.play(false, loader.duration / pulseSeconds);
  const follow = () => effect.setPosition(hero.x, hero.y);
  for (const [scale, ms, ease] of pulse) {
    await tween(loader, { scaleX: scale * scaleX, scaleY: scale * scaleY }, ms, ease, follow).done;
  }
  effect.stop();
}
