/*
 * Checks the world's bookkeeping and its grid without any views. The first group follows records
 * and systems through deletion, errors and intervals. The second files monsters at chosen places
 * and compares the answers of searches as indexes into those places, so that the order of an
 * answer is tested along with its content.
 */
import { describe, expect, test } from 'vitest';
import { SideType } from '../consts';
import { Monster } from '../fighters/monster';
import { setUpBattleTests, takeErrors } from '../test_setup';
import { Component, IntervalSystem, System } from './component';
import type { Entity } from './entity';
import { World } from './world';

setUpBattleTests();

describe('a world', () => {
  test('tells a store of a deleted entity once, when that is expired; a second record does not replace the first', () => {
    const told: unknown[] = [];
    class Names extends Component<string> {
      protected override onDelData(name: string, entity: Entity): void {
        told.push([name, entity.expired]);
      }
    }
    const world = new World();
    const entity = world.createEntity().addComponent(Names, 'first').addComponent(Names, 'second');

    world.deleteEntity(entity);
    // The entity has left the world's set by now, so this call returns at once and the store hears
    // nothing more.
    world.deleteEntity(entity);

    expect(told).toEqual([['first', true]]);
    expect([entity.getComData(Names), world.getComponent(Names).count]).toEqual([undefined, 0]);
  });

  test('goes on after a system that throws, and gathers the same frames for every interval', () => {
    const world = new World();
    const runs: number[] = [];
    let frame = 0;
    class Broken extends System {
      step(): void {
        // Fails in the first frame only. `Slow` comes after it and must still get that frame's
        // time, or its first run would fall on frame 25.
        if (frame === 1) throw new Error('broken');
      }
    }
    class Slow extends IntervalSystem {
      protected readonly interval = 0.4;
      protected run(): void {
        runs.push(frame);
      }
    }
    world.registerSystem(new Broken(world));
    world.registerSystem(new Slow(world));

    // 24 frames of 1/60 second make 0.4 seconds, and each run starts gathering from 0 again, hence
    // 24, 48 and 72.
    for (frame = 1; frame <= 72; frame++) world.step(1 / 60);

    expect(runs).toEqual([24, 48, 72]);
    expect(takeErrors()).toEqual([expect.stringContaining('broken')]);
  });
});

describe('the grid', () => {
  function field(...places: [x: number, y: number, side?: SideType][]) {
    const world = new World();
    const units = places.map(([x, y, side = SideType.OP_SIDE]) => {
      // Side and entity must be set before the unit is filed, because the grid chooses the side's
      // list by `sideType` and takes the key from the entity's position.
      const unit = Object.assign(new Monster(), { sideType: side, entity: world.createEntity(x, y) });
      world.grid.addFighter(unit.entity, unit);
      return unit;
    });
    // Turns found units into their indexes in `places`; a null would become -1.
    const numbers = (found: readonly unknown[]) => found.map(one => Array.from<unknown>(units).indexOf(one));
    return { world, grid: world.grid, units, numbers };
  }

  test('answers by column, row and entry into the cell, not by distance', () => {
    const { grid, units, numbers } = field(
      [200, 200],
      [130, 260],
      [130, 130],
      [135, 135],
      [900, 200],
      [-1, 200],
    );
    // Cells are 64 wide: units 2 and 3 share column 2, row 2, unit 1 is in column 2, row 4, and
    // unit 0 in column 3, row 3. Unit 4 is too far away. Unit 5 is only 201 away, but its negative
    // x puts it in no cell.
    expect(numbers(grid.queryRadius(200, 200, 300))).toEqual([2, 3, 1, 0]);

    // Crossing into column 3 and back files the unit anew, so it now stands behind unit 3 in their
    // common cell.
    units[2].entity.moveTo(200, 130);
    units[2].entity.moveTo(130, 130);
    expect(numbers(grid.queryRadius(200, 200, 300))).toEqual([3, 2, 1, 0]);
    // The rectangle from 190 to 191 lies in the cell from 128 to 192, whose units are found
    // although they stand outside the rectangle.
    expect(numbers(grid.queryRect(190, 190, 1, 1))).toEqual([3, 2]);
  });

  test('counts the edge of a circle, but not for the nearest; of two equally near, the first wins', () => {
    const { grid, numbers } = field([300, 200], [100, 200]);

    expect(grid.hasEntInRadius(200, 200, 100)).toBe(true);
    expect(grid.queryNearestInRadius(200, 200, 100)).toBeNull();
    // Both stand 100 away. Unit 1 is in column 1 and unit 0 in column 4, so unit 1 is visited
    // first, and an equal distance does not displace it.
    expect(numbers([grid.queryNearestInRadius(200, 200, 101)])).toEqual([1]);
  });

  test('looks at one side only when asked, and forgets who is deleted', () => {
    const { world, grid, units, numbers } = field([10, 10], [20, 10, SideType.MY_SIDE], [30, 10]);
    world.deleteEntity(units[0].entity);

    // All three were filed in the same cell, so only the side and the deletion decide who is
    // found.
    expect(numbers(grid.queryRadius(0, 0, 99, undefined, SideType.OP_SIDE))).toEqual([2]);
    expect(numbers(grid.queryRadius(0, 0, 99, unit => unit !== units[2]))).toEqual([1]);
  });
});
