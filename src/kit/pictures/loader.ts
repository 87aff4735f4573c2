import type { Texture } from 'pixi.js';
import { Logger } from '../../framework/logger';
import { TimerService } from '../../framework/timers';
import { kitHost } from '../host';
import { Component } from '../objects/component';
import type { KitObject } from '../objects/object';
import { factory } from '../packages/factory';
import type { Line } from '../packages/line';
import { packages } from '../packages/packages';
import { ClipPicture } from './clip';
import type { Drawing } from './picture_view';

/** Until a picture that has not come is asked for again, in ms; then each time twice as long: it may never come. */
const FIRST_PAUSE = 2000;

type Delivery = (error: string | null, url: string, asset: Texture | null) => void;

/** Shows whatever an address stands for: a picture, clip or component of a package, or a picture from outside. */
export class Loader extends ClipPicture {
  /** Loads pictures from outside; each one that it delivers is given back once through `freeExtenalResFn`. */
  static loadExtenalResFn: ((url: string, type: unknown, done: Delivery) => void) | null = null;
  static freeExtenalResFn: ((url: string, type: unknown) => void) | null = null;

  /** Ends when the work has, and the picture from outside has come or failed: a loader then shows it at once. */
  static async withPicture<T>(url: string, work: Promise<T>): Promise<T> {
    const load = Loader.loadExtenalResFn;
    if (!load) return work;
    const coming = new Promise(resolve => load(url, undefined, (_error, _url, asset) => resolve(asset)));
    try {
      return await work;
    } finally {
      // What is given back stays for a while.
      if (await coming) Loader.freeExtenalResFn?.(url, undefined);
    }
  }

  #url = '';
  #spriteType: Drawing = 'simple';
  #autoSize = false;
  #fit: 'none' | 'inside' | 'outside' | 'free' = 'free';
  #align: 'left' | 'center' | 'right' = 'left';
  #valign: 'top' | 'middle' | 'bottom' = 'top';
  #sourceWidth = 0;
  #sourceHeight = 0;
  #component: Component | null = null;
  /** Address of the shown picture while the load hook's hold on it lasts. */
  #borrowed = '';
  /** Counts changes of the content; a load belongs to the one in which it began. */
  #change = 0;

