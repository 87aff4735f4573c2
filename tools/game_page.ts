import { chromium, type Page } from 'playwright-core';
import { createServer } from 'vite';
import { type Past, World } from '../server/testing/world';
import { ensureChromium } from './chromium';
import { gameServerPlugin } from './game_server';
import { root } from './generators/generator';

/** A page that is isolated from all others gets a clock of microseconds. */
const fineClock = {
  'Cross-Origin-Opener-Policy': 'same-origin',
  'Cross-Origin-Embedder-Policy': 'require-corp',
};

/** Lends the page of a guest with that past. It runs from the sources, so whatever it imports shares the game's modules. */
export async function withGamePage<T>(past: Past, use: (page: Page) => Promise<T>): Promise<T> {
  const world = await World.begin();
  const stored = await world.newGuest(past);
  const server = await createServer({
    root,
    logLevel: 'error',
    plugins: [gameServerPlugin(world.port)],
    server: { host: '127.0.0.1', port: 0, hmr: false, watch: null, headers: fineClock },
  });
  const args = ['--use-angle=swiftshader', '--js-flags=--expose-gc', '--enable-precise-memory-info'];
  const browser = await chromium.launch({ executablePath: ensureChromium(), args });
  try {
    await server.listen();
    const page = await browser.newPage({ viewport: { width: 480, height: 800 } });
    await page.addInitScript(entries => void Object.assign(localStorage, entries), stored);
    await page.goto(server.resolvedUrls?.local[0] ?? '');
    return await use(page);
  } finally {
    await browser.close();
    await server.close();
    await world.end();
  }
}
