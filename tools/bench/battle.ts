// How fast the simulation of a battle runs, and how its cost grows with the crowd.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build } from 'esbuild';
import { resources, root } from '../generators/generator';
import type * as Crowd from './scenes/crowd';

const CROWDS = [30, 60, 120, 240];
const USUAL = 60;
const SECONDS = 20;
/** The crowds take turns, so that each meets the machine's quiet moments. */
const ROUNDS = 25;

/** Bundled as the game is: the loader of these tools would name every closure anew, each time that it is made. */
async function loadScene(): Promise<typeof Crowd> {
  const outfile = join(root, 'node_modules/.cache/bench/crowd.mjs');
  const entryPoints = [join(root, 'tools/bench/scenes/crowd.ts')];
  await build({ entryPoints, outfile, bundle: true, format: 'esm', platform: 'node', target: 'es2022' });
  return import(pathToFileURL(outfile).href);
}

export async function run(): Promise<void> {
  const { FPS, prepare, fight } = await loadScene();
  const read = (name: string) => JSON.parse(readFileSync(join(resources, `config/${name}.json`), 'utf8'));
  prepare(read('all'), read('text'));

  const rounds = Array.from({ length: ROUNDS }, () => CROWDS.map(monsters => fight(monsters, SECONDS)));
  // Every round is the same battle, so each of its stretches counts as it went when the machine disturbed it least.
  const msOf = (crowd: number) =>
    rounds[0][crowd].times
      .map((_, stretch) => Math.min(...rounds.map(round => round[crowd].times[stretch])))
      .reduce((sum, ms) => sum + ms);

  const usual = msOf(CROWDS.indexOf(USUAL));
  for (const [crowd, monsters] of CROWDS.entries()) {
    const ms = msOf(crowd);
    const speed = `${((1000 * SECONDS) / ms).toFixed(0)} times real time`;
    const cost = `a frame costs ${(ms / usual).toFixed(2)} times that of ${USUAL}`;
    const microseconds = ((1000 * ms) / SECONDS / FPS).toFixed(0);
    const blows = (rounds[0][crowd].blows / SECONDS).toFixed(0);
    console.log(`${monsters} monsters: ${speed}, ${cost} (${microseconds} µs, ${blows} blows a second)`);
  }
}
