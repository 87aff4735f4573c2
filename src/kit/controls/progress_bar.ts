import { clamp } from '../../framework/geometry';
import { type Tweening, tweenValue } from '../../framework/tweens';
import { Component } from '../objects/component';
import type { KitObject } from '../objects/object';
import type { Line } from '../packages/line';
import type { Picture } from '../pictures/picture';
import type { TextField } from '../text/text';

export type TitleKind = 'percent' | 'value' | 'max' | 'valueMax';

/** A component, or a picture that can be filled instead of stretched. */
type Bar = KitObject & Partial<Pick<Picture, 'fill' | 'fillAmount'>>;

/** Where a bar lies when it is full. */
interface Track {
  readonly vertical: boolean;
  readonly start: number;
  /** What the whole object is longer than the full bar. */
  readonly margin: number;
}

function fills(bar: Bar): boolean {
  return bar.fill !== undefined && bar.fill !== 'none';
}

/** 100 x 0.29 is a little less than 29, which shall not show. */
function wholePercent(ratio: number): number {
  return Math.floor(100 * ratio + 1e-9);
}

/** Shows how far a value is on its way from `min` to `max`. */
export class ProgressBar extends Component {
  /** How values are written by all bars that have no `wrapValueCb`. */
  static wrapNumCb: ((value: number) => string) | null = null;

  #min = 0;
  #max = 100;
  #value = 50;
  #shows: TitleKind = 'percent';
  #reverse = false;
  #wrapPercent: ((ratio: number) => string) | null = null;
  #wrapValue: ((value: number) => string) | null = null;
  #run: (Tweening & { readonly value: number }) | null = null;

  #bar: Bar | null = null;
  #track: Track = { vertical: false, start: 0, margin: 0 };
  /** Lies behind the bar and keeps its old length until an animation ends. */
  #lagging: Bar | null = null;
  #title: TextField | null = null;
  #clip: (KitObject & { frame?: number }) | null = null;

  get min(): number {
    return this.#min;
  }
  set min(min: number) {
    if (min === this.#min) return;
    this.#min = min;
    this.refresh();
  }

  get max(): number {
    return this.#max;
  }
  set max(max: number) {
    if (max === this.#max) return;
    this.#max = max;
    this.refresh();
  }

  /** During an animation the value to which it leads. */
  get value(): number {
    return this.#value;
  }
  set value(value: number) {
    if (value === this.#value) return;
    this.#run?.stop();
    this.#value = value;
    this.refresh();
  }

  /** What the title tells. */
  get shows(): TitleKind {
    return this.#shows;
  }
  set shows(shows: TitleKind) {
    if (shows === this.#shows) return;
    this.#shows = shows;
    this.refresh();
  }

  /** The bar shrinks towards its far end. */
  get reverse(): boolean {
    return this.#reverse;
  }
  set reverse(reverse: boolean) {
    this.#reverse = reverse;
    this.refresh();
  }

  get wrapPercentCb(): ((ratio: number) => string) | null {
    return this.#wrapPercent;
  }
  set wrapPercentCb(wrap: ((ratio: number) => string) | null) {
    this.#wrapPercent = wrap;
    this.refresh();
  }

  get wrapValueCb(): ((value: number) => string) | null {
    return this.#wrapValue;
  }
  set wrapValueCb(wrap: ((value: number) => string) | null) {
    this.#wrapValue = wrap;
    this.refresh();
  }

  /** Moves the bar from what it shows now; the bar behind it follows when the time is over. */
  tweenValue(value: number, seconds: number): Tweening {
    const from = this.#shownValue;
    this.#run?.stop();
    this.#value = value;
    const run = tweenValue(from, value, seconds * 1000, 'linear', now => {
      if (this.disposed) return;
      this.#draw(now);
      if (now === value) this.#catchUp();
    });
    this.#run = run;
    if (this.disposed) run.stop();
    return run;
  }

  get #shownValue(): number {
    return this.#run?.running ? this.#run.value : this.#value;
  }

  /** Draws everything as it stands now. */
  protected refresh(): void {
    if (this.disposed) return;
    this.#draw(this.#shownValue);
    this.#catchUp();
  }

  #draw(value: number): void {
    const ratio = this.ratioOf(value);
    if (this.#title) this.#title.text = this.#titleFor(value, ratio);
    if (this.#clip && 'frame' in this.#clip) this.#clip.frame = wholePercent(ratio);
    const bar = this.#bar;
    if (!bar) return;
    if (fills(bar)) {
      bar.fillAmount = this.#reverse ? 1 - ratio : ratio;
      return;
    }
    const { vertical, start } = this.#track;
    const full = this.fullLength;
    const length = Math.round(full * ratio);
    const from = this.#reverse ? start + full - length : start;
    bar.setSize(vertical ? bar.width : length, vertical ? length : bar.height);
    bar.setPosition(vertical ? bar.x : from, vertical ? from : bar.y);
  }

  protected ratioOf(value: number): number {
    const range = this.#max - this.#min;
    return range === 0 ? 0 : clamp((value - this.#min) / range, 0, 1);
  }

  protected get track(): Track {
    return this.#track;
  }

  protected get fullLength(): number {
    return Math.max(0, (this.#track.vertical ? this.height : this.width) - this.#track.margin);
  }

  #titleFor(value: number, ratio: number): string {
    if (this.#shows === 'percent') return this.#wrapPercent?.(ratio) ?? `${wholePercent(ratio)}%`;
    const wrap = this.#wrapValue ?? ProgressBar.wrapNumCb ?? String;
    if (this.#shows === 'value') return wrap(Math.trunc(value));
    if (this.#shows === 'max') return wrap(Math.trunc(this.#max));
    return `${wrap(Math.trunc(value))} / ${wrap(Math.trunc(this.#max))}`;
  }

  #catchUp(): void {
    const [bar, lagging] = [this.#bar, this.#lagging];
    if (!bar || !lagging) return;
    if (fills(bar) && fills(lagging)) {
      lagging.fillAmount = bar.fillAmount;
      return;
    }
    lagging.setSize(bar.width, bar.height);
    lagging.setPosition(bar.x, bar.y);
  }

  override setSize(width: number, height: number): void {
    super.setSize(width, height);
    // After the relations, which take a half full bar for a full one.
    if (this.#bar) this.refresh();
  }

  override findParts(): void {
    super.findParts();
    const across = this.child('bar');
    const bar = across ?? this.child('bar_v');
    this.#lagging = this.child('bar_bg');
    this.#title = this.child<TextField>('title');
    this.#clip = this.child('ani');
    if (bar) {
      this.#track = across
        ? { vertical: false, start: bar.x, margin: this.width - bar.width }
        : { vertical: true, start: bar.y, margin: this.height - bar.height };
    }
    this.#bar = bar;
    this.refresh();
  }

  override setup(line: Line): void {
    super.setup(line);
    if (line.range) {
      this.#run?.stop();
      [this.#min, this.#max, this.#value] = line.range;
    }
    if (line.shows) this.#shows = line.shows;
    if (line.reverse) this.#reverse = true;
    if (line.range || line.shows || line.reverse) this.refresh();
  }

  protected override cleanUp(): void {
    this.#run?.stop();
    super.cleanUp();
  }
}
