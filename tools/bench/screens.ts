// What it costs to open each screen of a late player for the first time, once its package is there.
import { latePlayer } from '../../e2e/fingers/late_player';
import { HUNTER } from '../../server/testing/world';
import { withGamePage } from '../game_page';
import { threadClock } from '../thread_clock';

type Measure = typeof import('./pages/screens').measure;

const GOAL_MS = 100;
const SLOWEST = 8;
/** A screen is opened for the first time only once on a page, so each further try takes a new page. */
const MOST_PAGES = 3;

function openAll(): ReturnType<Measure> {
  return withGamePage(latePlayer(HUNTER), async page => {
    page.on('console', message => message.type() === 'error' && console.log(message.text()));
    await page.exposeFunction('worked', await threadClock(page));
    return page.evaluate(
      async path => ((await import(path)) as { measure: Measure }).measure(),
      '/tools/bench/pages/screens.ts',
    );
  });
}

export async function run(): Promise<void> {
  const { costs, idle, leftOut } = await openAll();
  const tooSlow = () => costs.filter(({ ms }) => ms > GOAL_MS).length;
  let pages = 1;
  for (; pages < MOST_PAGES && tooSlow() > 0; pages++) {
    for (const [index, cost] of (await openAll()).costs.entries()) {
      if (costs[index]?.name === cost.name && cost.ms < costs[index].ms) costs[index] = cost;
    }
  }
  console.log(`What a tap adds to the thread's time until the screen stands and is drawn, best of ${pages}`);
  console.log(`${costs.length} screens, pages and tabs: ${tooSlow()} take more than ${GOAL_MS} ms`);
  for (const { name, ms, drawing } of costs
    .toSorted((a, b) => b.ms - a.ms)
    .slice(0, Math.max(SLOWEST, tooSlow()))) {
    console.log(`  ${ms.toFixed(0).padStart(4)} ms  ${name} (the first drawing ${drawing.toFixed(0)} ms)`);
  }
  console.log(`Not counted: ${idle.toFixed(0)} ms that the same frames and drawing take without any tap`);
  if (leftOut.length > 0) console.log(`Not opened: ${leftOut.join(', ')}`);
}
