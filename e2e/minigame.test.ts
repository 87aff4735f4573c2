/*
 * Builds the mini-game package, serves it to a browser through a route handler instead of a
 * server, and lets a worker play the host. The page gives its canvas to that worker, whose first
 * message or error settles `window.answer`, and the test awaits it.
 */
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright-core';
import { expect, test } from 'vitest';
import { findChromium } from '../tools/chromium';

/**
 * Ends with a slash, which the joining of `root`, folder and pathname below relies on.
 */
const root = fileURLToPath(new URL('../', import.meta.url));

/** Gives the screen to a worker, which plays the host. */
const page = `<body style="margin: 0"><canvas width="480" height="800"></canvas><script>
  const canvas = document.querySelector('canvas').transferControlToOffscreen();
  const host = new Worker('minigame_host.js');
  window.answer = new Promise((resolve, reject) => {
    host.onmessage = event => resolve(event.data);
    host.onerror = event => reject(new Error(event.message));
  });
  host.postMessage({ canvas, width: 480, height: 800 }, [canvas]);
</script>`;

test('the mini-game package starts and fetches the game, with progress, on a host without a page', async () => {
  const build = spawnSync('node_modules/.bin/tsx', ['tools/build.ts', 'wxgame'], { cwd: root });
  expect(build.status, String(build.stderr)).toBe(0);

  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const screen = await browser.newPage({ viewport: { width: 480, height: 800 } });
    await screen.route('**/*', route => {
      const { pathname } = new URL(route.request().url());
      if (pathname === '/') return route.fulfill({ contentType: 'text/html', body: page });
      // Only the host script comes from the tests; everything else has to be in the built package,
      // and a 404 makes the worker's `read` throw.
      const folder = pathname === '/minigame_host.js' ? 'e2e' : 'dist/wxgame';
      const path = root + folder + pathname;
      return existsSync(path) ? route.fulfill({ path }) : route.fulfill({ status: 404 });
    });
    await screen.goto('http://localhost/');
    // The host reports 400 of 1000 bytes before the package comes, hence 0.4. If the package fails
    // to run, the answer is an error's stack, which the comparison then prints.
    expect(await screen.evaluate('answer')).toEqual({ progress: 0.4, entry: 'function' });
  } finally {
    await browser.close();
  }
});
