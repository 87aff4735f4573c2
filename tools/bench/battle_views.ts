// What it costs to show a battle, and whether hours of them leave anything behind.
import { chromium } from 'playwright-core';
import { createServer } from 'vite';
import { World } from '../../server/testing/world';
import { ensureChromium } from '../chromium';
import { gameServerPlugin } from '../game_server';
import { root } from '../generators/generator';

type Measure = typeof import('./pages/battle_views').measure;

export async function run(): Promise<void> {
  const world = await World.begin();
  const stored = await world.newGuest({ commands: ['pass 20'] });
  const server = await createServer({
    root,
    logLevel: 'error',
    plugins: [gameServerPlugin(world.port)],
    server: { host: '127.0.0.1', port: 0, hmr: false, watch: null },
  });
  const args = ['--use-angle=swiftshader', '--js-flags=--expose-gc', '--enable-precise-memory-info'];
  const browser = await chromium.launch({ executablePath: ensureChromium(), args });
  try {
    await server.listen();
    const page = await browser.newPage({ viewport: { width: 480, height: 800 } });
    await page.addInitScript(entries => void Object.assign(localStorage, entries), stored);
    await page.goto(server.resolvedUrls?.local[0] ?? '');
    const { frames, drawCalls, textures, heapRatio } = await page.evaluate(
      async path => ((await import(path)) as { measure: Measure }).measure(),
      '/tools/bench/pages/battle_views.ts',
    );
    const share = ([game, plain]: number[]) => game / plain;
    const [whole, plain] = frames.whole.map(ms => ms.toFixed(2));
    console.log(
      `A frame with 60 fighters, against ${frames.sprites} sprites and ${frames.texts} texts moved by plain PixiJS`,
    );
    console.log(`  views and drawing: ${(share(frames.whole) - share(frames.simulation)).toFixed(2)} x`);
    console.log(
      `  with the simulation: ${share(frames.whole).toFixed(2)} x (${whole} ms against ${plain} ms)`,
    );
    console.log(
      `Textures on the graphics card in a fight: ${textures.toFixed(1)} MB, without the mipmaps of coarse screens`,
    );
    console.log(
      `Draw calls: ${drawCalls.map(([count, calls]) => `${calls} with ${count} fighters`).join(', ')}`,
    );
    console.log(`The heap after 50 battles: ${heapRatio.toFixed(3)} x that after 5`);
  } finally {
    await browser.close();
    await server.close();
    await world.end();
  }
}
