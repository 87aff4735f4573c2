// Makes every generated file whose sources have changed. A source with a fault ends the command that asked for this.
//   --force   makes all of them
import { backdrop } from './art/backdrop';
import { earlyFonts, font, wholeFont } from './art/font';
import { invite } from './art/invite';
import { pictures } from './art/loose';
import { places } from './art/places/generator';
import { sounds } from './art/sounds';
import { type Generator, refresh } from './generators/generator';
import { library } from './generators/library';
import { messages } from './generators/messages';
import { shaders } from './generators/shaders';
import { atlases, screens } from './screens/generator';
import { tables } from './tables/generator';
import { resourceCheck } from './tables/resources';

/** In the order in which they need each other. */
const generators = [messages, tables, screens];
/** Pictures, sounds and shaders need nobody. */
const art = [shaders, places, pictures, sounds, font, wholeFont, earlyFonts, backdrop, ...atlases];

const force = process.argv.includes('--force');
const failed: string[] = [];

/** A fault in one source does not keep the others from being made. */
async function make(generator: Generator): Promise<void> {
  const begun = performance.now();
  try {
    if (await refresh(generator, force)) {
      console.log(`${generator.name}: ${Math.round(performance.now() - begun)} ms`);
    }
  } catch (error) {
    console.error(`${generator.name}:\n${(error as Error).message}`);
    failed.push(generator.name);
  }
}

for (const generator of generators) await make(generator);
await Promise.all(art.map(make));
// These build on what the others have made.
await make(invite);
await make(library);
if (failed.length === 0) await make(resourceCheck);
if (failed.length > 0) {
  console.error(`\nMend these sources first: ${failed.join(', ')}.`);
  process.exit(1);
}
