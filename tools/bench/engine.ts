// What the game's stage and frames cost beyond plain PixiJS.
import { chromium } from 'playwright-core';
import { createServer } from 'vite';
import { ensureChromium } from '../chromium';
import { root } from '../generators/generator';

type Measure = typeof import('./pages/engine').measure;

export async function run(): Promise<void> {
  // Port 0 lets the system pick a free port, which is why the address is read from `resolvedUrls`
  // only after `listen`. Without watching and hot updates, nothing can reload the page during a
  // measurement.
  const server = await createServer({
    root,
    logLevel: 'error',
    server: { host: '127.0.0.1', port: 0, hmr: false, watch: null },
  });
  const browser = await chromium.launch({ executablePath: ensureChromium() });
  try {
    await server.listen();
    const page = await browser.newPage({ viewport: { width: 480, height: 800 } });
    // Must be in place before `goto`. The empty page is answered here and not by Vite, yet it has
    // the server's origin, so the import of the absolute module path below reaches Vite.
    await page.route('**/blank', route => route.fulfill({ contentType: 'text/html', body: '<body>' }));
    await page.goto(`${server.resolvedUrls?.local[0]}blank`);
    const module = '/tools/bench/pages/engine.ts';
    const { engine, plain } = await page.evaluate(
      async path => ((await import(path)) as { measure: Measure }).measure(),
      module,
    );
    for (const kind of ['moving', 'idle'] as const) {
      // A ratio of 1.20 means that 1.2 ms are spent where plain PixiJS needs 1.0 ms.
      const ratio = (engine[kind] / plain[kind]).toFixed(2);
      const times = `${engine[kind].toFixed(3)} ms against ${plain[kind].toFixed(3)} ms`;
      console.log(`A frame of 1000 ${kind} sprites: ${ratio} x plain PixiJS (${times})`);
    }
  } finally {
    await browser.close();
    await server.close();
  }
}
