import { Graphics } from 'pixi.js';
import { KitObject } from '../../../kit/objects/object';
import { SideType } from '../../consts';
import { RangeIndicatorType } from '../../skills/consts';
import type { RangeIndicator } from '../../skills/telegraphs/range_indicator';
import { dashCircle, dashRect } from './dashes';

const FILL_ALPHA = 32 / 255;
const OUTLINE_WIDTH = 2;
const colors = {
  [SideType.MY_SIDE]: { fill: 0x00ff00, outline: 0xffffff },
  [SideType.OP_SIDE]: { fill: 0xff0000, outline: 0x000000 },
};

/** Shows on the ground where a skill will strike: a strip from the caster on, or a circle. It never moves. */
export class RangeIndicatorCom extends KitObject {
  private readonly drawing = this.node.addChild(new Graphics());

  /** A strip's width is how thick it is, its height how long. */
  bind({ type, x, y, width, height, rotation, sideType }: RangeIndicator): void {
    const { drawing } = this;
    const { fill, outline } = colors[sideType];
    this.setPosition(x, y);
    this.rotation = (rotation * 180) / Math.PI;
    const isStrip = type === RangeIndicatorType.ARROW;
    if (isStrip) drawing.rect(0, -width / 2, height, width);
    else drawing.circle(0, 0, width / 2);
    drawing.fill({ color: fill, alpha: FILL_ALPHA });
    const dashes = isStrip ? dashRect(0, -width / 2, height, width) : dashCircle(width / 2);
    for (const [from, to] of dashes) drawing.moveTo(from.x, from.y).lineTo(to.x, to.y);
    if (dashes.length > 0) drawing.stroke({ color: outline, width: OUTLINE_WIDTH });
  }

  /** Destroyed together with its parent, a drawing would keep its geometry for another minute. */
  protected override cleanUp(): void {
    this.drawing.destroy();
  }
}
