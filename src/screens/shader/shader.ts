import type { Container } from 'pixi.js';
import { addComponent, getComponent, removeComponent } from '../../engine/component';
import { setMaterial, type Value } from '../../engine/material';
import { Lock } from '../../framework/async';
import { Logger } from '../../framework/logger';
import type { KitObject } from '../../kit/objects/object';
import { Loader } from '../../kit/pictures/loader';
import { Picture } from '../../kit/pictures/picture';
import { TextField } from '../../kit/text/text';
import { ShaderFactory } from './shader_factory';
import { ShaderUpdateComponent } from './shader_update_component';

export interface Setting<V> {
  readonly name: string;
  readonly value: V;
}

/** Adds to one object run one after another. */
const locks = new WeakMap<KitObject, Lock>();

/**
 * Where the shader of an object is: the node carries its update component, the sprite is drawn with its material.
 * Only pictures, clips and texts have one, and loaders that do not show a whole component.
 */
function getNodeAndSprite(object: KitObject): { node: Container; sprite: Container } | null {
  if (object.disposed || (object instanceof Loader && object.component)) return null;
  if (!(object instanceof Picture || object instanceof TextField)) return null;
  return { node: object.node, sprite: object.view };
}

/**
 * Draws the object with this shader in place of the one that it has. The settings are not applied when it has this
 * one already. Null when the object cannot have a shader, has gone, or there is no such shader.
 */
export function addShader(
  object: KitObject,
  name: string,
  properties: readonly Setting<Value>[] = [],
  defines: readonly Setting<number>[] = [],
): Promise<ShaderUpdateComponent | null> {
  const lock = locks.get(object) ?? new Lock();
  locks.set(object, lock);
  return lock.run(() => add(object, name, properties, defines));
}

async function add(
  object: KitObject,
  name: string,
  properties: readonly Setting<Value>[],
  defines: readonly Setting<number>[],
): Promise<ShaderUpdateComponent | null> {
  const place = getNodeAndSprite(object);
  if (!place) {
    const label = object.name || object.itemUrl;
    if (!object.disposed) Logger.error("[Shader] can't support shader for this type of object yet: ", label);
    return null;
  }
  const present = getComponent(place.node, ShaderUpdateComponent);
  if (present?.materialName === name) return present;
  const material = await ShaderFactory.inst.getInstantiatedMaterial(name);
  if (!material || object.disposed) return null;
  delAllShader(object);
  for (const property of properties) material.setProperty(property.name, property.value);
  for (const define of defines) material.define(define.name, define.value);
  setMaterial(place.sprite, material);
  const type = ShaderFactory.inst.getShaderUpdaterType(name);
  return addComponent(place.node, type, { material, materialName: name });
}

/** Draws the object as usual again, if it has this shader. */
export function delShader(object: KitObject, name: string): void {
  if (object.disposed) return;
  if (getComponent(object.node, ShaderUpdateComponent)?.materialName === name) delAllShader(object);
}

/** Answers whether there was a shader. */
export function delAllShader(object: KitObject): boolean {
  const place = getNodeAndSprite(object);
  const present = place && getComponent(place.node, ShaderUpdateComponent);
  if (!present) return false;
  removeComponent(present);
  setMaterial(place.sprite, null);
  return true;
}
