import { type Container, DOMAdapter, Matrix, type Renderer, type Sprite } from 'pixi.js';
import { LayerHost } from '../../framework/layers';
import { kitHost } from '../host';
import type { Finger, PressEvent } from '../input/press';
import { KitObject } from '../objects/object';
import type { Line, TextStyle } from '../packages/line';
import { plainStyle } from '../packages/line_reader';
import { Loader } from '../pictures/loader';
import { settings } from '../settings';
import { areaOnPage, editOnPage } from './text_input';
import { breakLines, type TextPiece } from './text_layout';
import { parseTags, plainRun, type TextRun } from './text_markup';
import { familyOf, fontOf, lineHeight, measurer, type Typeface } from './text_measure';
import { cssColor, lineStart, paintText, type TextBlock, type TextLook } from './text_paint';
import { stampMeasurer, stampText } from './text_stamps';

const alignShare = { left: 0, center: 0.5, right: 1 };
const valignShare = { top: 0, middle: 0.5, bottom: 1 };
const promptColor = 0x989592;
const origin = { x: 0, y: 0 };
const white = 0xffffff;
const hiddenLetter = '●';

/** Where lines lie in the rectangle of their object, and how much smaller they are drawn to fit. */
interface Place {
  readonly x: number;
  readonly y: number;
  readonly scale: number;
}

const painted = new Set<TextField>();

/**
 * Texts are painted for the pixels of the screen, so a screen of another size needs them anew. So does a font that has
 * come: the page fetches that of rare characters when one is painted.
 */
function keepSharp(text: TextField): void {
  if (painted.size === 0) {
    LayerHost.inst.addEventListener('resize', paintAllAnew);
    DOMAdapter.get().getFontFaceSet()?.addEventListener('loadingdone', paintAllAnew);
  }
  painted.add(text);
}

function paintAllAnew(): void {
  for (const text of painted) text.paintAnew();
}

export class TextField extends KitObject {
  password = false;
  /** Longest text that the player can type; 0: any. */
  maxLength = 0;

  #style: TextStyle = plainStyle;
  #text = '';
  #font = '';
  #auto: 'none' | 'height' | 'both' | 'shrink' = 'none';
  #parser: ((text: string) => string) | null = null;
  #input = false;
  #prompt = '';

  /** null: to be measured anew. */
  #block: TextBlock | null = null;
  /** The longest line that was allowed when the text was measured. */
  #blockRoom = 0;
  #paintIsOld = false;
  #sprites: Sprite[] = [];
  /** A text of one colour is painted white and tinted, so that its colour can change in every frame. */
  #tinted = false;
  #stamped = false;
  #images: Loader[] = [];
  #renderer: Renderer | null = null;
  #endEditing: (() => void) | null = null;

  /** What shaders are put on; it stays when the text changes. */
  get view(): Container {
    return this.node;
  }

