// The renderer pays for every node in every frame in which it moves. What moves all the time as a whole and seldom
// changes within, such as the name and life over each monster of a crowd, is drawn for the price of one node here.
import {
  BatchableSprite,
  Bounds,
  Container,
  ExtensionType,
  type InstructionSet,
  Matrix,
  multiplyColors,
  type Renderer,
  type RenderPipe,
  Sprite,
  ViewContainer,
} from 'pixi.js';
import { Logger } from '../framework/logger';

/** What is kept of one sprite: its picture and its rectangle in the flat node. */
class Quad extends BatchableSprite {
  override bounds = new Bounds();
  tint = 0xffffff;
  alpha = 1;

  constructor(flat: Flat) {
    super();
    this.renderable = flat;
    this.transform = flat.groupTransform;
  }

  override get color(): number {
    const { groupColor, groupAlpha } = this.renderable;
    return multiplyColors(this.tint, groupColor) + ((this.alpha * groupAlpha * 255) << 24);
  }
}

const origin = new Matrix();

/**
 * Draws the upright sprites below `content`, as they were when it last looked at them: at the first drawing, at
 * the next one after each `refresh`, and when it is listed for a screen of another sharpness. Sliced, tiled and filled
 * pictures are no sprites: it complains of them.
 */
export class Flat extends ViewContainer {
  override readonly renderPipeId = 'flat';
  /** Never on the stage itself. It goes with the flat node. */
  readonly content = new Container();
  readonly quads: Quad[] = [];
  readonly batched = true;
  /** The renderer's resolution at the last look; null when the quads are out of date. */
  private lookedAt: number | null = null;

  constructor() {
    super({});
  }

  refresh(): void {
    this.lookedAt = null;
    this.onViewUpdate();
  }

  /** For the renderer: brings the quads up to date. */
  look(renderer: Renderer): void {
    if (this.lookedAt === renderer.resolution) return;
    this.lookedAt = renderer.resolution;
    this.quads.length = this.collect(this.content, renderer, 0, origin, 0xffffff, 1);
  }

  /** Answers how many quads there are with those of this node. */
  private collect(
    node: Container,
    renderer: Renderer,
    count: number,
    outer: Matrix,
    tint: number,
    alpha: number,
  ): number {
    if (!node.visible) return count;
    node.onRender?.(renderer);
    node.updateLocalTransform();
    const place = new Matrix().appendFrom(node.localTransform, outer);
    const ownTint = multiplyColors(node.localColor, tint);
    const ownAlpha = node.alpha * alpha;
    let next = count;
    if (node instanceof Sprite) {
      this.quads[next] ??= new Quad(this);
      const quad = this.quads[next++];
      quad.bounds.clear().addBounds(node.visualBounds, place);
      quad.texture = node.texture;
      quad.roundPixels = node.roundPixels ? 1 : 0;
      quad.tint = ownTint;
      quad.alpha = ownAlpha;
    }
    if (node instanceof Sprite ? place.b || place.c : node instanceof ViewContainer)
      Logger.error(`"${node.label}" is no upright sprite, so it cannot lie on a flat node`);
    for (const child of node.children) next = this.collect(child, renderer, next, place, ownTint, ownAlpha);
    return next;
  }

  protected updateBounds(): void {
    this._bounds.clear();
    for (const { bounds } of this.quads) this._bounds.addBounds(bounds);
  }

  override destroy(): void {
    if (this.destroyed) return;
    this.content.destroy({ children: true });
    super.destroy();
  }
}

/** Hands the quads to the batches that sprites go to, so they cost no draw call of their own. */
export class FlatPipe implements RenderPipe<Flat> {
  static readonly extension = { type: [ExtensionType.WebGLPipes, ExtensionType.CanvasPipes], name: 'flat' };

  constructor(private readonly renderer: Renderer) {}

  addRenderable(flat: Flat, instructions: InstructionSet): void {
    flat.look(this.renderer);
    for (const quad of flat.quads) this.renderer.renderPipes.batch.addToBatch(quad, instructions);
  }

  /** True when the batches have to be listed anew. */
  validateRenderable(flat: Flat): boolean {
    const before = flat.quads.length;
    flat.look(this.renderer);
    if (flat.quads.length !== before) return true;
    return flat.quads.some(quad => !quad._batcher?.checkAndUpdateTexture(quad, quad.texture));
  }

  updateRenderable({ quads }: Flat): void {
    for (const quad of quads) quad._batcher.updateElement(quad);
  }
}
