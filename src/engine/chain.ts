import { Logger } from '../framework/logger';
import { host } from './host';

/** One file on its way from its address to its content. */
export interface LoaderItem {
  /** The file's extension without dot. */
  type: string;
  /** Where the file is taken from; steps may rewrite it. */
  url: string;
  /** The address in the asset library; never rewritten. */
  rawUrl: string;
  /** How far each step has come, by its id; "complete" keeps the download step from fetching the item. */
  states: Record<string, string>;
  /** Deletes the copy that a step has kept of the file. */
  discard?(): Promise<void>;
}

export interface LoaderError {
  status: number;
  errorMessage: string;
}

/** An error ends the load, content completes it, neither hands the item to the next step. */
export type Completion = (error: LoaderError | null, content?: unknown) => void;

export interface LoaderStep {
  readonly id: string;
  readonly async: true;
  next: LoaderStep | null;
  handle(item: LoaderItem, done: Completion): unknown;
}

/** Reads data. Pictures, sounds and fonts are opened by their address afterwards. */
const readStep: LoaderStep = {
  id: 'read',
  async: true,
  next: null,
  async handle(item, done) {
    if (item.type === 'json') done(null, await host.readFile(item.url));
    else done(null);
  },
};

const steps: LoaderStep[] = [readStep];
let digests: Record<string, unknown> = {};
let digestStep: LoaderStep | null = null;
let downloadStep: LoaderStep | null = null;

function link(): void {
  steps.forEach((step, index) => {
    step.next = steps[index + 1] ?? null;
  });
}

function logSteps(title: string): void {
  Logger.log(title);
  for (const step of steps) Logger.log(`${step.id} -> ${step.next?.id ?? 'end'}`);
}

function createDigestStep(): LoaderStep {
  return {
    id: 'digest',
    async: true,
    next: null,
    handle(item, done) {
      item.url = loaderChain.withDigest(item.url);
      done(null);
    },
  };
}

function handle(step: LoaderStep, item: LoaderItem): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const done: Completion = (error, content) => {
      if (error) reject(new Error(`${item.rawUrl}: ${error.errorMessage}`));
      else resolve(content);
    };
    const handled = step.handle(item, done);
    if (handled instanceof Promise) handled.catch(reject);
  });
}

/** The steps that every file passes on its way: digests, the host's download, reading. */
export const loaderChain = {
  get steps(): readonly LoaderStep[] {
    return steps;
  },

  /** The step that turns names into names with digests, while there is one. */
  get digestStep(): LoaderStep | null {
    return digestStep;
  },

  /** The step of a mini-game host that downloads files; known also after it was replaced. */
  get downloadStep(): LoaderStep | null {
    return downloadStep;
  },

  insertAfter(step: LoaderStep, added: LoaderStep): void {
    const index = steps.indexOf(step);
    if (index < 0) {
      Logger.error(`No step "${step.id}" to insert "${added.id}" after`);
      return;
    }
    steps.splice(index + 1, 0, added);
    link();
  },

  /** Joins the neighbours. The removed step keeps its way on for the items that it still holds. */
  remove(step: LoaderStep): void {
    logSteps('removePipe prepare pipes: ');
    const index = steps.indexOf(step);
    if (index < 0) {
      Logger.error('cannot find pipe to remove', step.id);
      return;
    }
    steps.splice(index, 1);
    link();
    if (step === digestStep) digestStep = null;
    logSteps('removePipe done, now pipes: ');
  },

  /** Takes new digests, by file id, in place of the present ones. */
  setDigests(next: Record<string, unknown> | undefined): void {
    if (digestStep) this.remove(digestStep);
    digests = next ?? {};
    if (!next) return;
    digestStep = createDigestStep();
    steps.unshift(digestStep);
    link();
  },

  /** Puts the digest of a file's content into its name, so that a changed file has another address. */
  withDigest(url: string): string {
    const [, folder = '', id = '', extension] = /^(.*\/)?([^/]*)(\.[^./]*)$/.exec(url) ?? [];
    return digests[id] ? `${folder}${id}.${digests[id]}${extension}` : url;
  },

  /** Puts a host's own download before the reading. */
  setDownload(step: LoaderStep): void {
    downloadStep = step;
    steps.splice(steps.indexOf(readStep), 0, step);
    link();
  },

  /** Sends an item through all steps. Gives its content, or nothing for a medium to be opened by `item.url`. */
  async run(item: LoaderItem): Promise<unknown> {
    for (let step: LoaderStep | null = steps[0]; step; step = step.next) {
      const content = await handle(step, item);
      if (content !== undefined && content !== null) return content;
    }
  },
};
