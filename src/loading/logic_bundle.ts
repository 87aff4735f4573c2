/** Fetches the game's code; it installs itself. A page tells nothing of the progress. */
export async function loadLogic(_onProgress: (fraction: number) => void): Promise<void> {
  await import('../main');
}
