import { type Container, defaultFilterVert, Filter, GlProgram, Texture, UniformGroup } from 'pixi.js';
import { Color } from '../framework/geometry';
import { Logger } from '../framework/logger';

export type Value = number | readonly number[] | Color | Texture;

/** What an effect asset holds. */
export interface EffectFile {
  fragment: string;
  vertex?: string;
  /** How far the picture reaches beyond the drawn shape, in design units. */
  padding?: number;
  /** Pixels for one design unit. Without it the picture stays as sharp as the screen. */
  resolution?: number;
  /**
   * A number, 2 to 4 numbers, or null for a texture. While all properties have these values the picture is the
   * same as without the effect.
   */
  properties: Record<string, number | number[] | null>;
  /** Values that are compiled into the program. */
  defines?: Record<string, number>;
}

/** A shader program and its properties: the template of materials. */
export class Effect {
  private readonly reported = new Set<string>();

  constructor(
    readonly name: string,
    readonly file: EffectFile,
  ) {}

  createMaterial(): Material {
    return new Material(this);
  }

  /** Logs a property that the effect does not have, once. */
  reportUnknown(property: string): void {
    if (this.reported.has(property)) return;
    this.reported.add(property);
    Logger.warn(`The effect ${this.name} has no such property: ${property}`);
  }
}

function toNumbers(value: Exclude<Value, Texture>): readonly number[] {
  if (typeof value === 'number') return [value];
  return value instanceof Color ? [value.r / 255, value.g / 255, value.b / 255, value.a / 255] : value;
}

function toUniform(rest: number | number[]) {
  if (typeof rest === 'number') return { value: rest, type: 'f32' as const };
  return { value: rest, type: `vec${rest.length as 2 | 3 | 4}<f32>` as const };
}

/** An effect with values of its own, for one object. */
export class Material {
  readonly filter: Filter;
  private readonly defines: Record<string, number>;
  /** The properties that do not have their rest value. */
  private readonly changed = new Set<string>();
  private readonly missingTextures = new Set<string>();

  constructor(private readonly effect: Effect) {
    const { properties, defines, padding = 0, resolution = 'inherit' } = effect.file;
    this.defines = { ...defines };
    const uniforms: Record<string, ReturnType<typeof toUniform>> = {};
    const textures: Record<string, Texture['source']> = {};
    for (const [name, rest] of Object.entries(properties)) {
      if (rest !== null) {
        uniforms[name] = toUniform(rest);
      } else {
        textures[name] = Texture.EMPTY.source;
        this.missingTextures.add(name);
      }
    }
    this.filter = new Filter({
      glProgram: this.compile(),
      resources: { properties: new UniformGroup(uniforms), ...textures },
      padding,
      resolution,
      antialias: 'inherit',
    });
    this.filter.enabled = false;
  }

  setProperty(name: string, value: Value): void {
    const rest = this.effect.file.properties[name];
    if (rest === undefined || (rest === null) !== value instanceof Texture) {
      this.effect.reportUnknown(name);
      return;
    }
    if (value instanceof Texture) {
      this.filter.resources[name] = value.source;
      this.missingTextures.delete(name);
      this.changed.add(name);
    } else {
      const numbers = toNumbers(value);
      this.filter.resources.properties.uniforms[name] = typeof rest === 'number' ? numbers[0] : numbers;
      if (String(numbers) === String(rest)) this.changed.delete(name);
      else this.changed.add(name);
    }
    // At rest the effect costs nothing.
    this.filter.enabled = this.changed.size > 0 && this.missingTextures.size === 0;
  }

  /** Sets a value that is compiled into the program; `recompile` compiles also when it is the same. */
  define(name: string, value: number, recompile = false): void {
    if (this.defines[name] === value && !recompile) return;
    this.defines[name] = value;
    this.filter.glProgram = this.compile();
  }

  private compile(): GlProgram {
    const { fragment, vertex = defaultFilterVert } = this.effect.file;
    const lines = Object.entries(this.defines).map(([name, value]) => `#define ${name} ${value}\n`);
    return GlProgram.from({
      name: this.effect.name,
      vertex: lines.join('') + vertex,
      fragment: lines.join('') + fragment,
      // The middle precision is too coarse for places in a picture on many phones.
      preferredFragmentPrecision: 'highp',
    });
  }
}

const materials = new WeakMap<Container, Material>();

/** Draws the target with this material, or as usual again. Its other filters stay. */
export function setMaterial(target: Container, material: Material | null): void {
  const old = materials.get(target)?.filter;
  const others = (target.filters ?? []).filter(filter => filter !== old);
  target.filters = material ? [...others, material.filter] : others;
  if (material) materials.set(target, material);
  else materials.delete(target);
}

export function getMaterial(target: Container): Material | null {
  return materials.get(target) ?? null;
}
