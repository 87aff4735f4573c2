// What screens cost: a frame in which nothing moves, and building an item.
import '../../src/engine/headless';
import '../../src/kit/headless';
import { Container, Graphics, NineSliceSprite, Sprite, Text } from 'pixi.js';
import { Component } from '../../src/kit/objects/component';
import { Graph } from '../../src/kit/objects/graph';
import { Root } from '../../src/kit/objects/root';
import { factory } from '../../src/kit/packages/factory';
import type { Line } from '../../src/kit/packages/line';
import { packages } from '../../src/kit/packages/packages';
import type { ItemPlan } from '../../src/kit/packages/plan';
import { kit } from '../../src/kit/update';

/** Milliseconds for one call of each, the fastest of rounds that take turns. */
function time(calls: number, ...works: (() => void)[]): number[] {
  // Starting from infinity lets the first round replace each entry. A zero here would win every
  // `Math.min` and hide all figures.
  const best = works.map(() => Number.POSITIVE_INFINITY);
  for (let round = 0; round < 40; round++) {
    works.forEach((work, index) => {
      const start = performance.now();
      for (let call = 0; call < calls; call++) work();
      best[index] = Math.min(best[index] ?? 0, (performance.now() - start) / calls);
    });
  }
  return best;
}

/**
 * The objects are made before the clock starts, and only `kit.update` is timed. Anything that the
 * first update does for new objects is spread over 10,000 calls and then dropped by taking the
 * fastest round. Disposing of the parent keeps these objects out of the next count.
 */
function frameWith(objects: number): number {
  const parent = Root.inst.addChild(new Component());
  for (let index = 0; index < objects; index++) parent.addChild(new Graph()).setSize(10, 10);
  const [frame = 0] = time(10_000, () => kit.update(1 / 60));
  parent.dispose();
  return frame;
}

/** The PixiJS objects that show the item, made as one would without any kit. */
function byHand(plan: ItemPlan): Container {
  const node = new Container();
  for (const { is, line } of plan.children) {
    const placed = is.startsWith('ui://') ? packages.find(is) : null;
    const child = placed?.kind === 'item' ? byHand(placed) : partByHand(is, line);
    const [x, y] = line.at ?? [0, 0];
    child.position.set(x, y);
    node.addChild(child);
  }
  return node;
}

function partByHand(kind: string, { at = [0, 0], text = '', icon = '' }: Line): Container {
  // `at` holds x, y, width and height. The caller has already used the first two for the position,
  // so only the size is read here, and it is zero where the line gives none.
  const [, , width = 0, height = 0] = at;
  if (kind === 'graph') return new Graphics().roundRect(0, 0, width, height, 8).fill(0x343144);
  if (kind === 'text' || kind === 'rich text') return new Text({ text, style: { fontSize: 16 } });
  const picture = packages.find(icon);
  // A loader without a picture still costs an empty sprite, and any other kind without one becomes
  // a bare container, so the tree keeps one node for each child of the plan.
  if (picture?.kind !== 'picture') return kind === 'loader' ? new Sprite() : new Container();
  const { texture, drawing } = picture;
  return drawing === 'sliced' ? new NineSliceSprite({ texture, width, height }) : new Sprite(texture);
}

function compareBuilding(url: string): void {
  const plan = packages.find(url);
  if (plan?.kind !== 'item') throw new Error(`There is no item ${url}`);
  // Both works also destroy what they make, so nothing piles up over the 400 calls of each.
  // `children: true` takes the whole tree but leaves the textures, which the packages share with
  // later rounds.
  const [built = 0, made = 0] = time(
    10,
    () => factory.create(url)?.dispose(),
    () => byHand(plan).destroy({ children: true }),
  );
  const ratio = (built / made).toFixed(2);
  console.log(`${plan.path}: ${built.toFixed(2)} ms, ${ratio} times its PixiJS objects made by hand`);
}

export async function run(): Promise<void> {
  // A warm-up whose result is dropped, so that the first measured turn does not pay for compiling.
  frameWith(30);
  const turns = [0, 1, 2, 3].map(() => [frameWith(30), frameWith(3000)]);
  // Takes the minimum of each column over the four turns. If the best are 0.009 ms with 30 objects
  // and 0.012 ms with 3000, the ratio printed is 1.33.
  const [few = 1, many = 0] = [0, 1].map(index => Math.min(...turns.map(turn => turn[index] ?? 0)));
  console.log(`a frame with 3000 resting objects takes ${(many / few).toFixed(2)} times one with 30`);

  // The packages must be in before `compareBuilding`, which throws when an item cannot be found.
  // Loading them here also keeps it out of the building times.
  for (const name of ['basic', 'reward', 'common', 'skill', 'equip', 'gem', 'camp', 'trainer', 'home']) {
    packages.add(await packages.load(`ui/${name}`));
  }
  compareBuilding('ui://common/prop_com');
  compareBuilding('ui://home/main_panel');
}
