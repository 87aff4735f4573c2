/*
 * Checks the camera's single step by itself, then the whole camera through the map corner it
 * shows.
 */
import '../../../kit/headless';
import { expect, test } from 'vitest';
import { Orientation, setOrientation } from '../../../core/define';
import { runFrames } from '../../../engine/testing';
import { Vec2 } from '../../../framework/geometry';
import { testClock } from '../../../framework/testing';
import { Component } from '../../../kit/objects/component';
import { BattleCamera, stepTowards } from './camera';

test.each([
  [0.5, 0.5],
  [10, 1.5],
  [20, 3],
  [40, 6],
  [60, 9],
  [100, 12],
  [200, 200],
])('a camera %d from its target moves %d in one step', (distance, move) => {
  expect(stepTowards(new Vec2(), new Vec2(0, distance), 0.15)).toEqual(new Vec2(0, move));
});

/** A view of 480 x 600 on a map; `corner` tells which point of the map lies in the view's upper left corner. */
function lookAt(mapWidth: number, mapHeight: number) {
  setOrientation(Orientation.PORTRAIT);
  const view = new Component();
  view.setSize(480, 600);
  view.addChild(new Component());
  let corner: number[] = [];
  const camera = new BattleCamera(view, ({ x, y }) => {
    // Adding 0 turns -0 into 0, which `toEqual` tells apart.
    corner = [x - map.x, -y - map.y].map(value => value + 0);
  });
  const map: Vec2 = camera.fit(mapWidth, mapHeight);
  return { camera, corner: () => corner, inView: (x: number, y: number) => map.add(new Vec2(x, y)) };
}

// In the first case the corner is the hero's place less half the view: 1000 - 240 and 450 - 300.
// In the second it ends at 2400 - 480.
test.each([
  ['keeps the hero in the middle', [2400, 900], [1000, 450], [760, 150]],
  ['stops at the edges of the map', [2400, 900], [2390, 10], [1920, 0]],
  ['keeps a map that is no larger than a screen in the middle', [400, 800], [10, 790], [-40, 100]],
])('the camera %s', (_, [width, height], [x, y], expected) => {
  const { camera, corner, inView } = lookAt(width, height);
  camera.jumpTo(inView(x, y));
  camera.stop();
  expect(corner()).toEqual(expected);
});

test('it glides after a hero who has moved, and comes to rest on him', async () => {
  const { camera, corner, inView } = lookAt(2400, 900);
  camera.jumpTo(inView(1000, 450));
  camera.follow(inView(1100, 450));
  await runFrames(testClock, 1 / 60);
  // The corner starts at 760 and moves by the cap of 12.
  expect(corner()[0]).toBe(772);
  await runFrames(testClock, 1);
  camera.stop();
  expect(Math.abs(corner()[0] - 860)).toBeLessThan(0.8);
});
