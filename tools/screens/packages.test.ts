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
import { manifest } from './manifest';
import { source } from './sources';

type Binding = { create(): Component };

const modules = import.meta.glob<Record<string, Binding>>('../../src/screen_bindings/*.ts');
const troubles: unknown[][] = [];

beforeAll(async () => {
  for (const name of Object.keys(manifest)) packages.add(await packages.load(`ui/${name}`));
  setTemplateExtension();
  vi.spyOn(Logger, 'error').mockImplementation((...values) => void troubles.push(values));
  vi.spyOn(Logger, 'warn').mockImplementation((...values) => void troubles.push(values));
});

afterAll(() => vi.restoreAllMocks());

/** Shows the item on each of its pages, plays all its transitions and gives it another size. */
function use(item: Component): void {
  Root.inst.addChild(item);
  for (const controller of item.controllers) {
    for (let page = 0; page < controller.pageCount; page++) controller.selectedIndex = page;
  }
  for (const transition of item.transitions) transition.play();
  kit.update(0.1);
  item.setSize(item.width + 50, item.height + 50);
  kit.update(5);
  item.dispose();
}

test.each(Object.entries(manifest))(
  'every item of "%s" has all its members and can be used',
  async (name, { items }) => {
    const bindings = await modules[`../../src/screen_bindings/${name}.ts`]();
    for (const [item, { controllers = {}, transitions = [], children }] of Object.entries(items)) {
      const built = bindings[`UI_${item}`].create();
      const members = [
        ...Object.keys(controllers).map(controller => `ctr_${controller}`),
        ...transitions.map(transition => `tra_${transition}`),
        ...children.map(child => `m_${child.name}`),
      ];
      const missing = members.filter(member => !(built as unknown as Record<string, unknown>)[member]);
      expect(missing, `${name}/${item}`).toEqual([]);
      use(built);
    }
    expect(troubles.splice(0)).toEqual([]);
  },
);

/** What the check says of the basic package with one thing changed. */
function complaints(change: (items: Record<string, Item>) => void): string {
  const pack = source('basic');
  if (!pack) throw new Error('There is no basic package');
  const { items } = pack;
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
  ['a child that code reaches', items => items.tips.children.pop(), 'basic/tips: children: lacks "text"'],
  [
    'children in another order',
    items => items.btn_function1.children.reverse(),
    'basic/btn_function1: children: wants the order',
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
  expect(complaints(change)).toContain(complaint);
});
