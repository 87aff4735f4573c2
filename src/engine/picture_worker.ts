// Fetching and decoding cost the page's thread a millisecond for each picture, and a screen asks for dozens.
import { DeviceInfo } from '../framework/device';

/**
 * Says when it runs. Then it answers each numbered address with the picture, or with what went wrong. The game's own files
 * are asked for again only when they hang: the former try would keep its connection.
 */
const script = `
const tries = {};
onmessage = async ({ data: [id, url] }) => {
  if (url.startsWith(location.origin)) tries[url]?.abort();
  const { signal } = tries[url] = new AbortController();
  try {
    const response = await fetch(url, { signal });
    if (!response.ok) throw new Error('status ' + response.status);
    const bitmap = await createImageBitmap(await response.blob());
    postMessage([id, bitmap], [bitmap]);
  } catch (error) {
    postMessage([id, String(error)]);
  }
};
postMessage(null);`;

type Answer = ImageBitmap | string;

interface Order {
  readonly url: string;
  readonly answer: (answer: Answer) => void;
}

const waiting = new Map<number, Order>();
let lastId = 0;
let started = false;
let worker: Worker | null = null;

function start(): void {
  started = true;
  // WebKit cannot draw a picture that was decoded in a worker.
  if (!DeviceInfo.isBrowser || !DeviceInfo.userAgent.includes('Chrome/')) return;
  try {
    const starting = new Worker(URL.createObjectURL(new Blob([script], { type: 'text/javascript' })));
    starting.onmessage = () => {
      worker = starting;
      worker.onmessage = receive;
      worker.onerror = dismissWorker;
      // What the one before has not brought.
      for (const [id, { url }] of waiting) worker.postMessage([id, url]);
    };
  } catch {
    // A page that may have no workers decodes its pictures itself.
  }
}

function receive({ data: [id, answer] }: MessageEvent<[number, Answer]>): void {
  waiting.get(id)?.answer(answer);
  waiting.delete(id);
}

/** Whatever it should have brought has failed; a new one begins with the next picture. */
function dismissWorker(): void {
  worker?.terminate();
  worker = null;
  started = false;
  for (const { answer } of waiting.values()) answer('the worker has ended');
  waiting.clear();
}

/** To be called when it may be dead, or its connections: a new one asks again for whatever has not come. */
export function replaceWorker(): void {
  if (!worker) return;
  worker.terminate();
  worker = null;
  start();
}

/** The address is absolute. Null as long as no worker runs: nobody waits for one, and some pages never get one. */
export function decodeInWorker(url: string): Promise<ImageBitmap> | null {
  if (!started) start();
  if (!worker) return null;
  const id = ++lastId;
  worker.postMessage([id, url]);
  return new Promise((resolve, reject) => {
    const answer = (result: Answer) => {
      if (typeof result === 'string') reject(new Error(`${url} cannot be loaded: ${result}`));
      else resolve(result);
    };
    waiting.set(id, { url, answer });
  });
}
