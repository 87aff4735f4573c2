// What it costs to show a battle, and whether hundreds of them leave anything behind.
import { withGamePage } from '../game_page';

/**
 * A type-only import is erased when this is compiled, so the page's module is never loaded in
 * Node, yet the result of `measure` stays typed on this side.
 */
type Measure = typeof import('./pages/battle_views').measure;

const BATTLES = 300;

export async function run(): Promise<void> {
  // The inner function is sent to the browser as text and cannot see this module's variables. The
  // module path and the number of battles therefore travel as an argument.
  const { frameMs, drawCalls, textures, kept } = await withGamePage({ commands: ['pass 20'] }, page =>
    page.evaluate(
      async ([path, battles]) => ((await import(path)) as { measure: Measure }).measure(battles),
      ['/tools/bench/pages/battle_views.ts', BATTLES] as const,
    ),
  );
  // A frame at 60 Hz lasts 16.67 ms, so a script time of 2.5 ms prints as 15 %.
  const share = ((100 * frameMs) / (1000 / 60)).toFixed(0);
  console.log(
    `A frame with 60 fighters, simulation included, takes the script ${frameMs.toFixed(2)} ms: ${share} % of its time`,
  );
  console.log(
    `Textures on the graphics card in a fight: ${textures.toFixed(1)} MB, without the mipmaps of coarse screens`,
  );
  console.log(
    `Draw calls: ${drawCalls.map(([count, calls]) => `${calls} with ${count} fighters`).join(', ')}`,
  );
  const left = kept === 0 ? 'nothing' : `${kept} fighters and sprites that are never freed`;
  console.log(`${BATTLES} battles leave behind: ${left}`);
}
