/*
 * Builds every item of the packages in the generated folder, one test for each package, and puts
 * it through pages, transitions and a change of size. Errors and warnings logged meanwhile are
 * collected instead of printed, and a test passes only if there are none.
 */
import './headless';
import { readdirSync } from 'node:fs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { Logger } from '../framework/logger';
import { setTemplateExtension } from '../screen_bindings/ui_template';
import type { Component } from './component';
import { factory } from './factory';
import { packages } from './packages';
import { Root } from './root';
import { kit } from './update';

const folder = new URL('../../generated/res/ui/', import.meta.url);
/**
 * Read while the module loads, since test.each needs the names before beforeAll runs. "a.json"
 * gives "a"; other files give an empty array, which flatMap drops.
 */
const names = readdirSync(folder).flatMap(file => (file.endsWith('.json') ? file.slice(0, -5) : []));
const complaints: unknown[] = [];

beforeAll(async () => {
  for (const name of names) packages.add(await packages.load(`ui/${name}`));
  setTemplateExtension();
  const note = (...values: unknown[]) => complaints.push(values);
  vi.spyOn(Logger, 'error').mockImplementation(note);
  vi.spyOn(Logger, 'warn').mockImplementation(note);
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
  // Resized after only 0.1 seconds, when longer transitions are still running; the next update
  // carries them on at the new size.
  item.setSize(item.width + 50, item.height + 50);
  kit.update(5);
  item.dispose();
}

test.each(names)('every item of "%s" is built with its members and can be used', async name => {
  const { items } = await packages.load(`ui/${name}`);
  for (const item of Object.keys(items)) {
    const object = factory.create<Component>(`ui://${name}/${item}`);
    // Also fails when nothing was created, as undefined is not the expected name.
    expect(object?.constructor.name).toBe(`UI_${item}`);
    if (object) use(object);
  }
  // Emptied while it is compared, so these complaints do not count against the next package.
  expect(complaints.splice(0)).toEqual([]);
});
