import type { Container } from 'pixi.js';
import { clock } from '../../framework/clock';
import type { Finger } from '../input/press';
import type { Component } from '../objects/component';
import { settings } from '../settings';
import { type Mover, movers } from '../update';
import { ScrollAxis } from './scroll_axis';

/** A finger must move this far before it scrolls. */
const dragDistance = 10;
/** How much of a finger's way, in ms, tells its speed at the end. */
const speedWindow = 100;
/** Faster than this many units a second turns a page, however short the way was. */
const flickSpeed = 300;

interface Step {
  readonly time: number;
  readonly x: number;
  readonly y: number;
}

/** Hears of every movement before the listeners of "scroll" and "scrollEnd". */
export interface ScrollFollower {
  scrolled(): void;
  scrollRests(): void;
  /** The player or code leads the content elsewhere than the present movement does. */
  redirected(): void;
}

/** Moves the content of a component that is larger than the component. */
export class ScrollPane implements Mover {
  /** A release ends at a whole page, as wide as the view. */
  paged = false;
  follower: ScrollFollower | null = null;

  readonly component: Component;
  readonly #content: Container;
  readonly #across = new ScrollAxis();
  readonly #down = new ScrollAxis();
  readonly #ways: string;
  #contentWidth = 0;
  #contentHeight = 0;
  /** The size has been set by code and does not follow the children. */
  #sizeIsSet = false;
  #sizeIsOld = true;
  /** The finger that drags the content, and its last steps. */
  #finger: Finger | null = null;
  #way: Step[] = [];
  /** A movement has begun whose end nobody has been told yet. */
  #restless = false;

  /** `ways`: "v", "h" or "vh". */
  constructor(component: Component, ways: string) {
    this.component = component;
    this.#ways = ways;
    this.#content = component.loosen();
  }

  /** 0 at the left edge. */
  get x(): number {
    this.settle();
    return this.#across.clamp(this.#across.position);
  }

  /** 0 at the top. */
  get y(): number {
    this.settle();
    return this.#down.clamp(this.#down.position);
  }

  get viewWidth(): number {
    return this.component.width;
  }

  get viewHeight(): number {
    return this.component.height;
  }

  get contentHeight(): number {
    this.settle();
    return this.#contentHeight;
  }

  get dragging(): boolean {
    return this.#finger !== null;
  }

  setPosition(x: number, y: number, animated = false): void {
    if (this.component.disposed) return;
    this.settle();
    this.follower?.redirected();
    if (animated) {
      this.#across.glide(x);
      this.#down.glide(y);
      this.#setOff();
      return;
    }
    const { position: left } = this.#across;
    const { position: top } = this.#down;
    this.#across.jump(x);
    this.#down.jump(y);
    if (this.#across.position === left && this.#down.position === top) return;
    this.#moved();
    this.follower?.scrollRests();
  }

  #setOff(): void {
    if (this.component.disposed) return;
    this.#restless ||= this.#across.moving || this.#down.moving;
    movers.scrolling.add(this);
  }

  /** The content before the view has become longer; what is in view stays there, also while it moves. */
  shift(x: number, y: number): void {
    this.settle();
    this.#across.shift(x);
    this.#down.shift(y);
    this.#place();
  }

  /** Holds until the next call, or until `followContent`. */
  setContentSize(width: number, height: number): void {
    this.#sizeIsSet = true;
    this.#contentWidth = width;
    this.#contentHeight = height;
    this.#sizeIsOld = true;
    this.settle();
  }

  /** The size is that of the children again, from now on. */
  followContent(): void {
    this.#sizeIsSet = false;
    this.#sizeIsOld = true;
    this.settle();
  }

