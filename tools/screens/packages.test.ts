/*
 * Builds each bound item of the packages through its binding class, uses it and fails if the
 * logger was given an error or a warning meanwhile. The setup loads the packages and replaces the
 * logger's methods, which then collect into `troubles`; each of these tests empties it. Other
 * tests hold the names, cells and labelled steps that code relies on against the sources. The last
 * group changes one thing in a copy of the basic items and expects the check to name it.
 */
import '../../src/kit/headless';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { Logger } from '../../src/framework/logger';
import type { Component } from '../../src/kit/objects/component';
import { Root } from '../../src/kit/objects/root';
import type { Item } from '../../src/kit/packages/format';
import { packages } from '../../src/kit/packages/packages';
import { kit } from '../../src/kit/update';
import { setTemplateExtension } from '../../src/screen_bindings/ui_template';
import { problems } from './check';
import { findItem, isBound, packageNames, source } from './sources';

type Binding = { create(): Component };

/**
 * Without `eager` each entry is a function that imports its module when called, so a binding is
 * loaded by the test that needs it.
 */
const modules = import.meta.glob<Record<string, Binding>>('../../src/screen_bindings/*.ts');
const troubles: unknown[][] = [];

beforeAll(async () => {
  for (const name of packageNames) packages.add(await packages.load(`ui/${name}`));
  setTemplateExtension();
  // The message is kept instead of printed. `void` drops the new length that `push` returns, so
  // the replaced method gives back nothing.
  vi.spyOn(Logger, 'error').mockImplementation((...values) => void troubles.push(values));
  vi.spyOn(Logger, 'warn').mockImplementation((...values) => void troubles.push(values));
});

afterAll(() => vi.restoreAllMocks());

/** Shows the item on each of its pages, plays all its transitions and gives it another size. */
function use(item: Component): void {
  Root.inst.addChild(item);
  for (const controller of item.controllers) {
    // Each page is selected in turn, and the last one stays selected while the transitions play.
    for (let page = 0; page < controller.pageCount; page++) controller.selectedIndex = page;
  }
  for (const transition of item.transitions) transition.play();
  // A short step first, then the new size, then a long step: the item is resized after its
  // transitions have begun, not before.
  kit.update(0.1);
  item.setSize(item.width + 50, item.height + 50);
  kit.update(5);
  item.dispose();
}

test.each(packageNames)('every item of "%s" can be built and used', async name => {
  const bindings = await modules[`../../src/screen_bindings/${name}.ts`]();
  for (const item of Object.keys(source(name)?.items ?? {}).filter(isBound))
    use(bindings[`UI_${item}`].create());
  // `splice(0)` hands over the troubles and empties the list at once, so those of one package do
  // not fail the test of the next.
  expect(troubles.splice(0)).toEqual([]);
});

// The binding classes tell the compiler of every member. These tests guard what it cannot see.

test('every child and controller that code asks for by its name is in some package', () => {
  const items = packageNames.flatMap(name => Object.values(source(name)?.items ?? {}));
  // Names of all packages go into one set: the test asks whether a name exists anywhere, not
  // whether it is in the item that the code has at hand.
  const known = new Set(
    items.flatMap(({ children, controllers = {} }) => [
      ...children.map(({ name }) => name),
      ...Object.keys(controllers),
    ]),
  );
  const code = import.meta.glob<string>(
    ['../../src/**/*.ts', '!**/{kit,screen_bindings}/**', '!**/*.test.ts'],
    {
      eager: true,
      query: '?raw',
      import: 'default',
    },
  );
  // Finds names written as plain texts in single quotes: `.child('x')`, `.child<T>('x')`,
  // `.controller('x')`, and the second argument of a call whose name begins with `setOwn`. A name
  // held in a variable is not seen.
  const byName = /(?:\.(?:child(?:<\w+>)?|controller)\(|setOwn\w+\([\w.]+, )'(\w+)'/g;
  // Repeated names stay in, so the comparison below also demands that each of the two exceptions
  // is asked for once and in this order.
  const asked = [...Object.values(code).join().matchAll(byName)].map(([, name]) => name);
  // The comparison below would hold even if the pattern found those two names alone; a name that
  // the packages do have shows that it finds others.
  expect(asked).toContain('red_hint');
  // The back key presses these two where a screen has one; none has.
  expect(asked.filter(name => !known.has(name))).toEqual(['closeBtn', 'backBtn']);
});

test.each([
  ['common/map_wnd', 'list_more', 4],
  ['home/camp_com', 'func_list', 5],
  ['home/trainer_com', 'func_list', 4],
  ['talent/talent_wnd', 'list', 4],
])('%s has the cells of "%s" that code knows by their places', (item, list, count) => {
  expect(findItem(item)?.children.find(({ name }) => name === list)?.fixed).toHaveLength(count);
});

test.each([
  ['common/res_label', 'change'],
  ['common/set_wnd', 'show'],
])('%s has the step "%s" that code waits for', (item, name) => {
  expect(findItem(item)?.transitions?.[name]?.steps.map(({ label }) => label)).toContain(name);
});

/** What the check says of the basic package with one thing changed. */
function complaints(change: (items: Record<string, Item>) => void): string {
  const pack = source('basic');
  if (!pack) throw new Error('There is no basic package');
  const { items } = pack;
  // `problems` asks `source` for the package again and must meet this very object to see the
  // change. The change is made to a deep copy, and the untouched items are put back afterwards for
  // the cases that follow.
  pack.items = structuredClone(items);
  change(pack.items);
  const found = problems('basic');
  pack.items = items;
  return found.join('\n');
}

test.each<[string, Parameters<typeof complaints>[0], string]>([
  [
    'a key that nobody reads',
    items => Object.assign(items.tips.children[1], { colour: '#ffffff' }),
    'knows no key "colour"',
  ],
  [
    'a value of the wrong kind',
    items => Object.assign(items.tips, { size: [10] }),
    'basic: items: tips: size: wants 2 numbers',
  ],
  [
    'two items with one id',
    items => Object.assign(items.tips, { id: items.btn_close.id }),
    'another item has',
  ],
  [
    'a picture that is not there',
    items => Object.assign(items.btn_close.children[0], { icon: 'ui://basic/nothing' }),
    'basic/btn_close: "icon1": icon: nothing at "ui://basic/nothing"',
  ],
  [
    'a page that is not there',
    items => Object.assign(items.chk_lock.children[0], { show: 'button=7' }),
    'basic/chk_lock: #1: show: no page "7" of "button"',
  ],
  [
    'an item inside itself',
    items => items.tips.children.unshift({ is: 'basic/tips', at: [0, 0] }),
    'contains itself',
  ],
  [
    'an item that shows itself',
    items => items.tips.children.unshift({ is: 'loader', at: [0, 0], icon: 'ui://basic/tips' }),
    'contains itself',
  ],
  [
    'an item with the name of a picture',
    items => Object.assign(items, { btn: items.tips }),
    'basic/btn: a picture has this name too',
  ],
])('the check names %s', (_, change, complaint) => {
  // Other complaints may come along: the item "btn" in the last case is also reported for having
  // the same id as "tips".
  expect(complaints(change)).toContain(complaint);
});
