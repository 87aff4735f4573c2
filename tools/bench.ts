// Runs the benchmarks of tools/bench, all or those named: "npm run bench -- framework kit". They print ratios and fail nothing.
import { readdirSync } from 'node:fs';
import { basename, join } from 'node:path';
import { ensureChromium } from './chromium';
import './generate';
import { root } from './generators/generator';

process.env.CHROMIUM_PATH = ensureChromium();
const wanted = process.argv.slice(2);
const folder = join(root, 'tools/bench');
for (const file of readdirSync(folder).sort()) {
  const name = basename(file, '.ts');
  if (!file.endsWith('.ts') || (wanted.length > 0 && !wanted.includes(name))) continue;
  console.log(`\n== ${name}`);
  const { run } = (await import(join(folder, file))) as { run(): Promise<void> };
  await run();
}
