// Makes every generated file whose sources have changed. "--force" makes all of them.
import { refresh } from './generators/generator';
import { messages } from './generators/messages';

/** In the order in which they need each other. */
const generators = [messages];

const force = process.argv.includes('--force');
for (const generator of generators) {
  const begun = performance.now();
  if (await refresh(generator, force)) {
    console.log(`${generator.name}: ${Math.round(performance.now() - begun)} ms`);
  }
}