  /** Moves as little as needed to show a part of the content, or so that it comes first. False: it was there. */
  showPart(x: number, y: number, width: number, height: number, animated = false, first = false): boolean {
    this.settle();
    const nearest = (axis: ScrollAxis, view: number, start: number, size: number) => {
      const now = axis.target;
      if (first || start < now || size > view) return axis.clamp(start);
      return axis.clamp(Math.max(now, start + size - view));
    };
    const left = nearest(this.#across, this.viewWidth, x, width);
    const top = nearest(this.#down, this.viewHeight, y, height);
    const moves = left !== this.#across.position || top !== this.#down.position;
    this.setPosition(left, top, animated);
    return moves;
  }

  // What the component reports

  /** The component has another size, or a child has come, gone, moved or changed its size. */
  contentChanged(): void {
    if (this.#sizeIsOld) return;
    this.#sizeIsOld = true;
    movers.scrolling.add(this);
  }

  /** The component is being disposed. */
  end(): void {
    movers.scrolling.delete(this);
    this.follower = null;
    this.#finger = null;
  }

  /** Brings the limits up to date, which is done at the latest when somebody asks or a frame comes. */
  settle(): void {
    if (!this.#sizeIsOld || this.component.disposed) return;
    this.#sizeIsOld = false;
    if (!this.#sizeIsSet) {
      const { width, height } = this.component.contentSize();
      this.#contentWidth = width;
      this.#contentHeight = height;
    }
    const limitedX = this.#limit(this.#across, 'h', this.#contentWidth - this.viewWidth);
    const limitedY = this.#limit(this.#down, 'v', this.#contentHeight - this.viewHeight);
    if (limitedX || limitedY) this.#moved();
  }

  #limit(axis: ScrollAxis, way: string, limit: number): boolean {
    axis.limit = this.#ways.includes(way) ? Math.max(0, limit) : 0;
    if (this.dragging || axis.moving || axis.beyond === 0) return false;
    axis.jump(axis.position);
    return true;
  }

  // Fingers

  /**
   * The content stands still, but for a page that is being turned. A finger on moving content does not mean what
   * lies there.
   */
  pressed(press: Finger): void {
    for (const axis of [this.#across, this.#down]) {
      if (!axis.moving || axis.beyond !== 0) continue;
      press.dropped = true;
      if (this.paged) continue;
      axis.stop();
      this.follower?.redirected();
    }
  }

  /** Moves on by a turn of the mouse wheel; false when the content cannot move that way. Pages are only dragged. */
  wheel(dx: number, dy: number): boolean {
    this.settle();
    const left = this.#across.clamp(this.#across.target + dx);
    const top = this.#down.clamp(this.#down.target + dy);
    if (this.paged || (left === this.#across.target && top === this.#down.target)) return false;
    this.setPosition(left, top, true);
    return true;
  }

  /** Whether a finger that has moved this far drags the content. */
  takesDrag(dx: number, dy: number): boolean {
    this.settle();
    const [across, down] = [Math.abs(dx), Math.abs(dy)];
    if (Math.max(across, down) <= dragDistance) return false;
    return (across > down ? this.#across : this.#down).limit > 0;
  }

  dragBegin(press: Finger): void {
    this.follower?.redirected();
    this.#finger = press;
    this.#restless = true;
    this.#way = [{ time: clock.now(), x: press.x, y: press.y }];
  }

  dragMove(press: Finger): void {
    const last = this.#way.at(-1);
    if (!last || press !== this.#finger) return;
    if (this.#across.limit > 0) this.#across.drag(last.x - press.x);
    if (this.#down.limit > 0) this.#down.drag(last.y - press.y);
    const now = clock.now();
    this.#way = [
      ...this.#way.filter(step => now - step.time < speedWindow),
      { time: now, x: press.x, y: press.y },
    ];
    this.#moved();
  }

  dragEnd(press: Finger): void {
    if (press !== this.#finger) return;
    this.#finger = null;
    this.#reportPull();
    const speed = press.canceled ? { x: 0, y: 0 } : this.#speed();
    this.#release(this.#across, this.viewWidth, speed.x);
    this.#release(this.#down, this.viewHeight, speed.y);
    this.#setOff();
  }

  #release(axis: ScrollAxis, view: number, speed: number): void {
    if (!this.paged || axis.limit === 0) {
      axis.release(speed);
      return;
    }
    const flick = Math.abs(speed) > flickSpeed ? Math.sign(speed) / 2 : 0;
    axis.glide(Math.round(axis.position / view + flick) * view);
  }

  /** Units a second, in the direction in which the position grows. */
  #speed(): { x: number; y: number } {
    const now = clock.now();
    const first = this.#way.find(step => now - step.time < speedWindow);
    const last = this.#way.at(-1);
    if (!first || !last || first === last) return { x: 0, y: 0 };
    const seconds = Math.max(now - first.time, 8) / 1000;
    return { x: (first.x - last.x) / seconds, y: (first.y - last.y) / seconds };
  }

  #reportPull(): void {
    const beyond = this.#ways.includes('v') ? this.#down.beyond : this.#across.beyond;
    const needed = settings.listDragReleaseTriggerSensitivity;
    if (beyond < -needed) this.component.emit('pullHeader');
    else if (beyond > needed) this.component.emit('pullFooter');
  }

  // Movement

  move(seconds: number): void {
    this.settle();
    const movedX = this.#across.update(seconds, settings.scrollDeceleration);
    const movedY = this.#down.update(seconds, settings.scrollDeceleration);
    if (movedX || movedY) this.#moved();
    if (this.#across.moving || this.#down.moving) return;
    movers.scrolling.delete(this);
    if (!this.#restless || this.dragging) return;
    this.#restless = false;
    this.#place();
    this.follower?.scrollRests();
    this.component.emit('scrollEnd');
  }

  #moved(): void {
    this.#place();
    this.follower?.scrolled();
    this.component.emit('scroll');
  }

  #place(): void {
    if (this.component.disposed) return;
    const free = this.dragging || this.#across.moving || this.#down.moving;
    const [x, y] = [this.#across.position, this.#down.position];
    // Content that rests lies on whole units, where lines are sharp.
    this.#content.position.set(free ? -x : -Math.round(x), free ? -y : -Math.round(y));
  }
}
