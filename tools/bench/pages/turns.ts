const warmUp = 5;
const rounds = 60;
/** The page's clock is too coarse for a single frame. */
const framesInRound = 10;

export function median(values: number[]): number {
  return values.sort((a, b) => a - b)[values.length >> 1];
}

/** Median times of one frame each, taken in turns so that both meet the same disturbances. */
export async function compare(first: () => void, second: () => void): Promise<[number, number]> {
  const times: [number[], number[]] = [[], []];
  for (let round = 0; round < warmUp + rounds; round++) {
    for (const [index, frame] of [first, second].entries()) {
      // Lets the graphics process finish what the last round gave it.
      await new Promise(requestAnimationFrame);
      const begun = performance.now();
      for (let i = 0; i < framesInRound; i++) frame();
      if (round >= warmUp) times[index].push((performance.now() - begun) / framesInRound);
    }
  }
  return [median(times[0]), median(times[1])];
}
