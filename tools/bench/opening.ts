// How soon a player sees something, and the login screen, on a page of the production build.
import { spawnSync } from 'node:child_process';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, chromium } from 'playwright-core';
import { preview } from 'vite';
import { startServer } from '../../server/server';
import { ensureChromium } from '../chromium';
import { gameServerPlugin } from '../game_server';
import { root } from '../generators/generator';

const TRIES = 5;
const goalMs = 2000;
/** Log lines that mark the moments. */
const moments = { picture: 'onShowLoading', login: 'MixLogin login begin' };

function median(values: number[]): number {
  return values.sort((a, b) => a - b)[Math.floor(values.length / 2)];
}

/** Opens the page as a player who comes for the second time but has an empty cache. */
async function open(browser: Browser, url: string): Promise<Record<keyof typeof moments, number>> {
  const context = await browser.newContext({ viewport: { width: 480, height: 800 } });
  await context.addInitScript(() => localStorage.setItem('__ag_privacy_v3', 'true'));
  const page = await context.newPage();
  const begun = performance.now();
  const reached = (line: string) =>
    page
      .waitForEvent('console', message => message.text().includes(line))
      .then(() => performance.now() - begun);
  const times = Promise.all([reached(moments.picture), reached(moments.login)]);
  await page.goto(url);
  const [picture, login] = await times;
  await context.close();
  return { picture, login };
}

export async function run(): Promise<void> {
  spawnSync(join(root, 'node_modules/.bin/tsx'), ['tools/build.ts'], { cwd: root, stdio: 'ignore' });
  const game = await startServer({ folder: mkdtempSync(join(tmpdir(), 'opening-')) });
  const page = await preview({
    root,
    logLevel: 'error',
    preview: { host: '127.0.0.1', port: 0 },
    plugins: [gameServerPlugin(game.port)],
  });
  const browser = await chromium.launch({ executablePath: ensureChromium() });
  try {
    const url = page.resolvedUrls?.local[0] ?? '';
    const times = [];
    for (let count = 0; count < TRIES; count++) times.push(await open(browser, url));
    const login = median(times.map(time => time.login));
    console.log(`first picture     ${Math.round(median(times.map(time => time.picture)))} ms`);
    console.log(`login screen      ${Math.round(login)} ms, ${(login / goalMs).toFixed(2)} of the goal`);
  } finally {
    await browser.close();
    await page.close();
    await game.close();
  }
}
