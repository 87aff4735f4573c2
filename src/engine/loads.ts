import { Deferred } from '../framework/async';

/** Seconds without any file after which the line counts as dead. */
const PATIENCE = 30;
/** Seconds in which only files come that were asked for later. On a line of 24 KB/s the largest ones need up to 60. */
const LONG_PATIENCE = 90;

interface Load {
  readonly result: Deferred<unknown>;
  /** Seconds without any file. */
  silence: number;
  /** Seconds without any file that was asked for before this one: browsers let the others wait in a queue. */
  overtaken: number;
}

/**
 * Files on their way, by path, in the order in which they were asked for. A host may forget one, and no browser says that
 * a line is dead or how far a file has come: after a long silence it is given up, so that whoever waits can tell the
 * player and ask again.
 */
export class Loads {
  readonly #running = new Map<string, Load>();
  #timer: ReturnType<typeof setInterval> | undefined;

  /** `onSilence` is called when nothing at all has come for so long that a file has been given up. */
  constructor(private readonly onSilence: () => void) {}

  /** Whoever asks for a file that is on its way waits for the same one. */
  run(path: string, load: () => Promise<unknown>): Promise<unknown> {
    const running = this.#running.get(path);
    if (running) return running.result.promise;
    const result = new Deferred<unknown>();
    const added = { result, silence: 0, overtaken: 0 };
    if (this.#running.size === 0) this.#watch();
    this.#running.set(path, added);
    load()
      // Before anybody hears of it: whoever hears of a failure may ask again at once.
      .finally(() => this.#end(path, added))
      .then(
        asset => result.resolve(asset),
        error => result.reject(error),
      );
    return result.promise;
  }

  /** Ends when nothing is on its way. */
  async end(): Promise<void> {
    while (this.#running.size > 0) {
      await Promise.allSettled([...this.#running.values()].map(({ result }) => result.promise));
    }
  }

  #watch(): void {
    clearInterval(this.#timer);
    // Counted, since a page that is put aside gets neither files nor ticks.
    this.#timer = setInterval(() => this.#tick(), 1000);
  }

  #tick(): void {
    for (const [path, load] of this.#running) {
      load.silence++;
      load.overtaken++;
      if (load.silence >= PATIENCE || load.overtaken >= LONG_PATIENCE) this.#giveUp(path, load);
    }
  }

  #end(path: string, ended: Load): void {
    let isLater = false;
    for (const load of this.#running.values()) {
      isLater ||= load === ended;
      load.silence = 0;
      if (isLater) load.overtaken = 0;
    }
    if (this.#running.get(path) === ended) this.#running.delete(path);
    if (this.#running.size === 0) clearInterval(this.#timer);
  }

  #giveUp(path: string, { result, silence }: Load): void {
    this.#running.delete(path);
    if (this.#running.size === 0) clearInterval(this.#timer);
    if (silence >= PATIENCE) this.onSilence();
    result.reject(new Error(`${path} does not come`));
  }
}
