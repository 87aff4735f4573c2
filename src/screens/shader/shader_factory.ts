import { getResAsync, retain } from '../../core/res/res';
import { AssetType } from '../../engine/loader';
import type { Effect, Material } from '../../engine/material';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import * as sh from './consts';
import {
  DisturbanceUpdateComponent,
  FluxayUpdateComponent,
  NoTimeUpdateComponent,
  ShaderUpdateComponent,
} from './shader_update_component';

type UpdaterType = new () => ShaderUpdateComponent;

/** Shaders that do not simply follow the time. */
const updaterTypes: Readonly<Record<string, UpdaterType>> = {
  [sh.SH_FLUXAY]: FluxayUpdateComponent,
  [sh.SH_DISTURBANCE]: DisturbanceUpdateComponent,
  [sh.SH_GAUSS_BLUR]: NoTimeUpdateComponent,
  [sh.SH_NORMAL_BLUR]: NoTimeUpdateComponent,
  [sh.SH_PHONG]: NoTimeUpdateComponent,
  [sh.SH_RADIAL]: NoTimeUpdateComponent,
  [sh.SH_GRADUAL_SHOW]: NoTimeUpdateComponent,
  [sh.SH_ANTI_ALIAS]: NoTimeUpdateComponent,
  [sh.SH_HIGHLIGHT]: NoTimeUpdateComponent,
  [sh.SH_FILTER_COLOR]: NoTimeUpdateComponent,
  [sh.SH_CIRCLE_GLOWING]: NoTimeUpdateComponent,
  [sh.SH_OUTLINE_GLOW]: NoTimeUpdateComponent,
  [sh.SH_CLIP_RECTANGLE]: NoTimeUpdateComponent,
};

export class ShaderFactory {
  @singleton static accessor inst: ShaderFactory;

  getShaderUpdaterType(name: string): UpdaterType {
    return updaterTypes[name] ?? ShaderUpdateComponent;
  }

  /** A material of one's own; null when there is no such shader. The shader is loaded once. */
  async getInstantiatedMaterial(name: string): Promise<Material | null> {
    const path = `shaders/${name}/${name}`;
    const effect = await getResAsync<Effect>(path, AssetType.Effect);
    if (!effect) {
      Logger.error("[ShaderFactory] can't load shader template", name);
      return null;
    }
    retain(path);
    return effect.createMaterial();
  }
}
