// What a newcomer has fetched, and how long he has waited, on a slow line: up to the login, the home page and his first
// fight. He reads nothing and taps at once.
import { spawnSync } from 'node:child_process';
import { extname, join } from 'node:path';
import { gzipSync } from 'node:zlib';
import type { PointData } from 'pixi.js';
import { chromium, type Page } from 'playwright-core';
import { openEyes } from '../../e2e/eyes';
import { findFile, serve } from '../../e2e/hosts/http';
import { World } from '../../server/testing/world';
import { ensureChromium } from '../chromium';
import { root } from '../generators/generator';
import { SlowLine } from './scenes/slow_line';

/**
 * Divided by 8 for the line, this is 200,000 bytes a second, so 3 MB need at least 15 seconds.
 */
const BITS_PER_SECOND = 1.6e6;
const ROUND_TRIP_MS = 150;
/**
 * Applies to each search for a text on the screen, not to the whole visit.
 */
const PATIENCE_MS = 120_000;

/**
 * One leg of the visit: the taps are made in order, then `sees` is awaited. The goal is only
 * printed beside the result, and missing it fails nothing.
 */
interface Stretch {
  to: string;
  taps: readonly string[];
  /** Tells that he has arrived. */
  sees: string;
  /** Megabytes that may have come by then. */
  goal?: number;
}

/**
 * The order matters, because each stretch starts on the screen where the one before it ended. The
 * text that ends the first is also the first tap of the second.
 */
const way: readonly Stretch[] = [
  { to: 'the login', taps: [], sees: '同意并继续' },
  { to: 'the home page', taps: ['同意并继续', '游客登录', '创建角色'], sees: '出战', goal: 3 },
  { to: 'the first fight', taps: ['出战'], sees: '1 / 3', goal: 4.5 },
];

/** What an ordinary web server packs. */
const texts: Record<string, string | undefined> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.json': 'application/json',
};

/**
 * `gamePort` is the slow line's port and not the world's own, so the list sends the game's
 * connection over the slow line too.
 */
function openSite(gamePort: number) {
  const servers = [{ host: '127.0.0.1', port: gamePort, wsshost: '', wssport: 0 }];
  const serverList = JSON.stringify({ status: 0, message: '', servers });
  return serve(({ pathname }, response) => {
    const path = pathname === '/' ? '/index.html' : pathname;
    // The list of servers is made up here, whatever follows the prefix, because the ports are only
    // known once the hosts run. All other paths come from the built game.
    const isList = path.startsWith('/res/serverlist_debug.');
    const content = isList ? serverList : findFile([join(root, 'dist/browser')], path);
    const type = texts[extname(path)];
    response.setHeader('Cache-Control', 'max-age=3600');
    response.setHeader('Content-Type', type ?? 'application/octet-stream');
    // Only the kinds in `texts` are packed, and the header has to agree with the body sent below.
    // Pictures and other files go out as they are, so they count at full size.
    if (type) response.setHeader('Content-Encoding', 'gzip');
    response.writeHead(content ? 200 : 404).end(content && type ? gzipSync(content) : content);
  });
}

async function find(page: Page, wanted: string): Promise<PointData> {
  // The callback runs in the page, so the wanted text is passed as an argument. It is repeated
  // until it gives a place, which is then copied back to Node as plain data.
  const place = await page.waitForFunction(name => findOnScreen(name), wanted, { timeout: PATIENCE_MS });
  return (await place.jsonValue()) as PointData;
}

async function go(page: Page, address: string, line: SlowLine): Promise<void> {
  const begun = performance.now();
  // Returns as soon as the navigation is committed, without waiting for the page to load. The
  // clock already runs by then, and arrival is judged only by what can be seen.
  await page.goto(address, { waitUntil: 'commit' });
  for (const { to, taps, sees, goal } of way) {
    for (const name of taps) {
      const { x, y } = await find(page, name);
      await page.touchscreen.tap(x, y);
    }
    await find(page, sees);
    // Time and bytes are both counted from the start of the visit and not from the last stretch,
    // so each printed line includes those before it.
    const seconds = ((performance.now() - begun) / 1000).toFixed(1);
    const wanted = goal ? `; goal ${goal.toFixed(1)} MB` : '';
    console.log(`  ${to}: ${(line.bytes / 1e6).toFixed(2)} MB, ${seconds} s${wanted}`);
  }
}

export async function run(): Promise<void> {
  // The site is served from `dist/browser`, so the build has to finish first; a stale one would
  // give the figures of older code.
  const build = spawnSync(process.execPath, ['--import', 'tsx', 'tools/build.ts'], { cwd: root });
  if (build.status !== 0) throw new Error(`The build failed:\n${build.stderr}`);
  const world = await World.begin(() => performance.now());
  const line = new SlowLine(BITS_PER_SECOND / 8, ROUND_TRIP_MS);
  // Both the game's connection and, further down, the site are led through this one `SlowLine`, so
  // `line.bytes` counts the two together.
  const site = await openSite(await line.leadTo(world.port));
  // Draws in software, so the run needs no graphics card.
  const args = ['--use-angle=swiftshader'];
  const browser = await chromium.launch({ executablePath: ensureChromium(), args });
  try {
    const page = await browser.newPage({ viewport: { width: 480, height: 800 }, hasTouch: true });
    // The loader of these tools wraps functions in it.
    await page.addInitScript('globalThis.__name = wrapped => wrapped');
    // Init scripts run before the page's own, so both must be added before `go` navigates. The
    // helper above comes first because these functions may already call it.
    await page.addInitScript(openEyes);
    console.log(
      `First visit at ${BITS_PER_SECOND / 1e6} Mbit/s and ${ROUND_TRIP_MS} ms; all that has come by then`,
    );
    await go(page, `http://127.0.0.1:${await line.leadTo(Number(new URL(site.origin).port))}/`, line);
  } finally {
    // The browser goes first, as it is the one holding connections; then the line, and last the
    // hosts behind it.
    await browser.close();
    line.close();
    site.close();
    await world.end();
  }
}
