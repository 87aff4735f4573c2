/*
 * Keeps a texture, a way of drawing, a fill and a rectangle, and holds one display object in the
 * given node that draws them. A new texture or fill goes through `#draw`, which makes, reuses or
 * removes that object and then calls `#stretch`; a new rectangle or tile width needs `#stretch`
 * alone. Values set while there is no texture are kept and take effect when one is shown.
 */
import { type Container, NineSliceSprite, Sprite, type Texture, TilingSprite } from 'pixi.js';
import { FillMesh, type FillWay } from './fill_mesh';

export type Drawing = 'simple' | 'sliced' | 'tiled' | 'filled';

type Content = Sprite | NineSliceSprite | TilingSprite | FillMesh;

const makers: Record<Drawing, (texture: Texture) => Content> = {
  simple: texture => new Sprite(texture),
  sliced: texture => new NineSliceSprite({ texture }),
  tiled: texture => new TilingSprite({ texture }),
  filled: texture => new FillMesh(texture),
};

/** One picture in a rectangle of a node. What draws it is replaced when another way of drawing is asked for. */
export class PictureView {
  #texture: Texture | null = null;
  #drawing: Drawing = 'simple';
  #fill: FillWay = 'none';
  #amount = 1;
  #tileWidth = 0;
  #content: Content | null = null;
  /**
   * How the present content draws, which differs from `#drawing` while a fill is set; null without
   * content.
   */
  #drawn: Drawing | null = null;
  #x = 0;
  #y = 0;
  #width = 0;
  #height = 0;

  constructor(private readonly node: Container) {}

  get texture(): Texture | null {
    return this.#texture;
  }

  get fill(): FillWay {
    return this.#fill;
  }

  get amount(): number {
    return this.#amount;
  }

  show(texture: Texture | null, drawing: Drawing = this.#drawing): void {
    this.#texture = texture;
    this.#drawing = drawing;
    this.#draw();
  }

  place(x: number, y: number, width: number, height: number): void {
    this.#x = x;
    this.#y = y;
    this.#width = width;
    this.#height = height;
    this.#stretch();
  }

  /** Units after which a tiled picture repeats; 0: as the texture says. */
  setTileWidth(width: number): void {
    this.#tileWidth = width;
    this.#stretch();
  }

  setFill(fill: FillWay, amount: number): void {
    this.#fill = fill;
    this.#amount = amount;
    this.#draw();
  }

  #draw(): void {
    // A fill overrides the asked way, so a sliced picture loses its fixed borders until the fill
    // is 'none' again.
    const drawing = this.#fill === 'none' ? this.#drawing : 'filled';
    const texture = this.#texture;
    if (!texture || this.#drawn !== drawing) this.#clear();
    if (!texture) return;
    if (this.#content) {
      this.#content.texture = texture;
    } else {
      this.#content = makers[drawing](texture);
      this.#drawn = drawing;
      // At the bottom, so that other children of the node, such as a loader's component, stay in
      // front.
      this.node.addChildAt(this.#content, 0);
    }
    this.#stretch();
  }

  #clear(): void {
    // This also takes the content out of the node, but leaves the texture alive for others that
    // show it.
    this.#content?.destroy();
    this.#content = null;
    this.#drawn = null;
  }

  #stretch(): void {
    const content = this.#content;
    content?.position.set(this.#x, this.#y);
    if (content instanceof FillMesh) content.show(this.#fill, this.#amount, this.#width, this.#height);
    else content?.setSize(this.#width, this.#height);
    // A tile is as large as the texture says, however fine its pixels are.
    if (content instanceof TilingSprite) {
      const { orig, frame } = content.texture;
      // With a tile width of 60, an `orig` of 30 and a `frame` of 15, the zoom is 2 and the scale
      // 4: 15 * 4 repeats after 60. The height follows the same zoom.
      const zoom = this.#tileWidth > 0 ? this.#tileWidth / orig.width : 1;
      content.tileScale.set((zoom * orig.width) / frame.width, (zoom * orig.height) / frame.height);
    }
  }
}
