import { Deferred } from '../framework/async';

/** Seconds without any file after which the line counts as dead. */
const PATIENCE = 30;

/**
 * Files on their way, by path. A host may forget one, and no browser says that a line is dead: when nothing has come for
 * long, all are given up, so that whoever waits can tell the player and ask again.
 */
export class Loads {
  readonly #running = new Map<string, Deferred<unknown>>();
  #silence = 0;
  #timer: ReturnType<typeof setInterval> | undefined;

  constructor(private readonly onGivenUp: () => void) {}

  /** Whoever asks for a file that is on its way waits for the same one. */
  run(path: string, load: () => Promise<unknown>): Promise<unknown> {
    const running = this.#running.get(path);
    if (running) return running.promise;
    const result = new Deferred<unknown>();
    if (this.#running.size === 0) this.#watch();
    this.#running.set(path, result);
    load()
      // Before anybody hears of it: whoever hears of a failure may ask again at once.
      .finally(() => this.#end(path, result))
      .then(
        asset => result.resolve(asset),
        error => result.reject(error),
      );
    return result.promise;
  }

  /** Ends when nothing is on its way. */
  async end(): Promise<void> {
    while (this.#running.size > 0) {
      await Promise.allSettled([...this.#running.values()].map(({ promise }) => promise));
    }
  }

  #watch(): void {
    this.#silence = 0;
    clearInterval(this.#timer);
    // Counted, since a page that is put aside gets neither files nor ticks.
    this.#timer = setInterval(() => ++this.#silence >= PATIENCE && this.#giveUp(), 1000);
  }

  #end(path: string, result: Deferred<unknown>): void {
    this.#silence = 0;
    if (this.#running.get(path) === result) this.#running.delete(path);
    if (this.#running.size === 0) clearInterval(this.#timer);
  }

  #giveUp(): void {
    const lost = [...this.#running];
    this.#running.clear();
    clearInterval(this.#timer);
    this.onGivenUp();
    for (const [path, result] of lost) result.reject(new Error(`${path} does not come`));
  }
}
