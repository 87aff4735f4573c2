import { Container } from 'pixi.js';

/** Shifts what lies under a node. What is put on that very node later stays where it is. */
export class GroupCamera {
  /** A render group: moving it costs the same however much lies below. */
  private readonly content = new Container({ label: 'camera', isRenderGroup: true });

  constructor(node: Container) {
    // What cuts the node's picture to its frame does not move with the picture.
    this.content.addChild(...node.children.filter(child => child !== node.mask));
    node.addChild(this.content);
  }

  get x(): number {
    return -this.content.x;
  }

  set x(value: number) {
    this.content.x = -value;
  }

  /** Counts upwards. */
  get y(): number {
    return this.content.y;
  }

  set y(value: number) {
    this.content.y = value;
  }
}
