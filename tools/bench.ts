// Runs the benchmarks of tools/bench, all or those named: "npm run bench -- framework kit". They print figures and fail nothing.
import { readdirSync } from 'node:fs';
import { basename, join } from 'node:path';
import { ensureChromium } from './chromium';
import './generate';
import { root } from './generators/generator';

process.env.CHROMIUM_PATH = ensureChromium();
const folder = join(root, 'tools/bench');
const names = readdirSync(folder)
  .filter(file => file.endsWith('.ts'))
  .map(file => basename(file, '.ts'));
const wanted = process.argv.length > 2 ? process.argv.slice(2) : names.sort();
const unknown = wanted.find(name => !names.includes(name));
if (unknown) {
  console.error(`There is no benchmark "${unknown}". There are ${names.join(', ')}.`);
  process.exit(1);
}
for (const name of wanted) {
  console.log(`\n== ${name}`);
  const { run } = (await import(`./bench/${name}.ts`)) as { run(): Promise<void> };
  await run();
}
