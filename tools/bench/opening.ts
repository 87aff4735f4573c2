// How soon a player sees something, and the login screen, on a page of the production build: the whole game against
// the client as it was when it had the login alone.
import { execFileSync, spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, chromium } from 'playwright-core';
import { type PreviewServer, preview } from 'vite';
import { World } from '../../server/testing/world';
import { ensureChromium } from '../chromium';
import { gameServerPlugin } from '../game_server';
import { root } from '../generators/generator';
import { threadClock } from '../thread_clock';
import { quantile } from './pages/turns';

const LOGIN_ALONE = '63ea46e';
const GOAL = 1.1;
const ROUNDS = 15;

/** In ms since the page was asked for; `work` is the processor's time for the page's thread until the login. */
type Times = Record<'picture' | 'login' | 'work', number>;

function build(folder: string): void {
  execFileSync(process.execPath, ['--import', 'tsx', 'tools/build.ts'], { cwd: folder, stdio: 'pipe' });
}

/** Lays the earlier client into the folder, with today's libraries. False where git does not have it. */
function checkOutEarlier(folder: string): boolean {
  const archive = join(folder, 'earlier.tar');
  if (spawnSync('git', ['archive', '--output', archive, LOGIN_ALONE], { cwd: root }).status !== 0)
    return false;
  execFileSync('tar', ['-xf', archive], { cwd: folder });
  symlinkSync(join(root, 'node_modules'), join(folder, 'node_modules'), 'junction');
  return true;
}

function serve(folder: string, gamePort: number): Promise<PreviewServer> {
  return preview({
    root: folder,
    logLevel: 'error',
    preview: { host: '127.0.0.1', port: 0 },
    plugins: [gameServerPlugin(gamePort)],
  });
}

/** Opens the page as a player who comes for the second time but has an empty cache. */
async function open(browser: Browser, site: PreviewServer): Promise<Times> {
  const context = await browser.newContext({ viewport: { width: 480, height: 800 } });
  await context.addInitScript(() => localStorage.setItem('__ag_privacy_v3', 'true'));
  const page = await context.newPage();
  const worked = await threadClock(page);
  const begun = performance.now();
  const logged = (line: string) =>
    page
      .waitForEvent('console', message => message.text().includes(line))
      .then(() => performance.now() - begun);
  const [picture, login] = await Promise.all([
    logged('onShowLoading'),
    logged('MixLogin login begin'),
    page.goto(site.resolvedUrls?.local[0] ?? ''),
  ]);
  const work = await worked();
  await context.close();
  return { picture, login, work };
}

/** Each goes first in every other round, so that whatever else the machine does hits all alike. */
async function openInTurns(sites: PreviewServer[]): Promise<Times[][]> {
  const browser = await chromium.launch({
    executablePath: ensureChromium(),
    args: ['--use-angle=swiftshader'],
  });
  const turns = sites.map(site => ({ site, times: [] as Times[] }));
  try {
    // The browser's first page pays for its start.
    await open(browser, sites[0]);
    for (let round = 0; round < ROUNDS; round++) {
      for (const { site, times } of round % 2 ? turns.toReversed() : turns)
        times.push(await open(browser, site));
    }
  } finally {
    await browser.close();
  }
  return turns.map(({ times }) => times);
}

function print(label: string, key: keyof Times, share: number, [now, earlier]: Times[][]): void {
  const of = (all: Times[]) =>
    quantile(
      all.map(times => times[key]),
      share,
    );
  const against = earlier
    ? `, ${(of(now) / of(earlier)).toFixed(2)} x the ${Math.round(of(earlier))} ms`
    : '';
  console.log(`  ${label.padEnd(34)}${Math.round(of(now))} ms${against}`);
}

export async function run(): Promise<void> {
  const earlier = mkdtempSync(join(tmpdir(), 'opening-'));
  const world = await World.begin();
  const sites: PreviewServer[] = [];
  try {
    const compares = checkOutEarlier(earlier);
    for (const folder of compares ? [root, earlier] : [root]) {
      build(folder);
      sites.push(await serve(folder, world.port));
    }
    console.log(
      compares
        ? `${ROUNDS} openings in turns with the login alone (commit ${LOGIN_ALONE}); goal for the login screen ${GOAL} x`
        : `Commit ${LOGIN_ALONE} is not in this copy's history, so there is nothing to compare with.`,
    );
    const times = await openInTurns(sites);
    print('first picture, median', 'picture', 0.5, times);
    print('login screen, median', 'login', 0.5, times);
    print('login screen, fastest', 'login', 0, times);
    print("work of the page's thread, median", 'work', 0.5, times);
  } finally {
    await Promise.all([...sites.map(site => site.close()), world.end()]);
    rmSync(earlier, { recursive: true });
  }
}
