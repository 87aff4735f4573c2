import { Vec2 } from '../../framework/geometry';
import { random } from '../../framework/random';

const SPACING = 160;
const TRIES = 120;
/** The ring lies between this share of the map's half diagonal and the whole of it. */
const INNER = 0.8;

/** The digits of a number in a base, mirrored behind the point: one after another they fill 0 to 1 evenly. */
function radicalInverse(number: number, base: number): number {
  let result = 0;
  for (let rest = number, place = 1 / base; rest > 0; rest = Math.floor(rest / base), place /= base) {
    result += (rest % base) * place;
  }
  return result;
}

/** Points far out, in the corners of the map, that keep away from each other as long as there is room. */
export class OuterRing {
  private sequence = 1;
  private turn = 0;
  private given: Vec2[] = [];

  /** For a new wave. */
  reset(): void {
    this.given = [];
    this.turn = 2 * Math.PI * random.next();
  }

  nextPoint([width, height]: readonly [number, number]): Vec2 {
    const centre = new Vec2(width / 2, height / 2);
    let least = SPACING;
    let found: Vec2 | null = null;
    for (let tried = 0; tried < TRIES; tried++) {
      const { x, y } = this.candidate(centre);
      if (x >= 0 && x <= width && y >= 0 && y <= height) {
        const point = new Vec2(Math.floor(x), Math.floor(y));
        found = point;
        if (this.given.every(other => other.distance(point) >= least)) break;
      }
      if (tried === 40) least *= Math.sqrt(0.75);
      if (tried === 80) least *= Math.sqrt(0.5);
    }
    if (found) this.given.push(found);
    return found ?? new Vec2(Math.floor(centre.x), Math.floor(centre.y));
  }

  private candidate(centre: Vec2): Vec2 {
    const number = this.sequence++;
    const angle = 2 * Math.PI * radicalInverse(number, 2) + this.turn;
    const radius = centre.length() * Math.sqrt(INNER ** 2 + (1 - INNER ** 2) * radicalInverse(number, 3));
    return new Vec2(radius, 0).rotate(angle).add(centre);
  }
}
