import { isDue } from '../../consts';
import { emitPointOf, headingOf, placeOf } from '../aiming';
import { LineObjType } from '../consts';
import { LineObj } from './line_obj';

/** Joins two fighters for a moment. It is only the picture: the hit neither waits for it nor ends it. */
export class Line extends LineObj {
  readonly type = LineObjType.LO_P2P;

  update(): void {
    const { source, casterTar, isBounce } = this.intent;
    const target = casterTar?.liveEntity;
    if (!source.liveEntity || !target) return;
    const start = isBounce ? placeOf(source) : emitPointOf(source);
    this.draw(start, headingOf(start, target), target.distance(start));
  }

  step(dt: number): boolean {
    this.cumu += dt;
    if (!isDue(this.cumu, this.maxDu)) return false;
    this.intent.source.lockDir = false;
    return true;
  }
}
