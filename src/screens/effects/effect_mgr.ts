import type { Container, PointData } from 'pixi.js';
import { PkgName } from '../../core/define';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { wrapKey } from '../../hero/role/career_key';
import type { Component } from '../../kit/objects/component';
import type { KitObject } from '../../kit/objects/object';
import { factory } from '../../kit/packages/factory';
import { packages } from '../../kit/packages/packages';
import { Effect } from './effect';

/** Positions beyond it, either way, are mistakes. */
const FARTHEST = 10_000;

/** Effects of all careers lie in the package "effect0", the others in that of the hero's career, as "effect2". */
function resolve(name: string, packageName?: string | null): string {
  if (name.startsWith('ui://')) return name;
  if (packageName) return `ui://${packageName}/${name}`;
  const shared = `ui://${PkgName.effect}0/${name}`;
  return packages.has(shared) ? shared : `ui://${wrapKey(PkgName.effect)}/${name}`;
}

/** The middle of the parent when no sensible position is given. */
function placeIn(
  parent: Component | Container,
  position: PointData | null | undefined,
  name: string,
): PointData {
  if (position) {
    if (Math.abs(position.x) <= FARTHEST && Math.abs(position.y) <= FARTHEST) return position;
    Logger.warn('Effect position out of valid range:', position, name);
  }
  return { x: parent.width / 2, y: parent.height / 2 };
}

/** Makes the clips that the battle shows on its map and on its fighters. */
export class EffectMgr {
  @singleton static accessor inst: EffectMgr;

  /** Nothing is seen before the effect is played. Without a position it lies in the middle of its parent. */
  newEffect(
    name: string,
    packageName: string | null | undefined,
    parent: Component | Container,
    position?: PointData | null,
    playTime = 1,
    childIndex = -1,
  ): Effect {
    const place = placeIn(parent, position, name);
    return new Effect(name, resolve(name, packageName), parent, place, playTime, childIndex);
  }

  /** The bare clip, which belongs to the caller; null when there is none. */
  createMoveiClip(name: string, packageName?: string | null): KitObject | null {
    return factory.create(resolve(name, packageName));
  }
}
