// What it costs to open each screen of a late player for the first time, once its package is there.
import { latePlayer } from '../../e2e/fingers/late_player';
import { HUNTER } from '../../server/testing/world';
import { withGamePage } from '../game_page';
import { threadClock } from '../thread_clock';

type Measure = typeof import('./pages/screens').measure;

const GOAL_MS = 100;
const SLOWEST = 8;

export async function run(): Promise<void> {
  const { costs, leftOut } = await withGamePage(latePlayer(HUNTER), async page => {
    page.on('console', message => message.type() === 'error' && console.log(message.text()));
    await page.exposeFunction('worked', await threadClock(page));
    return page.evaluate(
      async path => ((await import(path)) as { measure: Measure }).measure(),
      '/tools/bench/pages/screens.ts',
    );
  });
  const slow = costs.filter(({ ms }) => ms > GOAL_MS).length;
  console.log(
    `${costs.length} screens, pages and tabs; ${slow} take the page's thread more than ${GOAL_MS} ms`,
  );
  for (const { name, ms } of costs.sort((a, b) => b.ms - a.ms).slice(0, Math.max(SLOWEST, slow))) {
    console.log(`  ${ms.toFixed(0).padStart(4)} ms  ${name}`);
  }
  if (leftOut.length > 0) console.log(`Not opened: ${leftOut.join(', ')}`);
}
