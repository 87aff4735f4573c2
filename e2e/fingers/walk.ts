import type { PointData } from 'pixi.js';
import { seededRandom } from '../../server/testing/random';
import { withNames } from './addresses';
import { Curiosity } from './curiosity';
import { slipIn } from './proofreading';
import type { Survey, Target } from './survey';

/** The phone that is played on, and its line to the server. */
export interface Phone {
  /** Nothing is found while the page loads. */
  look(): Promise<Survey>;
  tap(point: PointData): Promise<void>;
  drag(from: PointData, to: PointData): Promise<void>;
  type(field: PointData, text: string): Promise<void>;
  wait(ms: number): Promise<void>;
  cutLine(): Promise<void>;
  /** After `hoursAway` the server has forgotten the connection. */
  mendLine(hoursAway?: number): Promise<void>;
  /** Exceptions and logged errors. */
  readonly errors: readonly string[];
}

const HOME_TAB = / > chk3$/;
const FIGHT_BUTTON = / > btn_fight$/;
const WAITING = /^\$(net|load)Mask/;
const LOGIN_BUTTON = / > btn_tour_login$/;
/** What somebody who wants to get back to the main window tries first. */
const EXITS = /(close|back|cancel|btn_tour_login|btn_enter)[^>]*$/i;
/** So many moves away from the main window, and the fingers have to show that there is a way back. */
const LONGEST_TRIP = 80;
/** With a pause after each they last a minute at least, which is enough for a busy machine to load the page. */
const TRIES_TO_GET_HOME = 300;
const PAUSE_MS = 200;
/** Mostly the next tap comes before the screen has settled. */
const PAUSES_MS = [0, 0, 30, 100, 200, 400];
/** The chance that a tap is a double tap, and the time between its halves. */
const HASTE = 0.3;
const HALVES_MS = [0, 50, 100, 150, 200, 250];
/** The chance that the fight button is tapped when it is in reach. */
const ZEAL = 0.1;
const MOVES_BETWEEN_CUTS = 60;
const MOVES_WITHOUT_LINE = 5;
const WORDS = ['', ' ', '0', '-1', '3', '1.5', '99999999999', 'SAMPLE', '新名字', "'%&\\", '长'.repeat(40)];
const MOVES_TOLD = 30;

/** Fingers without a plan. The seed fixes their choices, but not what the game has done by the time of each. */
export class Walk {
  /** All that was done, the newest last. */
  readonly moves: string[] = [];
  private readonly random: () => number;
  private readonly curiosity: Curiosity;
  private lineIsCut = false;

  constructor(
    private readonly phone: Phone,
    private readonly seed: number,
  ) {
    this.random = seededRandom(seed);
    this.curiosity = new Curiosity(this.random);
  }

  /** Goes on for so long, and ends in the main window. Throws at the first fault. */
  async go(seconds: number): Promise<void> {
    const end = performance.now() + 1000 * seconds;
    try {
      while (performance.now() < end) await this.makeTrip(end);
    } catch (cause) {
      const last = this.moves.slice(-MOVES_TOLD).join('\n');
      const report = `Seed ${this.seed}, move ${this.moves.length}: ${cause}\nThe last moves:\n${last}`;
      throw new Error(withNames(report), { cause });
    }
  }

  private async makeTrip(end: number): Promise<void> {
    for (let away = 0; away < LONGEST_TRIP && performance.now() < end; away++) {
      const targets = await this.look();
      // The page has started anew. A new account or hero would have little to tap.
      if (holds(targets, LOGIN_BUTTON)) break;
      if (holds(targets, HOME_TAB)) away = 0;
      if (targets.length > 0) await this.use(this.choose(targets));
      // Now a request may be on its way.
      await this.troubleLine();
      await this.phone.wait(this.oneOf(PAUSES_MS));
    }
    await this.getHome();
  }

  /** Curiosity alone would soon tire of the button that begins a fight. */
  private choose(targets: readonly Target[]): Target {
    const fight = targets.find(({ path }) => FIGHT_BUTTON.test(path));
    return fight && this.random() < ZEAL ? fight : this.curiosity.choose(targets);
  }

  private async getHome(): Promise<void> {
    await this.mendLine();
    const tries = new Map<string, number>();
    const turnOf = ({ path }: Target) => (tries.get(path) ?? 0) - (EXITS.test(path) ? 10 : 0);
    for (let count = 0; count < TRIES_TO_GET_HOME; count++) {
      const targets = await this.look();
      if (holds(targets, HOME_TAB)) return;
      const [next] = targets.toReversed().sort((one, other) => turnOf(one) - turnOf(other));
      if (next) {
        tries.set(next.path, (tries.get(next.path) ?? 0) + 1);
        await this.use(next);
      }
      await this.phone.wait(PAUSE_MS);
    }
    const { writings } = await this.phone.look();
    throw new Error(`there is no way out of: ${writings.map(({ text }) => text).join(' ')}`);
  }

  /** What can be touched, when all is well. */
  private async look(): Promise<Target[]> {
    const { targets, writings } = await this.phone.look();
    if (this.phone.errors.length > 0) throw new Error(this.phone.errors.join('\n'));
    for (const writing of writings) {
      const slip = slipIn(writing);
      if (slip) throw new Error(`${slip} in "${writing.text}" at ${writing.path}`);
    }
    return targets.filter(({ path }) => !WAITING.test(path));
  }

  private async use(target: Target): Promise<void> {
    const { path, use, x, y } = target;
    if (use === 'type') {
      const word = this.oneOf(WORDS);
      this.moves.push(`type "${word}" into ${path}`);
      await this.phone.type(target, word);
      return;
    }
    this.moves.push(`${use} ${path}`);
    const far = () => (this.random() - 0.6) * 500;
    if (use === 'drag') return this.phone.drag(target, { x: x + far(), y: y + far() });
    await this.phone.tap(target);
    if (this.random() > HASTE) return;
    this.moves.push('and again');
    await this.phone.wait(this.oneOf(HALVES_MS));
    await this.phone.tap(target);
  }

  private async troubleLine(): Promise<void> {
    if (this.random() > 1 / (this.lineIsCut ? MOVES_WITHOUT_LINE : MOVES_BETWEEN_CUTS)) return;
    if (this.lineIsCut) return this.mendLine(this.oneOf([0, 0, 1, 5]));
    this.moves.push('the line is cut');
    this.lineIsCut = true;
    await this.phone.cutLine();
  }

  private async mendLine(hoursAway = 0): Promise<void> {
    if (!this.lineIsCut) return;
    this.moves.push(`the line is back after ${hoursAway} hours`);
    this.lineIsCut = false;
    await this.phone.mendLine(hoursAway);
  }

  private oneOf<T>(choices: readonly T[]): T {
    return choices[Math.floor(this.random() * choices.length)];
  }
}

function holds(targets: readonly Target[], wanted: RegExp): boolean {
  return targets.some(({ path }) => wanted.test(path));
}
