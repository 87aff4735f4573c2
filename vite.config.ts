import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { findChromium } from './tools/chromium.ts';

export default defineConfig({
  base: './',
  // What the client loads at run time lies in generated/res and is served as "res/".
  publicDir: 'generated',
  build: {
    // All that the engines in docs/releases.md can read. For their names the compiler would make private fields slow.
    target: 'es2022',
    outDir: 'dist/browser',
    emptyOutDir: true,
    chunkSizeWarningLimit: 4096,
  },
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: 'node',
          globalSetup: './tools/generated_first.ts',
          include: ['{src,server,tools}/**/*.test.ts'],
          exclude: ['**/*.browser.test.ts'],
          // Only what hangs takes so long, also when eight workers share one core.
          testTimeout: 300_000,
          hookTimeout: 60_000,
          isolate: false,
          setupFiles: ['./tools/fresh_start.ts', './src/kit/headless_page.ts', './src/engine/headless.ts'],
        },
      },
      {
        extends: true,
        optimizeDeps: {
          // Named here, or a first run finds them in the middle of a test and loads the page anew.
          include: [
            'pixi.js',
            'pixi.js/filters',
            'pixi.js/unsafe-eval',
            '@tweenjs/tween.js',
            'fflate',
            '@noble/hashes/legacy.js',
            '@noble/hashes/utils.js',
            '@bufbuild/protobuf',
            '@bufbuild/protobuf/codegenv2',
            '@bufbuild/protobuf/wire',
          ],
        },
        test: {
          name: 'browser',
          globalSetup: './tools/generated_first.ts',
          include: ['src/**/*.browser.test.ts'],
          // A busy machine takes its time until something is seen or heard.
          testTimeout: 30_000,
          expect: { poll: { timeout: 10_000 } },
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: findChromium() } }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
      {
        extends: true,
        test: {
          name: 'e2e',
          include: ['e2e/**/*.test.ts'],
          // A busy machine draws slowly; whatever hangs is found sooner by the player, who waits for each thing he expects.
          testTimeout: 400_000,
          hookTimeout: 300_000,
          fileParallelism: false,
        },
      },
    ],
  },
});
