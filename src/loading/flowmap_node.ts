/*
 * Hands the flow texture, power and speed to the node's material once, on enabling; later changes
 * to the fields do not reach it.
 */
import type { Texture } from 'pixi.js';
import { NodeComponent } from '../engine/component';
import { getMaterial, type Material } from '../engine/material';

/** Tells the material of a picture how its parts flow. */
export class FlowmapNode extends NodeComponent {
  flowMap: Texture | null = null;
  flowSpeed = 1;
  flowPower = 1;
  private material: Material | null = null;

  override onEnable(): void {
    // Enabling again sends nothing twice, but tries again if no material was found before.
    if (this.material) return;
    this.material = getMaterial(this.node);
    if (this.flowMap) this.material?.setProperty('flowMap', this.flowMap);
    this.material?.setProperty('flowPower', this.flowPower);
    this.material?.setProperty('flowSpeed', this.flowSpeed);
  }

  override onDestroy(): void {
    this.material = null;
  }
}
