// One playthrough as a test. A test file enters the game once, so each career has its own, which calls this.
import { writeFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { seedRandom } from '../battle/testing';
import type { Career } from '../hero/role/career';
import { enterGame } from '../testing';
import type { Page } from './diary';
import { expectSameAtFreshLogin } from './fresh_login';
import { hasty, playThrough, thorough } from './player';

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
const GENEROUS_STAGES = 10;

export function testPlaythrough(career: Career): void {
  const { lastStage, seed, player, file }: Order = {
    ...quick,
    ...JSON.parse(process.env.PLAYTHROUGH ?? '{}'),
  };
  vi.setConfig({ testTimeout: 20_000 * lastStage });

  test(`a new player passes ${lastStage} stages, and a fresh login finds all as he left it`, async () => {
    const server = await enterGame({ career }, seed);
    seedRandom(seed);

    const { pages } = await playThrough(lastStage, players[player]);
    if (file) writeFileSync(file, JSON.stringify(pages));
    await expectSameAtFreshLogin(server);
    expect(pages.slice(0, GENEROUS_STAGES).filter(disappoints)).toEqual([]);
  });
}

function disappoints({ fights, newPieces }: Page): boolean {
  return newPieces === 0 || fights.some(run => !run.won);
}
