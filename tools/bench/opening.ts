// What a newcomer has fetched, and how long he has waited, on a slow line: up to the login, the home page and his first
// fight. He reads nothing and taps at once.
import { spawnSync } from 'node:child_process';
import { extname, join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { chromium, type Page } from 'playwright-core';
import { openEyes } from '../../e2e/eyes';
import { findFile, serve } from '../../e2e/hosts/http';
import { World } from '../../server/testing/world';
import { ensureChromium } from '../chromium';
import { root } from '../generators/generator';
import { SlowLine } from './scenes/slow_line';

const MEGABYTE = 1e6;
const BYTES_PER_SECOND = 1.6e6 / 8;
const ROUND_TRIP_MS = 150;

/** What he taps on the way, and what he then waits for. */
const way: readonly { what: string; taps: readonly string[]; sees: string; goal: string }[] = [
  { what: 'the login', taps: [], sees: '同意并继续', goal: '' },
  {
    what: 'the home page',
    taps: ['同意并继续', '游客登录', '创建角色'],
    sees: '出战',
    goal: '; goal 3.0 MB',
  },
  { what: 'the first fight', taps: ['出战'], sees: '1 / 3', goal: '; goal 4.5 MB' },
];

const packed: Record<string, string | undefined> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.json': 'application/json',
};

/** As an ordinary web server is set up: it packs texts, and lets the browser keep everything. */
function openSite(folder: string, gamePort: number) {
  return serve(({ pathname }, response) => {
    const servers = [{ host: '127.0.0.1', port: gamePort, wsshost: '', wssport: 0 }];
    const content = pathname.startsWith('/res/serverlist_debug')
      ? JSON.stringify({ status: 0, message: '', servers })
      : findFile([folder], pathname === '/' ? 'index.html' : pathname);
    const type = packed[extname(pathname) || '.html'];
    response.setHeader('Cache-Control', 'max-age=3600');
    response.setHeader('Content-Type', type ?? 'application/octet-stream');
    if (type) response.setHeader('Content-Encoding', 'gzip');
    response.writeHead(content ? 200 : 404).end(content && type ? gzipSync(content) : content);
  });
}

async function find(page: Page, wanted: string): Promise<{ x: number; y: number }> {
  const place = await page.waitForFunction(name => findOnScreen(name), wanted, { timeout: 60_000 });
  return (await place.jsonValue()) as { x: number; y: number };
}

export async function visit(
  folder: string,
  onSight?: (page: Page, index: number) => Promise<unknown>,
): Promise<void> {
  const world = await World.begin(() => performance.now());
  const line = new SlowLine(BYTES_PER_SECOND, ROUND_TRIP_MS);
  const site = await openSite(folder, await line.leadTo(world.port));
  const browser = await chromium.launch({
    executablePath: ensureChromium(),
    args: ['--use-angle=swiftshader'],
  });
  try {
    const address = `http://127.0.0.1:${await line.leadTo(Number(new URL(site.origin).port))}/`;
    const page = await browser.newPage({ viewport: { width: 480, height: 800 }, hasTouch: true });
    // The loader of these tools marks functions with it.
    await page.addInitScript('globalThis.__name = f => f');
    await page.addInitScript(openEyes);
    const begun = performance.now();
    await page.goto(address, { waitUntil: 'commit' });
    for (const [index, { what, taps, sees, goal }] of way.entries()) {
      for (const name of taps) {
        const { x, y } = await find(page, name);
        await page.touchscreen.tap(x, y);
      }
      await find(page, sees).catch(async e => {
        console.log(await page.evaluate(() => readScreen()));
        await page.screenshot({ path: '/tmp/visit/fail.png' });
        throw e;
      });
      const seconds = (performance.now() - begun) / 1000;
      console.log(`${what}: ${(line.bytes / MEGABYTE).toFixed(2)} MB, ${seconds.toFixed(1)} s${goal}`);
      await onSight?.(page, index);
    }
  } finally {
    await browser.close();
    line.close();
    site.close();
    await world.end();
  }
}

export async function run(): Promise<void> {
  const build = spawnSync(process.execPath, ['--import', 'tsx', 'tools/build.ts'], { cwd: root });
  if (build.status !== 0) throw new Error(`The build failed:\n${build.stderr}`);
  await visit(join(root, 'dist/browser'));
}
