import { prefetch } from './prefetch';

/** For so long the code may keep the player waiting after all other files. */
const PATIENCE_MS = 20_000;

/** The page's own word, with a button to try again, lies over the loading display. */
function showWord(shown: boolean): void {
  globalThis.document?.getElementById('word')?.toggleAttribute('hidden', !shown);
}

/** Fetches the game's code; it installs itself. A page does not tell how far a file is, so whole files count. */
export async function loadLogic(onProgress: (fraction: number) => void): Promise<void> {
  const code = import('../main');
  const files = prefetch();
  let come = 0;
  let waiting = true;
  const count = () => {
    come++;
    // Once it runs, the game itself tells how it goes on.
    if (waiting) onProgress(come / (files.length + 1));
  };
  for (const file of files) void file.then(count);
  void Promise.all(files).then(() => setTimeout(() => waiting && showWord(true), PATIENCE_MS));
  await code.finally(() => {
    waiting = false;
  });
  showWord(false);
}
