import { logError } from './callbacks';

/** A promise that is settled from outside; the first answer counts. */
export class Deferred<T = void> {
  readonly promise: Promise<T>;
  private accept: (value: T) => void = () => {};
  private refuse: (error: unknown) => void = () => {};
  private answered = false;

  constructor() {
    this.promise = new Promise<T>((resolve, reject) => {
      this.accept = resolve;
      this.refuse = reject;
    });
  }

  get settled(): boolean {
    return this.answered;
  }

  resolve(value: T): void {
    this.answered = true;
    this.accept(value);
  }

  reject(error: unknown): void {
    this.answered = true;
    this.refuse(error);
  }
}

/** Ends when everything that could go on by now has done so. Unlike a timer, it is not held up behind a hidden page. */
export function nextTask(): Promise<void> {
  if (typeof MessageChannel === 'undefined') return new Promise(resolve => setTimeout(resolve));
  const { port1, port2 } = new MessageChannel();
  return new Promise(resolve => {
    port1.onmessage = () => {
      port1.close();
      resolve();
    };
    port2.postMessage(null);
  });
}

/** Work that has to succeed once. Callers during a run share it; after a failure the next one tries again. */
export class OnceLoader {
  private running: Promise<boolean> | null = null;
  private succeeded = false;

  constructor(private readonly work: () => Promise<void>) {}

  get loaded(): boolean {
    return this.succeeded;
  }

  run(): Promise<boolean> {
    this.running ??= this.start();
    return this.running;
  }

  reset(): void {
    this.running = null;
    this.succeeded = false;
  }

  private start(): Promise<boolean> {
    const run: Promise<boolean> = attempt(this.work).then(succeeded => {
      // A run that was reset meanwhile answers its own callers only.
      if (this.running === run) {
        this.succeeded = succeeded;
        if (!succeeded) this.running = null;
      }
      return succeeded;
    });
    return run;
  }
}

async function attempt(work: () => Promise<void>): Promise<boolean> {
  try {
    await work();
    return true;
  } catch (error) {
    logError(error);
    return false;
  }
}

/** Runs works one after another, in the order of asking, also after one has failed. */
export class Lock {
  private last: Promise<unknown> = Promise.resolve();

  run<T>(work: () => Promise<T>): Promise<T> {
    const result = this.last.then(work);
    this.last = result.catch(() => {});
    return result;
  }
}
