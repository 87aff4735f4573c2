import { Container } from 'pixi.js';

const cameras = new WeakMap<Container, GroupCamera>();

/** Shifts what lies under a node. What is put on that very node later stays where it is. */
export class GroupCamera {
  /** A render group: moving it costs the same however much lies below. */
  private readonly content = new Container({ label: 'camera', isRenderGroup: true });

  constructor(private readonly node: Container) {
    // What cuts the node's picture to its frame does not move with the picture.
    this.content.addChild(...node.children.filter(child => child !== node.mask));
    node.addChild(this.content);
    cameras.set(node, this);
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

  /** Gives the node its children back, in their plain places. */
  destroy(): void {
    if (!cameras.delete(this.node) || this.content.destroyed) return;
    this.node.addChild(...this.content.children);
    this.content.destroy();
  }
}

/** The camera of the nearest node at or above this one. */
export function cameraOf(node: Container): GroupCamera | null {
  for (let at: Container | null = node; at; at = at.parent) {
    const camera = cameras.get(at);
    if (camera) return camera;
  }
  return null;
}
