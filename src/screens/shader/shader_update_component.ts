import { NodeComponent } from '../../engine/component';
import type { Material, Value } from '../../engine/material';

/** Stands on the node of an object that is drawn with a shader, and tells the shader the time. */
export class ShaderUpdateComponent extends NodeComponent {
  material: Material | null = null;
  materialName = '';
  /** Seconds of the shader for one real second. */
  rate = 1;
  protected time = 0;

  setProperty(name: string, value: Value): void {
    this.material?.setProperty(name, value);
  }

  define(name: string, value: number, recompile = false): void {
    this.material?.define(name, value, recompile);
  }

  override update(seconds: number): void {
    this.time += seconds * this.rate;
    this.setProperty('time', this.time);
  }

  override onDestroy(): void {
    this.material = null;
  }
}

/** A gleam that runs over the picture, again and again. */
export class FluxayUpdateComponent extends ShaderUpdateComponent {
  override update(seconds: number): void {
    this.time += (seconds * this.rate) / 5;
    if (this.time >= 1.141) this.time = 0;
    this.setProperty('time', this.time);
  }
}

export class DisturbanceUpdateComponent extends ShaderUpdateComponent {
  override rate = 0.35;
  protected override time = 0.4;
}

/** For shaders that change only when their properties do. */
export class NoTimeUpdateComponent extends ShaderUpdateComponent {
  override update(): void {}
}
