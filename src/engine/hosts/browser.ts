/** Fills `host` before anything else runs, and gives the canvas when the host has one. A page needs nothing. */
export async function startHost(): Promise<HTMLCanvasElement | undefined> {
  return undefined;
}