  get url(): string {
    return this.#url;
  }
  set url(url: string) {
    if (this.disposed || url === this.#url) return;
    if (!this.#replace(url)) return;
    if (url.startsWith('ui://')) this.#showItem(url);
    else if (url) this.#load(url);
  }

  get texture(): Texture | null {
    return this.picture.texture;
  }
  set texture(texture: Texture | null) {
    if (this.disposed) return;
    if (this.#replace('')) this.#showTexture(texture);
  }

  /** How pictures from outside are drawn; those of packages know it themselves. */
  get spriteType(): Drawing {
    return this.#spriteType;
  }
  set spriteType(type: Drawing) {
    if (this.disposed || type === this.#spriteType) return;
    this.#spriteType = type;
    if (this.texture && !this.#url.startsWith('ui://')) this.picture.show(this.texture, type);
  }

  /** The loader takes the size of what it shows. */
  get autoSize(): boolean {
    return this.#autoSize;
  }
  set autoSize(auto: boolean) {
    this.#autoSize = auto;
    this.#arrange();
  }

  get fit() {
    return this.#fit;
  }
  set fit(fit) {
    this.#fit = fit;
    this.#arrange();
  }

  get align() {
    return this.#align;
  }
  set align(align) {
    this.#align = align;
    this.#arrange();
  }

  get valign() {
    return this.#valign;
  }
  set valign(valign) {
    this.#valign = valign;
    this.#arrange();
  }

  /** Units after which a tiled picture repeats, whatever pixels it has. */
  set tileWidth(width: number) {
    this.picture.setTileWidth(width);
  }

  get component(): Component | null {
    return this.#component;
  }

  get sourceWidth(): number {
    return this.#sourceWidth;
  }

  get sourceHeight(): number {
    return this.#sourceHeight;
  }

  #showItem(url: string): void {
    const entry = packages.find(url);
    const shown = entry?.kind === 'item' ? this.#showComponent(url) : entry;
    if (!shown) {
      Logger.error(`Nothing can be shown for ${url}`);
      this.node.emit('onerror');
      return;
    }
    this.#loaded(shown.width, shown.height);
    if (entry?.kind === 'picture') this.picture.show(entry.texture, entry.drawing);
    else if (entry?.kind === 'clip') this.showClip(entry);
    this.node.emit('onloaded');
  }

  #showComponent(url: string): Component | null {
    const object = factory.create(url);
    if (!(object instanceof Component)) {
      object?.dispose();
      return null;
    }
    this.#component = object;
    this.hold(object, this.node, this.node.children.length, null);
    object.refreshShown();
    return object;
  }

  #load(url: string, pause = FIRST_PAUSE): void {
    const change = this.#change;
    const receive = (asset: Texture, borrowed: boolean) => {
      if (change !== this.#change) {
        if (borrowed) Loader.freeExtenalResFn?.(url, undefined);
        return;
      }
      if (borrowed) this.#borrowed = url;
      this.#showTexture(asset);
      this.node.emit('onloaded');
    };
    const loadAgain = () => {
      if (change === this.#change) this.#load(url, 2 * pause);
    };
    if (Loader.loadExtenalResFn) {
      Loader.loadExtenalResFn(url, undefined, (error, _url, asset) => {
        if (error) Logger.warn(error);
        if (asset) receive(asset, true);
        else TimerService.inst.add(pause, 1, loadAgain, this);
      });
    } else {
      kitHost.texture(url).then(
        asset => receive(asset, false),
        error => Logger.warn(`${url} cannot be shown`, error),
      );
    }
  }

  #showTexture(texture: Texture | null): void {
    this.picture.show(texture, this.#spriteType);
    this.#loaded(texture?.width ?? 0, texture?.height ?? 0);
  }

  #loaded(width: number, height: number): void {
    this.#sourceWidth = width;
    this.#sourceHeight = height;
    this.#arrange();
  }

  /** Clears the content; false when whoever heard of it has asked for something else already. */
  #replace(url: string): boolean {
    const empty = this.#url === '' && !this.texture;
    this.#url = url;
    const change = ++this.#change;
    if (!empty) this.#clear();
    return change === this.#change;
  }

  #clear(): void {
    this.dropClip();
    this.picture.show(null);
    this.#sourceWidth = 0;
    this.#sourceHeight = 0;
    const component = this.#component;
    this.#component = null;
    if (component) {
      this.letGo(component);
      component.dispose();
    }
    const borrowed = this.#borrowed;
    this.#borrowed = '';
    if (borrowed) Loader.freeExtenalResFn?.(borrowed, undefined);
  }

  protected override sized(): void {
    this.#arrange();
  }

  #arrange(): void {
    const sourceWidth = this.#sourceWidth;
    const sourceHeight = this.#sourceHeight;
    if (this.disposed || sourceWidth === 0 || sourceHeight === 0) return;
    if (this.#autoSize) this.setSize(sourceWidth, sourceHeight);
    const [scaleX, scaleY] = this.#scales(this.width / sourceWidth, this.height / sourceHeight);
    const x = { left: 0, center: 0.5, right: 1 }[this.#align] * (this.width - sourceWidth * scaleX);
    const y = { top: 0, middle: 0.5, bottom: 1 }[this.#valign] * (this.height - sourceHeight * scaleY);
    this.picture.place(x, y, sourceWidth * scaleX, sourceHeight * scaleY);
    this.#component?.setScale(scaleX, scaleY);
    this.#component?.setPosition(x, y);
  }

  #scales(x: number, y: number): [number, number] {
    switch (this.#fit) {
      case 'none':
        return [1, 1];
      case 'inside':
        return [Math.min(x, y), Math.min(x, y)];
      case 'outside':
        return [Math.max(x, y), Math.max(x, y)];
      case 'free':
        return [x, y];
    }
  }

  protected override get held(): readonly KitObject[] {
    return this.#component ? [this.#component] : [];
  }

  protected override cleanUp(): void {
    this.#replace('');
  }

  override setup(line: Line): void {
    super.setup(line);
    if (line.fit !== undefined) this.fit = line.fit;
    if (line.align !== undefined) this.align = line.align;
    if (line.valign !== undefined) this.valign = line.valign;
    if (line.auto !== undefined) this.autoSize = true;
    if (line.icon !== undefined) this.url = line.icon;
  }
}
