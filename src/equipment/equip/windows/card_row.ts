import type { ObjectPool } from '../../../framework/pool';
import type { Component } from '../../../kit/objects/component';

/** The cards that a window has borrowed, side by side, each at half its height however tall it grows. */
export class CardRow {
  private readonly loans: (() => void)[] = [];

  constructor(private readonly window: Component) {}

  add<C extends Component>(pool: ObjectPool<C>): C {
    const card = pool.getObject();
    if (!card) throw new Error('a card cannot be built');
    const x = this.loans.length * card.width;
    const place = () => card.setPosition(x, Math.round((this.window.height - card.height) / 2));
    this.window.addChild(card).on('resize', place);
    place();
    this.loans.push(() => {
      card.off('resize', place);
      pool.returnObject(card);
    });
    return card;
  }

  giveBack(): void {
    for (const end of this.loans.splice(0)) end();
  }
}
