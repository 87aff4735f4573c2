import '../../src/kit/headless';
import { expect, test } from 'vitest';
import type { Component } from '../../src/kit/component';
import type { Item } from '../../src/kit/format';
import { packages } from '../../src/kit/packages';
import { problems } from './check';
import { manifest } from './manifest';
import { source } from './sources';

type Binding = { create(): Component };

const modules = import.meta.glob<Record<string, Binding>>('../../src/screen_bindings/*.ts');

test('every item of every package is built with all members that code reaches', async () => {
  for (const name of Object.keys(manifest)) packages.add(await packages.load(`ui/${name}`));
  for (const [name, { items }] of Object.entries(manifest)) {
    const bindings = await modules[`../../src/screen_bindings/${name}.ts`]();
    for (const [item, { controllers = {}, transitions = [], children }] of Object.entries(items)) {
      const built = bindings[`UI_${item}`].create();
      expect(built).toBeInstanceOf(bindings[`UI_${item}`]);
      const members = [
        ...Object.keys(controllers).map(controller => `ctr_${controller}`),
        ...transitions.map(transition => `tra_${transition}`),
        ...children.map(child => `m_${child.name}`),
      ];
      const missing = members.filter(member => !(built as unknown as Record<string, unknown>)[member]);
      expect(missing, `${name}/${item}`).toEqual([]);
      built.dispose();
    }
  }
});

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
])('the check names %s', (_, change, complaint) => {
  expect(complaints(change)).toContain(complaint);
});
