// What it costs to show a battle, and whether hours of them leave anything behind.
import { withGamePage } from '../game_page';

type Measure = typeof import('./pages/battle_views').measure;

export async function run(): Promise<void> {
  const { frames, drawCalls, textures, heapRatio } = await withGamePage({ commands: ['pass 20'] }, page =>
    page.evaluate(
      async path => ((await import(path)) as { measure: Measure }).measure(),
      '/tools/bench/pages/battle_views.ts',
    ),
  );
  const share = ([game, plain]: number[]) => game / plain;
  const told = ([game, plain]: number[]) =>
    `${share([game, plain]).toFixed(2)} x (${game.toFixed(2)} ms against ${plain.toFixed(2)} ms)`;
  console.log(
    `A frame with 60 fighters, simulation included, against ${frames.sprites} sprites and ${frames.texts} texts moved by plain PixiJS`,
  );
  console.log(`  as it is played, one frame to a beat of the screen: ${told(frames.asPlayed)}`);
  console.log(`    of both, ${frames.asPlayed[2].toFixed(2)} ms are what PixiJS takes for a single sprite`);
  console.log(
    `    without the simulation: ${(share(frames.asPlayed) - share(frames.simulation)).toFixed(2)} x`,
  );
  console.log(`  fifty frames back to back, with warm caches: ${told(frames.backToBack)}`);
  console.log(
    `Textures on the graphics card in a fight: ${textures.toFixed(1)} MB, without the mipmaps of coarse screens`,
  );
  console.log(
    `Draw calls: ${drawCalls.map(([count, calls]) => `${calls} with ${count} fighters`).join(', ')}`,
  );
  console.log(`The heap after 50 battles: ${heapRatio.toFixed(3)} x that after 5`);
}
