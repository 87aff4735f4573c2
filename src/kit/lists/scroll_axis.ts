const springSeconds = 0.3;
/** Slower than this many units a second counts as standing. */
const restSpeed = 15;

/** One direction of scrolling: the position 0 … `limit`, and how it moves by itself. */
export class ScrollAxis {
  position = 0;

  #limit = 0;
  #speed = 0;
  #from = 0;
  #to = 0;
  #elapsed = -1;

  get limit(): number {
    return this.#limit;
  }
  set limit(limit: number) {
    this.#limit = limit;
    this.#to = this.clamp(this.#to);
  }

  get moving(): boolean {
    return this.#speed !== 0 || this.#elapsed >= 0;
  }

  /** How far the content lies beyond its edge: below 0 at the beginning, above 0 at the end. */
  get beyond(): number {
    return this.position - this.clamp(this.position);
  }

  /** Where the movement ends, as far as it is known. */
  get target(): number {
    return this.#elapsed >= 0 ? this.#to : this.clamp(this.position);
  }

  clamp(position: number): number {
    return Math.max(0, Math.min(position, this.limit));
  }

  stop(): void {
    this.#speed = 0;
    this.#elapsed = -1;
  }

  jump(position: number): void {
    this.stop();
    this.position = this.clamp(position);
  }

  glide(position: number): void {
    this.stop();
    this.#to = this.clamp(position);
    if (this.#to === this.position) return;
    this.#from = this.position;
    this.#elapsed = 0;
  }

  shift(distance: number): void {
    this.position += distance;
    this.#from += distance;
    this.#to += distance;
  }

  /** Follows the finger; beyond an edge half as far. */
  drag(distance: number): void {
    this.stop();
    const beyond = this.beyond;
    const free = this.clamp(this.position) + beyond * 2 + distance;
    const edge = this.clamp(free);
    this.position = edge + (free - edge) / 2;
  }

  release(speed: number): void {
    if (this.beyond !== 0) this.glide(this.position);
    else if (Math.abs(speed) > restSpeed) this.#speed = speed;
  }

  /** `deceleration`: the part of the speed that is left after a second. True when the position has changed. */
  update(seconds: number, deceleration: number): boolean {
    const before = this.position;
    if (this.#elapsed >= 0) this.#glideOn(seconds);
    else if (this.#speed !== 0) this.#rollOn(seconds, deceleration);
    return this.position !== before;
  }

  #glideOn(seconds: number): void {
    this.#elapsed += seconds;
    const left = Math.max(0, 1 - this.#elapsed / springSeconds);
    this.position = left === 0 ? this.#to : this.#to + (this.#from - this.#to) * left ** 3;
    if (left === 0) this.stop();
  }

  #rollOn(seconds: number, deceleration: number): void {
    const left = deceleration ** seconds;
    this.position += (this.#speed * (left - 1)) / Math.log(deceleration);
    this.#speed *= left;
    if (this.beyond !== 0) this.#swingBack();
    else if (Math.abs(this.#speed) < restSpeed) this.#speed = 0;
  }

  /** A roll that meets an edge goes a little further and comes back. */
  #swingBack(): void {
    const overshoot = Math.max(-30, Math.min(this.#speed * 0.02, 30));
    this.position = this.clamp(this.position) + overshoot;
    this.glide(this.position);
  }
}
