import { IntervalSystem } from '../world/component';
import type { Entity } from '../world/entity';
import { CombatObjComponent, type UIData, UIDataComponent } from '../world/stores';

/** Feet that are this near in height count as level. */
const LEVEL = 0.1;

interface Standing {
  readonly entity: Entity;
  readonly figure: UIData | undefined;
  feet: number;
}

function isInFront(a: Standing, b: Standing): boolean {
  return Math.abs(a.feet - b.feet) < LEVEL ? a.entity.id > b.entity.id : a.feet > b.feet;
}

/** Tells the views in which order to draw the fighters: whoever stands lower is in front. */
export class YDetect extends IntervalSystem {
  /** Views take the order over less often still. */
  protected readonly interval = 0.05;
  /** The last order, which is nearly the present one. */
  private order: Standing[] = [];

  protected run(): void {
    this.updateMembers();
    const { order } = this;
    for (let next = 0; next < order.length; next++) {
      const standing = order[next];
      const { entity, figure } = standing;
      standing.feet = entity.y + (figure ? figure.foot.y - figure.body.y : 0);
      let at = next;
      for (; at > 0 && isInFront(order[at - 1], standing); at--) order[at] = order[at - 1];
      order[at] = standing;
    }
    for (let at = 0; at < order.length; at++) order[at].entity.siblingIndex = at + 1;
  }

  private updateMembers(): void {
    if (this.order.some(({ entity }) => entity.expired))
      this.order = this.order.filter(({ entity }) => !entity.expired);
    const fighters = this.world.getComponent(CombatObjComponent);
    if (fighters.count === this.order.length) return;
    fighters.forEach((_, entity) => {
      if (entity.siblingIndex === 0)
        this.order.push({ entity, figure: entity.getComData(UIDataComponent), feet: 0 });
    });
  }
}
