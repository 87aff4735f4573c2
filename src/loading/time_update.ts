import { NodeComponent } from '../engine/component';
import { getMaterial, type Material } from '../engine/material';

/** Feeds the property "time" of the node's material. */
export class TimeUpdate extends NodeComponent {
  /** Seconds for one real second. */
  rate = 1;
  /** The time begins anew behind this one; 0: never. */
  maxTime = 0;
  private time = 0;
  private material: Material | null = null;

  override onEnable(): void {
    this.material ??= getMaterial(this.node);
  }

  override update(seconds: number): void {
    if (seconds <= 0) return;
    this.time += this.rate * seconds;
    if (this.maxTime > 0 && this.time > this.maxTime) this.time = 0;
    this.material?.setProperty('time', this.time);
  }
}
