// One playthrough as a test. A test file enters the game once, so each career has its own, which calls this.
import { writeFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { seedRandom } from '../battle/testing';
import type { Career } from '../hero/role/career';
import { enterAgain, enterGame } from '../testing';
import { hasty, playThrough, thorough } from './player';
import { readState } from './state';

/** What the benchmark asks for in the variable PLAYTHROUGH, as JSON. */
export interface Order {
  readonly lastStage: number;
  readonly seed: number;
  readonly player: keyof typeof players;
  /** Where the pages of the diary go. */
  readonly file?: string;
}

const players = { thorough, hasty };
const quick: Order = { lastStage: 16, seed: 1, player: 'thorough' };
const FIRST_STAGES = 10;
const TIMEOUT_MS = 900_000;

export function testPlaythrough(career: Career): void {
  const { lastStage, seed, player, file }: Order = {
    ...quick,
    ...JSON.parse(process.env.PLAYTHROUGH ?? '{}'),
  };

  test(`a new player passes ${lastStage} stages, and a fresh login finds all as he left it`, {
    timeout: TIMEOUT_MS,
  }, async () => {
    const server = await enterGame({ career }, seed);
    seedRandom(seed);

    const { pages } = await playThrough(lastStage, players[player]);
    if (file) writeFileSync(file, JSON.stringify(pages));
    const left = await readState();
    await enterAgain(server);
    const found = await (await import('./state')).readState();

    expect(left).toEqual(found);
    const lostEarly = pages.slice(0, FIRST_STAGES).filter(page => page.fights.some(run => !run.won));
    expect(lostEarly).toEqual([]);
  });
}
