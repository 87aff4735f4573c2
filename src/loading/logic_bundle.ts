import { prefetch } from './prefetch';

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
  await code.finally(() => {
    waiting = false;
  });
}
