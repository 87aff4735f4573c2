// The whole road, played by the scripted players of src/playthrough. SEEDS=1,2,3 plays several; means are printed.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { STAGES } from '../../assets/tables/shared/rules';
import type { Order } from '../../src/playthrough/career';
import type { Page } from '../../src/playthrough/diary';
import { root } from '../generators/generator';
import { programOf } from '../programs';

/**
 * Each name is also the path under src/playthrough by which play() picks the tests to run.
 */
const CAREERS = ['hunter', 'mage'];
const PLAYERS = ['thorough', 'hasty'] as const;
const SEEDS = (process.env.SEEDS ?? '1').split(',').map(Number);
/** A run in which the hero falls below this share of his life was a close one. */
const DANGER = 1 / 3;

/** The game needs the test runner around it. No pages, when the playthrough has not reached its end. */
async function play(career: string, player: Order['player'], seed: number): Promise<Page[]> {
  // Each run has a folder of its own, because several write their pages.json at the same time.
  const folder = mkdtempSync(join(tmpdir(), 'playthrough-'));
  const file = join(folder, 'pages.json');
  const order: Order = { lastStage: STAGES, seed, player, file };
  const runner = spawn(
    process.execPath,
    [programOf('vitest'), 'run', '--project', 'node', `src/playthrough/${career}`],
    {
      cwd: root,
      env: { ...process.env, PLAYTHROUGH: JSON.stringify(order) },
      stdio: ['ignore', 'ignore', 'pipe'],
    },
  );
  // The error output is read while the runner works; left unread, a full pipe could block it
  // before it closes.
  const [complaints, [status]] = await Promise.all([text(runner.stderr), once(runner, 'close')]);
  if (status !== 0) console.log(`The ${player} ${career} of seed ${seed} has failed:\n${complaints}`);
  // The file decides, not the status: pages that were written before a failure still count.
  const pages = existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : [];
  rmSync(folder, { recursive: true });
  return pages;
}

function summary(pages: readonly Page[], playthroughs: number) {
  // Divides by the playthroughs, not by the number of values, and keeps one decimal: 7 deaths in 3
  // playthroughs give round(70 / 3) / 10 = 2.3.
  const mean = (values: number[]) => Math.round((10 * values.reduce((a, b) => a + b, 0)) / playthroughs) / 10;
  const fights = pages.flatMap(page => page.fights);
  const road = fights.filter(run => run.mode === 'stage');
  const outings = fights.filter(run => run.mode !== 'stage');
  // All are means for one playthrough except the oldest weapon, which is the highest age on any
  // page.
  return {
    minutes: mean(road.map(run => run.seconds / 60)),
    deaths: mean(road.map(run => run.deaths)),
    'lost runs': mean(road.map(run => Number(!run.won))),
    'close runs': mean(road.map(run => Number(run.lowestLife < DANGER))),
    'new pieces': mean(pages.map(page => page.newPieces)),
    'oldest weapon': Math.max(...pages.map(page => page.weaponAge)),
    outings: mean(outings.map(() => 1)),
    'deaths there': mean(outings.map(run => run.deaths)),
    'lost there': mean(outings.map(run => Number(!run.won))),
  };
}

/** The last stage goes with the ten before it. */
function print(title: string, diaries: readonly Page[][]): void {
  const rows: Record<string, object> = {};
  for (let from = 1; from < STAGES; from += 10) {
    // With 21 stages, the rows would be 1-10 and 11-21: at from = 11 the sum 21 is no longer below
    // STAGES.
    const to = from + 10 < STAGES ? from + 9 : STAGES;
    // Counts on pages in the order of the stages, one for each, so that stage 1 is at index 0.
    rows[`${from}-${to}`] = summary(
      diaries.flatMap(pages => pages.slice(from - 1, to)),
      diaries.length,
    );
  }
  console.log(title);
  console.table({ ...rows, all: summary(diaries.flat(), diaries.length) });
}

export async function run(): Promise<void> {
  const casts = PLAYERS.flatMap(player =>
    CAREERS.map(career => ({ player, career, diaries: [] as Page[][] })),
  );
  // Seeds take their turns, while the four pairs of player and career run side by side, so no more
  // than four runners work at once.
  for (const seed of SEEDS) {
    await Promise.all(
      casts.map(async ({ career, player, diaries }) => diaries.push(await play(career, player, seed))),
    );
  }
  for (const { career, player, diaries } of casts) {
    // Playthroughs without pages are left out, or they would lower every mean.
    const finished = diaries.filter(pages => pages.length > 0);
    if (finished.length > 0) print(`the ${player} ${career}`, finished);
  }
}
