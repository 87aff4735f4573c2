// What the player waits for after a tap: every screen of a late player, opened for the first time once its package is
// there, and every tab.

import { latePlayer } from '../../server/testing/late_player';
import { HUNTER } from '../../server/testing/world';
import { withGamePage } from '../game_page';
import { threadClock } from '../thread_clock';

type Measure = typeof import('./pages/screens').measure;

const SLOWEST = 12;

export async function run(): Promise<void> {
  const costs = await withGamePage(latePlayer(HUNTER), async page => {
    page.on('console', message => message.type() === 'error' && console.log(message.text()));
    await page.exposeFunction('worked', await threadClock(page));
    return page.evaluate(
      async path => ((await import(path)) as { measure: Measure }).measure(),
      '/tools/bench/pages/screens.ts',
    );
  });
  costs.sort((a, b) => b.ms - a.ms);
  const median = costs[costs.length >> 1].ms;
  console.log('What the thread does from a tap until the screen stands and is drawn, with all that it logs');
  console.log(
    `${costs.length} screens and tabs, half of them in less than ${median.toFixed(0)} ms; the slowest:`,
  );
  for (const { name, ms, drawing } of costs.slice(0, SLOWEST)) {
    console.log(`  ${ms.toFixed(0).padStart(4)} ms  ${name} (the first drawing ${drawing.toFixed(0)} ms)`);
  }
}
