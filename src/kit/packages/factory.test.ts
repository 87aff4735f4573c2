/*
 * Checks which class the factory picks for an item, in what order an object is filled and placed,
 * what happens when a child or package is missing, and how a building is spread over frames.
 * Registrations outlive the packages they name, so the tests use package names of their own. Items
 * are described with addItems and then built by address, at once or in steps.
 */
import '../headless';
import { expect, test, vi } from 'vitest';
import { runFrames } from '../../engine/testing';
import { Logger } from '../../framework/logger';
import { testClock } from '../../framework/testing';
import { Label } from '../controls/label';
import { Component } from '../objects/component';
import { settings } from '../settings';
import { addItems } from '../testing';
import { bind, build, buildAsync } from './binding';
import { factory } from './factory';
import { packages } from './packages';

class Cell extends Component {
  seen: unknown[] = [];
  override onConstruct(): void {
    // Runs when the item's own children exist but before the parent has applied its line: the
    // width is still the item's 100, and there is no parent yet.
    this.seen.push(this.children.length, this.width, this.parent);
  }
  override onPlaced(): void {
    // Runs after name, line and parent are set, so the data and the width of 50 from the row are
    // there. The outermost object never gets this call from the factory.
    this.seen.push(this.data, this.width, this.parent?.name);
  }
}
class OtherCell extends Cell {}
class Explicit extends Component {}

test('the last registered class stands for an item, also as a child in other packages', () => {
  factory.register('ui://cells/cell', Cell);
  addItems({ cell: { children: [{ is: 'text', at: [0, 0], text: '1' }] } }, 'cells');
  addItems(
    { row: { children: [{ name: 'a', is: 'cells/cell', at: [5, 0, 50, 50], data: 'help' }] } },
    'rows',
  );
  const child = factory.create<Component>('ui://rows/row')?.child<Cell>('a');
  expect(child?.seen).toEqual([1, 100, null, 'help', 50, '']);

  // This is the other form of the same item's address. Both registrations are kept, and the later
  // one wins, even after the package was removed and added again.
  factory.register('ui://cells---cell', OtherCell);
  packages.remove('ui/cells');
  expect(factory.create('ui://cells/cell')).toBeNull();
  addItems({ cell: {} }, 'cells');
  expect(factory.create('ui://cells/cell')).toBeInstanceOf(OtherCell);
});

test('a class that is given counts for the outer object only', () => {
  addItems({ cell: {}, row: { children: [{ name: 'a', is: 'outer/cell', at: [0, 0] }] } }, 'outer');
  factory.register('ui://outer/cell', Cell);
  factory.register('ui://outer/row', Cell);
  // The given class beats the registration for the row, but it is not handed down: children are
  // built with no class given and fall back to the registered one.
  const row = factory.create('ui://outer/row', Explicit);
  expect(row).toBeInstanceOf(Explicit);
  expect(row?.child('a')).toBeInstanceOf(Cell);
});

class Bound extends Label {
  static readonly URL = 'ui://bound---item';
  declare ctr_page: unknown;
  declare ctr_gone: unknown;
  declare m_icon: unknown;
  override onConstruct(): void {
    // A controller that is not found leaves its member undefined, while a child that is not found
    // throws.
    bind(this, 'page gone', '', 'icon title');
  }
}

test('a missing child is named with its item, and the unfinished object is disposed', async () => {
  const text = { name: 'title', is: 'text', at: [0, 0] as [number, number] };
  addItems({ item: { controllers: { page: 2 }, children: [text] } }, 'bound');
  // The error leaves onConstruct() in the middle of the building, which disposes the object and
  // throws the error on; in steps it becomes a rejection. That makes one dispose() for each of the
  // two attempts.
  const fault = 'ui://bound---item (bound/item): no child "icon"';
  const disposed = vi.spyOn(Bound.prototype, 'dispose');
  expect(() => build(Bound.URL, Bound)).toThrow(fault);
  await expect(buildAsync(Bound.URL, Bound)).rejects.toThrow(fault);
  expect(disposed).toHaveBeenCalledTimes(2);

  addItems({ item: { controllers: { page: 2 }, children: [text, { ...text, name: 'icon' }] } }, 'bound');
  const item = build(Bound.URL, Bound);
  expect([item.m_icon, item.ctr_page, item.ctr_gone]).toEqual([
    item.child('icon'),
    item.controller('page'),
    undefined,
  ]);
});

test('a child whose package is missing leaves an empty component of its size', () => {
  const error = vi.spyOn(Logger, 'error').mockImplementation(() => {});
  addItems({ row: { children: [{ name: 'a', is: 'nowhere/cell', at: [5, 6, 70, 80] }] } }, 'lonely');
  // The substitute still gets the child's line from the row, hence its place and size.
  const child = factory.create<Component>('ui://lonely/row')?.child('a');
  expect([child?.x, child?.y, child?.width, child?.height]).toEqual([5, 6, 70, 80]);
  expect(error).toHaveBeenCalledOnce();
  error.mockRestore();
});

test('building in steps takes some frames, and none when there is time', async () => {
  const cells = Array.from({ length: 5 }, () => ({ is: 'steps/cell', at: [0, 0] as [number, number] }));
  addItems({ cell: {}, row: { children: cells } }, 'steps');
  const built = vi.fn();
  void factory.createAsync('ui://steps/row').then(built);
  // No frame is run here: the first job starts within the call and finishes if time allows, so
  // only promise callbacks are left to wait for.
  await Promise.resolve().then(() => {});
  await new Promise(setImmediate);
  expect(built).toHaveBeenCalledOnce();

  const { asyncFrameSeconds } = settings;
  // With no time allowed, each move does one step. The row needs seven: one for each of five
  // cells, one for the row and one to return it. The first is done on asking, so four frames reach
  // step five, and the second of the next three finishes.
  settings.asyncFrameSeconds = 0;
  const row = factory.createAsync<Component>('ui://steps/row').then(built);
  await runFrames(testClock, 4 / 60);
  expect(built).toHaveBeenCalledOnce();
  await runFrames(testClock, 3 / 60);
  await row;
  expect(built.mock.lastCall?.[0].children).toHaveLength(5);
  settings.asyncFrameSeconds = asyncFrameSeconds;
});
