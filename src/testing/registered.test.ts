import '.';
import { expect, test } from 'vitest';
import registered from '../../tools/screens/registered.json';
import { factory } from '../kit/packages/factory';
import { ended, enterGame } from '.';

const areas = import.meta.glob<{ load?: () => Promise<boolean> }>(['../*/*/{index,package}.ts']);

// The binding classes promise these classes to the compiler, which cannot see what the areas register.
test('once all areas have loaded, each listed item is built as its listed class', async () => {
  await enterGame();
  for (const area of Object.values(areas)) {
    const { load } = await area();
    if (load) expect(await ended(load())).toBe(true);
  }
  for (const [item, { class: name }] of Object.entries(registered)) {
    const built = factory.create(`ui://${item}`);
    expect([item, built?.constructor.name]).toEqual([item, name]);
    built?.dispose();
  }
});
