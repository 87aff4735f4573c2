/*
 * Turns the place of a finger into a value and keeps a grip at the end of the bar. A press is
 * converted into the slider's own units, freed of its distance from the grip's centre and mapped
 * onto the range. The inherited setter of the value then calls refresh, which is extended here to
 * move the grip too.
 */
import { clamp } from '../../framework/geometry';
import type { Finger, PressEvent } from '../input/press';
import type { KitObject } from '../objects/object';
import { ProgressBar } from './progress_bar';

/** A bar whose value the player sets; "change" tells of each new value that the player has chosen. */
export class Slider extends ProgressBar {
  /** Only whole values. */
  whole = true;

  #grip: KitObject | null = null;
  /** How far the finger is from the grip's centre. */
  #hold = 0;

  constructor() {
    super();
    this.solid = true;
  }

  override respond(event: PressEvent, press: Finger): void {
    super.respond(event, press);
    if (event !== 'touchBegin' && event !== 'touchMove') return;
    press.claimed = true;
    const along = this.#along(press);
    if (event === 'touchBegin') {
      const grip = this.#grip;
      const off = along - this.#centre;
      // With a grip 20 wide centred at 60, a touch at 65 keeps 5 and nothing jumps; one at 90
      // misses the grip, keeps 0 and brings the bar there.
      this.#hold = grip && Math.abs(off) <= this.#gripLength / 2 ? off : 0;
    }
    this.#choose(along - this.#hold);
  }

  #along(press: Finger): number {
    const point = this.fromRoot(press.x, press.y);
    return this.track.vertical ? point.y : point.x;
  }

  #choose(along: number): void {
    const { min, max, track, fullLength } = this;
    // With a start of 10 and a full length of 200, 60 gives 0.25: 25 on a range from 0 to 100, or
    // 75 in reverse. The 1 prevents a division by zero.
    const part = clamp((along - track.start) / Math.max(1, fullLength), 0, 1);
    const exact = min + (max - min) * (this.reverse ? 1 - part : part);
    const value = this.whole ? Math.round(exact) : exact;
    if (value === this.value) return;
    this.value = value;
    this.emit('change');
  }

  /** Where the grip's centre belongs: at the end of the bar. */
  get #centre(): number {
    const ratio = this.ratioOf(this.value);
    return this.track.start + this.fullLength * (this.reverse ? 1 - ratio : ratio);
  }

  get #gripLength(): number {
    return (this.track.vertical ? this.#grip?.height : this.#grip?.width) ?? 0;
  }

  protected override refresh(): void {
    super.refresh();
    const grip = this.#grip;
    if (!grip || this.disposed) return;
    const start = Math.round(this.#centre - this.#gripLength / 2);
    // Shifts by the difference between the wanted edge and the present one, so x and y need not be
    // that edge themselves.
    if (this.track.vertical) grip.setPosition(grip.x, grip.y + start - grip.top);
    else grip.setPosition(grip.x + start - grip.left, grip.y);
  }

  override findParts(): void {
    // Found before the inherited step, which ends with a refresh that already places the grip.
    this.#grip = this.child('grip');
    super.findParts();
  }
}