  get text(): string {
    return this.#text;
  }
  set text(text: string) {
    if (this.disposed || text === this.#text) return;
    this.#text = text;
    this.#measureAnew();
  }

  get color(): number {
    return this.#style.color;
  }
  set color(color: number) {
    if (this.disposed || color === this.#style.color) return;
    this.#style = { ...this.#style, color };
    if (!this.#tinted || this.#prompted) this.paintAnew();
    else for (const sprite of this.#sprites) sprite.tint = color;
  }

  get fontSize(): number {
    return this.#style.px;
  }
  set fontSize(px: number) {
    this.#restyle({ ...this.#style, px });
  }

  /** "": the font that is the default one when the text is measured. */
  get font(): string {
    return this.#font;
  }
  set font(font: string) {
    if (this.disposed || font === this.#font) return;
    this.#font = font;
    this.#measureAnew();
  }

  get align(): TextStyle['align'] {
    return this.#style.align;
  }
  set align(align: TextStyle['align']) {
    this.#restyle({ ...this.#style, align });
  }

  get valign(): TextStyle['valign'] {
    return this.#style.valign;
  }
  set valign(valign: TextStyle['valign']) {
    this.#restyle({ ...this.#style, valign });
  }

  get auto() {
    return this.#auto;
  }
  set auto(auto) {
    if (this.disposed || auto === this.#auto) return;
    this.#auto = auto;
    this.#measureAnew();
  }

  /** Turns what is written into the kit's tags. */
  get parser(): ((text: string) => string) | null {
    return this.#parser;
  }
  set parser(parser: ((text: string) => string) | null) {
    if (this.disposed || parser === this.#parser) return;
    this.#parser = parser;
    this.#measureAnew();
  }

  /** Whether the player can write here. */
  get input(): boolean {
    return this.#input;
  }
  set input(input: boolean) {
    this.#input = input;
    this.solid = input;
    this.#measureAnew();
  }

  /** Stands in an empty input text. */
  get prompt(): string {
    return this.#prompt;
  }
  set prompt(prompt: string) {
    this.#prompt = prompt;
    this.#measureAnew();
  }

  /** Measures the text now, and gives the object its size when that follows the text. */
  updateSize(): void {
    if (this.disposed) return;
    const { width, height } = this.#measured;
    if (this.#auto === 'both') this.setSize(width, height);
    else if (this.#auto === 'height') this.setSize(this.width, height);
  }

  /** Whether tags are read without a parser. */
  protected get readsTags(): boolean {
    return false;
  }

  // Measuring

  #restyle(style: TextStyle): void {
    if (this.disposed) return;
    this.#style = style;
    this.#measureAnew();
  }

  #measureAnew(): void {
    if (this.disposed) return;
    this.#block = null;
    if (this.#auto === 'both' || this.#auto === 'height') this.updateSize();
    this.paintAnew();
  }

  get #measured(): TextBlock {
    const room = this.#room;
    if (!this.#block || room !== this.#blockRoom) this.#block = this.#measure(room);
    this.#blockRoom = room;
    return this.#block;
  }

  #measure(room: number): TextBlock {
    const face = this.#face;
    const height = lineHeight(face.px) + this.#style.lead;
    const measure = this.#isStamped ? stampMeasurer(face) : measurer(face);
    const broken = breakLines(this.#runs(), room, measure, height);
    // What is too long to be seen whole can be read while it is edited.
    const lines = this.#input ? broken.slice(0, 1) : broken;
    return {
      lines,
      lineHeight: height,
      width: Math.ceil(Math.max(...lines.map(line => line.width))),
      height: lines.length * height,
    };
  }

  get #face(): Typeface {
    return {
      family: familyOf(this.#font || settings.defaultFont),
      px: this.#style.px,
      bold: this.#style.bold,
    };
  }

  /** How wide a line may be. */
  get #room(): number {
    if (this.#auto === 'shrink') return Number.POSITIVE_INFINITY;
    if (this.#auto === 'both') return this.maxWidth || Number.POSITIVE_INFINITY;
    return this.width;
  }

  #runs(): TextRun[] {
    if (this.#prompted) return [plainRun(this.#prompt)];
    if (this.password) return [plainRun(hiddenLetter.repeat([...this.#text].length))];
    const text = this.#parser ? this.#parser(this.#text) : this.#text;
    return this.#hasTags ? parseTags(text) : [plainRun(text)];
  }

  get #hasTags(): boolean {
    return this.#parser !== null || this.readsTags;
  }

  get #isStamped(): boolean {
    return this.#style.stamped && !this.#hasTags;
  }

  get #prompted(): boolean {
    return this.#input && this.#text === '';
  }

  protected override sized(): void {
    if (this.#room === this.#blockRoom) this.paintAnew();
    else this.#measureAnew();
  }

  // Drawing

  /** What has changed is painted by the next frame that shows it. */
  paintAnew(): void {
    if (this.disposed || this.#paintIsOld) return;
    this.#paintIsOld = true;
    this.#waitForFrame();
  }

  #waitForFrame(): void {
    this.node.onRender = renderer => {
      if (this.#paintIsOld && isVisible(this.node) && !this.#isScrolledAway()) this.#paint(renderer);
      // Not at once: the renderer is walking through those that want to be called.
      if (!this.#waits) queueMicrotask(() => this.#stopWaiting());
    };
  }

  /** A text of a page that nobody looks at is not asked frame after frame; it waits again when it can be seen. */
  get #waits(): boolean {
    return this.#paintIsOld && this.shown && isVisible(this.node);
  }

  #stopWaiting(): void {
    if (!this.disposed && !this.#waits) this.node.onRender = null;
  }

  #paint(renderer: Renderer): void {
    this.#paintIsOld = false;
    this.#renderer = renderer;
    keepSharp(this);
    const block = this.#measured;
    const place = this.#placeOf(block);
    const resolution = Math.max(this.#pixelsPerUnit(renderer), settings.labelFontSizeScale);
    const stamped = this.#isStamped;
    if (!stamped || !this.#stamped) this.#freeSprites();
    const look = this.#look;
    this.#stamped = stamped;
    this.#tinted = this.#stamped || (look.outline === 0 && hasOneColor(block));
    const painted = this.#tinted ? { ...look, color: white } : look;
    this.#sprites = this.#stamped
      ? stampText(block, painted, resolution, this.#sprites)
      : paintText(block, painted, resolution * place.scale);
    for (const sprite of this.#sprites) {
      if (this.#tinted) sprite.tint = look.color;
      sprite.position.set(place.x + sprite.x * place.scale, place.y + sprite.y * place.scale);
      sprite.scale.set(sprite.scale.x * place.scale);
      if (!sprite.parent) this.node.addChild(sprite);
    }
    this.#placeImages(block, place);
  }

  /** Whether all of it lies above, below or to the right of what a scrolling component around it shows. */
  #isScrolledAway(): boolean {
    for (let frame = this.parent; frame; frame = frame.parent) {
      if (!frame.scroll) continue;
      const { x, y } = frame.node.toLocal(origin, this.node);
      // With room to spare: lines may overflow their object, which may be scaled as well.
      if (Math.max(x - frame.width, y - frame.height) > this.height) return true;
      if (y < 0 && y + 2 * Math.max(this.height, this.#measured.height) < 0) return true;
    }
    return false;
  }

  #placeOf(block: TextBlock): Place {
    const scale = this.#auto === 'shrink' ? Math.min(1, this.width / Math.max(1, block.width)) : 1;
    return {
      x: (this.width - block.width * scale) * alignShare[this.align],
      y: (this.height - block.height * scale) * valignShare[this.valign],
      scale,
    };
  }

  get #look(): TextLook {
    const style = this.#style;
    return { ...style, ...this.#face, color: this.#prompted ? promptColor : style.color };
  }

  /** Pixels of the screen for one unit, as the layer on which the text lies is drawn. */
  #pixelsPerUnit(renderer: Renderer): number {
    let outermost: KitObject = this;
    while (outermost.carrier) outermost = outermost.carrier;
    const { a, b } = outermost.node.getGlobalTransform(new Matrix(), false);
    return renderer.resolution * Math.hypot(a, b);
  }

  #freeSprites(): void {
    const own = !this.#stamped;
    for (const sprite of this.#sprites) sprite.destroy({ texture: own, textureSource: own });
    this.#sprites = [];
  }

  #placeImages(block: TextBlock, place: Place): void {
    const old = this.#images;
    this.#images = [];
    this.#eachPiece(block, (piece, x, y) => {
      if (!piece.run.image) return;
      const known = old.findIndex(image => image.url === piece.run.image);
      const image = known < 0 ? this.#newImage(piece.run.image) : old.splice(known, 1)[0];
      image?.setSize(piece.width * place.scale, block.lineHeight * place.scale);
      image?.setPosition(place.x + x * place.scale, place.y + y * place.scale);
      if (image) this.#images.push(image);
    });
    for (const image of old) {
      this.letGo(image);
      image.dispose();
    }
  }

  #newImage(url: string): Loader {
    const image = new Loader();
    image.fit = 'inside';
    image.align = 'center';
    image.valign = 'middle';
    this.hold(image, this.node, this.node.children.length, null);
    image.refreshShown();
    image.url = url;
    return image;
  }

  #eachPiece(block: TextBlock, visit: (piece: TextPiece, x: number, y: number) => void): void {
    block.lines.forEach((line, row) => {
      const start = lineStart(line, block, this.align);
      for (const piece of line.pieces) visit(piece, start + piece.x, row * block.lineHeight);
    });
  }

  // Touch

  protected override get held(): readonly KitObject[] {
    return this.#images;
  }

  protected override takes(x: number, y: number): KitObject | null {
    return this.#linkAt(x, y) === null ? super.takes(x, y) : this;
  }

  #linkAt(x: number, y: number): string | null {
    if (!this.#hasTags) return null;
    const block = this.#measured;
    const place = this.#placeOf(block);
    const point = { x: (x - place.x) / place.scale, y: (y - place.y) / place.scale };
    let link: string | null = null;
    this.#eachPiece(block, (piece, left, top) => {
      const inside = point.x >= left && point.x < left + piece.width;
      if (inside && point.y >= top && point.y < top + block.lineHeight) link = piece.run.link;
    });
    return link;
  }

  override respond(event: PressEvent, press: Finger): void {
    super.respond(event, press);
    if (event !== 'click') return;
    if (this.#input) this.focus();
    const { x, y } = this.fromRoot(press.x, press.y);
    const link = this.#linkAt(x, y);
    if (link === null) return;
    press.stop();
    this.emit('link', link);
  }

  // Typing

  /** Opens the keyboard for this text. */
  focus(): void {
    const renderer = this.#renderer;
    if (this.disposed || !this.#input || this.#endEditing || !renderer) return;
    // A page lays a field of its own over the text.
    this.node.renderable = kitHost.editText !== undefined;
    this.#endEditing = (kitHost.editText ?? editOnPage)({
      value: this.#text,
      password: this.password,
      maxLength: this.maxLength,
      align: this.align,
      color: cssColor(this.color),
      area: () => areaOnPage(renderer, this),
      fontAt: scale => fontOf(this.#face, scale),
      onInput: text => this.#typed(text),
      onEnd: () => {
        this.#endEditing = null;
        if (!this.disposed) this.node.renderable = true;
      },
    });
  }

  /** Adds to the text as the player's typing does. */
  type(text: string): void {
    this.#typed(this.#text + text);
  }

  #typed(text: string): void {
    const before = this.#text;
    this.text = this.maxLength > 0 ? text.slice(0, this.maxLength) : text;
    if (this.#text !== before) this.emit('input');
  }

  protected override shownChanged(): void {
    if (this.shown) this.revealed();
    else this.#endEditing?.();
  }

  protected override revealed(): void {
    if (this.#paintIsOld) this.#waitForFrame();
  }

  protected override cleanUp(): void {
    painted.delete(this);
    this.#endEditing?.();
    this.#freeSprites();
  }

  override setup(line: Line): void {
    if (line.style) this.#restyle(line.style);
    if (line.px !== undefined) this.fontSize = line.px;
    if (line.align !== undefined) this.align = line.align;
    if (line.valign !== undefined) this.valign = line.valign;
    if (line.color !== undefined) this.color = line.color;
    if (line.input !== undefined) this.input = true;
    if (line.input === 'password') this.password = true;
    if (line.length !== undefined) this.maxLength = line.length;
    if (line.prompt !== undefined) this.prompt = line.prompt;
    super.setup(line);
    if (line.text !== undefined) this.text = line.text;
    if (line.auto !== undefined && line.auto !== true) this.auto = line.auto;
  }
}

/** A text with colours, pictures and links. */
export class RichText extends TextField {
  protected override get readsTags(): boolean {
    return true;
  }
}

function hasOneColor(block: TextBlock): boolean {
  return block.lines.every(line => line.pieces.every(({ run }) => run.color === null));
}

function isVisible(node: Container): boolean {
  for (let n: Container | null = node; n; n = n.parent) if (!n.visible) return false;
  return true;
}
