const warmUp = 5;
const rounds = 60;
/** The page's clock is too coarse for a single frame. */
const framesInRound = 10;

/** The value below which this share of them lies. */
export function quantile(values: number[], share: number): number {
  return values.sort((a, b) => a - b)[Math.floor(values.length * share)];
}

/**
 * Times of one frame each, taken in turns so that both meet the same disturbances. The fastest tenth of the rounds
 * counts: a busy machine interrupts the longer ones more often.
 */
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
  return [quantile(times[0], 0.1), quantile(times[1], 0.1)];
}
