// For a long run: FINGERS_SEEDS=1,2,3,4 FINGERS_SECONDS=600 npm run e2e -- fingers
import { format } from 'node:util';
import { onTestFinished, test, vi } from 'vitest';
import { latePlayer } from '../server/testing/late_player';
import { HUNTER, MAGE } from '../server/testing/world';
import { phoneOf } from './fingers/phone';
import { Walk } from './fingers/walk';
import { service, veteran } from './scene';

const seeds = (process.env.FINGERS_SEEDS ?? '1').split(',').map(Number);
const seconds = Number(process.env.FINGERS_SECONDS ?? 20);
// A screen that stays open over a lost answer, such as a mail's, may offer again what the server has done and now
// refuses. That is left to chance, so only a long run risks it.
const losesAnswers = process.env.FINGERS_SECONDS !== undefined;

test.for(seeds)(
  'fingers without a plan break nothing, and always find back (seed %i)',
  { timeout: (seconds + 400) * 1000 },
  async seed => {
    const player = await veteran(latePlayer(seed % 2 ? HUNTER : MAGE));
    // The server runs in this process.
    const serverLog = vi.spyOn(console, 'error').mockImplementation((...values) => {
      player.errors.push(format(...values));
    });
    onTestFinished(() => serverLog.mockRestore());
    player.expectsLineTrouble();
    await player.taps('出战');
    const walk = new Walk(phoneOf(player, service, losesAnswers), seed);
    await walk.go(seconds);
    console.info(`Seed ${seed}: ${walk.moves.length} moves`);
  },
);
